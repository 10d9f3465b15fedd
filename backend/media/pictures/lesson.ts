/*
 * Supplies the buttons, step tabs, answer verdicts and recording animation of a word lesson, as
 * drawing functions keyed by asset path. Shared builders take colours and a body, so the states of
 * a control differ just in their arguments. Symbols are designed on a 24 x 24 grid and are moved
 * and scaled into their button. Movement comes from SVG animate elements, also under the keys
 * ending in .gif. `confetti` and `bars` are strings built once on loading, whereas the pictures
 * are put together when their function is called.
 */
import { emoji, svg, type Pictures } from '../draw'

/**
 * The same folder that `home.ts` puts before its keys, so a file name used in both would give the
 * same full path.
 */
const HOME = 'data/front-end-assets/pomelind/images/home'

/**
 * Runs from top to bottom, because x2 is 0 and y2 is 1; without them an SVG gradient runs from
 * left to right. The result belongs inside defs, and the fill must refer to the same `id`.
 */
const gradient = (id: string, from: string, to: string) =>
  `<linearGradient id="${id}" x2="0" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`

/** A round button with a shadow below it. */
export const disc = (size: number, from: string, to: string, body: string) =>
  svg(
    size,
    size,
    `<defs>${gradient('disc', from, to)}</defs>
    <ellipse cx="${size / 2}" cy="${size * 0.9}" rx="${size * 0.32}" ry="${size * 0.07}" fill="${to}" opacity=".25"/>
    <circle cx="${size / 2}" cy="${size * 0.47}" r="${size * 0.43}" fill="url(#disc)"/>
    <path d="M${size * 0.2} ${size * 0.3}a${size * 0.34} ${size * 0.34} 0 0 1 ${size * 0.26}-${size * 0.17}" fill="none" stroke="#fff" stroke-opacity=".45" stroke-width="${size * 0.045}" stroke-linecap="round"/>
    ${body}`,
  )

/** A loudspeaker, 24 x 24 at a scale of 1. Its upper left corner is at (x, y). */
export const speaker = (x: number, y: number, scale: number, colour = '#fff', waves = '') =>
  `<g transform="translate(${x} ${y}) scale(${scale})" fill="none" stroke="${colour}" stroke-width="2" stroke-linecap="round" stroke-linejoin="round">
    <path d="M4 9.5h3.2L12 5.6v12.8l-4.8-3.9H4z" fill="${colour}"/>${
      waves || '<path d="M15.6 9a4.2 4.2 0 0 1 0 6"/><path d="M18.4 6.4a8 8 0 0 1 0 11.2"/>'
    }
  </g>`

/**
 * Fades in until 0.27 s, stays bright until 0.63 s and is dim again at 0.9 s. `values` and
 * `keyTimes` need the same number of entries, or the animation is invalid. `begin` delays the
 * outer wave by 0.2 s, so the sound seems to travel outwards.
 */
const blink = (begin: number) =>
  `<animate attributeName="opacity" values=".15;1;1;.15" keyTimes="0;.3;.7;1" dur=".9s" begin="${begin}s" repeatCount="indefinite"/>`

/** Sound waves that blink while a recording plays. */
export const soundingWaves = `<path d="M15.6 9a4.2 4.2 0 0 1 0 6">${blink(0)}</path><path d="M18.4 6.4a8 8 0 0 1 0 11.2">${blink(0.2)}</path>`

/**
 * Drawn on the same grid as `speaker`, with its middle at x = 12, so the offset that centres it
 * depends on the scale. The stroke width grows with the scale too.
 */
const microphone = (x: number, y: number, scale: number) =>
  `<g transform="translate(${x} ${y}) scale(${scale})" fill="none" stroke="#fff" stroke-width="2" stroke-linecap="round">
    <rect x="8.6" y="3" width="6.8" height="11" rx="3.4" fill="#fff"/><path d="M5.4 11.4a6.6 6.6 0 0 0 13.2 0M12 18v3M8.8 21h6.4"/>
  </g>`

/**
 * Attributes to insert into a text tag, not a complete element. The first installed family is
 * used, so widths can vary slightly and labels need some spare room.
 */
const FONT = `font-family="PingFang SC, Microsoft YaHei, Noto Sans CJK SC, sans-serif" font-weight="600"`

/** The tab of a step of the lesson: an emoji and the step's name. */
export const tab = (name: string, emojiName: string, isActive: boolean) =>
  svg(
    216,
    84,
    `<defs>${gradient('pill', isActive ? '#42a5ff' : '#ffffff', isActive ? '#017af6' : '#f1f6fd')}</defs>
    <rect x="2" y="2" width="212" height="76" rx="38" fill="${isActive ? '#015fc2' : '#d9e6f5'}" transform="translate(0 4)" opacity=".55"/>
    <rect x="2" y="2" width="212" height="76" rx="38" fill="url(#pill)" stroke="${isActive ? '#6bbbff' : '#dfeaf7'}" stroke-width="2"/>
    <g ${isActive ? '' : 'opacity=".75"'}>${emoji(emojiName, 34, 19, 42)}</g>
    <text x="90" y="51" font-size="32" ${FONT} fill="${isActive ? '#fff' : '#71839b'}">${name}</text>`,
  )

/**
 * The index varies the pieces: odd ones get a radius of 7, half their side, and become circles,
 * while even ones stay squares. Each is turned 24 degrees more than the last about its upper left
 * corner. `verdict` paints them before the face, so they lie behind it.
 */
const confetti = [
  [34, 60, '#ffb02e'],
  [66, 22, '#f5659b'],
  [214, 24, '#42a5ff'],
  [246, 66, '#22b573'],
  [24, 130, '#42a5ff'],
  [256, 136, '#ffb02e'],
]
  .map(
    ([x, y, colour], index) =>
      `<rect x="${x}" y="${y}" width="14" height="14" rx="${index % 2 ? 7 : 3}" fill="${colour}" transform="rotate(${index * 24} ${x} ${y})"/>`,
  )
  .join('')

/** Shown after an answer: a face with a text below it. Readable on any background. */
const verdict = (face: string, text: string, from: string, to: string, decorations = '') =>
  svg(
    280,
    240,
    `<defs>${gradient('band', from, to)}</defs>${decorations}
    <circle cx="140" cy="92" r="84" fill="#fff"/><circle cx="140" cy="92" r="76" fill="${to}" opacity=".14"/>
    ${emoji(face, 80, 32, 120)}
    <rect x="50" y="160" width="180" height="64" rx="32" fill="${to}" opacity=".35" transform="translate(0 6)"/>
    <rect x="50" y="160" width="180" height="64" rx="32" fill="url(#band)" stroke="#fff" stroke-width="5"/>
    <text x="140" y="204" font-size="34" text-anchor="middle" ${FONT} fill="#fff">${text}</text>`,
  )

/** Moving bars, shown while the child's voice is recorded. */
const bars = Array.from({ length: 21 }, (_, index) => {
  // The first sine varies the bars and the second lowers them towards both ends, peaking at index
  // 10, where 11 / 22 gives 1. The divisor is the number of bars plus one, so that no end bar
  // loses its share entirely. Heights stay between 14 and 60.
  const height = 14 + 46 * Math.abs(Math.sin(index * 1.3)) * Math.sin(((index + 1) / 22) * Math.PI)
  // The first and last values are equal, so the loop repeats without a jump. Bar 0 goes through
  // 14.0, 4.9, 16.8 and 14.0. The largest possible value, 60 * 1.2 = 72, still fits the picture's
  // height of 80.
  const heights = [height, height * 0.35, height * 1.2, height].map((value) => value.toFixed(1))
  // A rect grows downwards from its y, so y has to move along to keep the bar centred on 40. A
  // height of 16.8 gives a top of 31.6.
  const tops = heights.map((value) => (40 - Number(value) / 2).toFixed(1))
  // Shared by both animations of a bar; different timings would make it drift off the middle. The
  // duration varies over four bars, from 0.7 to about 1.06 s, so neighbours do not move in step.
  const timing = `dur="${0.7 + (index % 4) * 0.12}s" repeatCount="indefinite"`
  // The static position and height are the first animated values, so the bars look right without
  // animation too. The last one ends at 10 + 20 * 18 + 9 = 379, inside the width of 386. The fill
  // needs the gradient `bar`, which the picture using these bars has to define.
  return `<rect x="${10 + index * 18}" y="${tops[0]}" width="9" height="${heights[0]}" rx="4.5" fill="url(#bar)">
    <animate attributeName="height" values="${heights.join(';')}" ${timing}/><animate attributeName="y" values="${tops.join(';')}" ${timing}/></rect>`
}).join('')

/** Pictures of the word lesson, in which a child reads a word aloud, chooses its meaning and spells it. */
export const lesson: Pictures = {
  [`${HOME}/7c0782e428214b0abab4fbbbda41bbd4.png`]: () => svg(64, 64, emoji('rocket', 4, 4, 56)),

  // Each step has an inactive and an active tab that differ just in the flag. Size and text
  // position are the same, so switching between them moves nothing.
  [`${HOME}/f25e9cea7b7e4027bd9e908e83ac808b.png`]: () => tab('跟读', 'studio-microphone', false),
  [`${HOME}/d24c16095a5e4ecbb43d2a1dba2fa5f1.png`]: () => tab('跟读', 'studio-microphone', true),
  [`${HOME}/b976f6ba276c421798bcd6ffef7f975d.png`]: () => tab('选义', 'light-bulb', false),
  [`${HOME}/eac3a452f38a4cf297463219006a9683.png`]: () => tab('选义', 'light-bulb', true),
  [`${HOME}/e35ea8074b104ed7aadae28ea3684167.png`]: () => tab('拼写', 'puzzle-piece', false),
  [`${HOME}/46762833c6054a85b8adba013c76a907.png`]: () => tab('拼写', 'puzzle-piece', true),

  [`${HOME}/67368fa3c3ef4a9e8e23543144d4b5c5.png`]: () => verdict('thinking-face', '再试一次', '#ffb457', '#f58a1f'),
  // The confetti sets this verdict apart from the one for another try, which leaves the
  // decorations empty.
  [`${HOME}/be0269e2439844bf9568e2f0e85b446a.png`]: () => verdict('star-struck', '答对啦', '#3ed08c', '#1fab69', confetti),
  // The pointer is an open path: its fill hides the border of the box beneath it, and no line is
  // drawn across its base. Its tip is at x = 220, the middle of the picture. Eleven characters of
  // 28 from x = 86 end near 394, within the box.
  [`${HOME}/0f3349748fc144ea8e45939f4d26e031.png`]: () =>
    svg(
      440,
      96,
      `<rect x="2" y="16" width="436" height="72" rx="36" fill="#fff6e0" stroke="#ffe2a3" stroke-width="2"/><path d="M206 17l14-15 14 15" fill="#fff6e0" stroke="#ffe2a3" stroke-width="2"/>
      ${emoji('light-bulb', 30, 30, 42)}<text x="86" y="62" font-size="28" ${FONT} fill="#b4761a">按顺序点一点，拼出单词</text>`,
    ),

  // The offset puts the middle of the grid on the disc: 16 + 12 * 1.62 is about 35.4, close to 36.
  // A new scale needs new offsets.
  [`${HOME}/43816bb04197443fbedaa1610b1dd8bd.png`]: () => disc(72, '#4fb0ff', '#017af6', speaker(16, 14, 1.62)),
  [`${HOME}/c054f8c4731b4e4da1875559599363c6.png`]: () => disc(160, '#4fb0ff', '#017af6', speaker(34, 29, 3.8)),
  // Without a disc behind it the default white could vanish on a light background, so the colour
  // is given.
  [`${HOME}/648fa83dd2c7485785dd1ea3903d56ac.png`]: () => svg(48, 48, speaker(2, 2, 1.8, '#017af6')),

  // The triangle reaches from x = 44 to about 81, right of the disc's middle at 56, because most
  // of its area lies near its left side.
  [`${HOME}/0fa1cf35ca464ba7a5df649093d550f5.png`]: () =>
    disc(
      112,
      '#ffc766',
      '#ff9f2e',
      `<path d="M44 33.5v38a3.5 3.5 0 0 0 5.3 3l30-19a3.5 3.5 0 0 0 0-6l-30-19a3.5 3.5 0 0 0-5.300 3z" fill="#fff"/>`,
    ),
  // The symbol's middle lands at 33 + 12 * 3.9 = 79.8 across and 29 + 12 * 3.9 = 75.8 down, close
  // to the disc's centre at (80, 75.2).
  [`${HOME}/13ed0d8014094ed990a498941b16ecc1.png`]: () => disc(160, '#4fb0ff', '#017af6', microphone(33, 29, 3.9)),
  [`${HOME}/7dbc1b2cf15d4757afd18476d0c31175.png`]: () => disc(112, '#5fd6a1', '#22b573', speaker(23.5, 20, 2.7)),
  // Matches the entry above except for the blinking waves, so the loudspeaker stays in place when
  // one replaces the other. Keep size, colours and offsets of the two equal.
  [`${HOME}/260b17ff950c47ab9f366401fdc754ce.gif`]: () => disc(112, '#5fd6a1', '#22b573', speaker(23.5, 20, 2.7, '#fff', soundingWaves)),
  [`${HOME}/c8bf4411ee8341b1893ebf428e1b396a.gif`]: () => svg(386, 80, `<defs>${gradient('bar', '#4fb0ff', '#017af6')}</defs>${bars}`),
}
