/*
 * Draws the five scenes that serve as poster backgrounds. `poster` paints the whole area with
 * `url(#sky)`, so the colours of a scene must contain a gradient named `sky`; further ids, such as
 * `near` or `deep`, must match the fills that use them. A scene is one long text painted from back
 * to front, so moving a piece also changes what it hides. Ground and water reach down to 1120, so
 * no gap opens below the figures. The title comes last in each scene and stays uncovered.
 */
import { emoji, svg, type Pictures } from '../draw'
import { cloud, decor, FONT, gradient, letterCard, lumiAt, place, sparkle } from './scenery'

/*
 * Backgrounds of the check-in poster, 630 x 1120. The figures stand in the upper 630 units: the poster's two cards cover the rest.
 */

const poster = (colours: string, scene: string) =>
  svg(630, 1120, `<defs>${colours}</defs><path fill="url(#sky)" d="M0 0h630v1120H0z"/>${scene}`)

/**
 * Both lines are centred on 315, half of the poster's width. They go into the markup as they are,
 * so characters such as & or < must be written as entities.
 */
const title = (text: string, english: string, colour: string) =>
  `<g font-family="${FONT}" text-anchor="middle" fill="${colour}"><text x="315" y="112" font-size="58" font-weight="800" letter-spacing="3">${text}</text>
  <text x="315" y="164" font-size="29" font-weight="600" opacity=".82">${english}</text></g>`

/**
 * `bulge` pulls the curve upwards through its control points, which the line itself doesn't reach.
 * hill(470, 90, ...) starts at 470 on the left, passes 447.5 at x = 330 and ends at 425 on the
 * right. Between the last two it dips first, because S mirrors the control point before it. The
 * shape is filled down to 1120.
 */
const hill = (y: number, bulge: number, colour: string) =>
  `<path d="M0 ${y}C110 ${y - bulge} 220 ${y - bulge} 330 ${y - bulge / 4}S540 ${y - bulge} 630 ${y - bulge / 2}V1120H0z" fill="${colour}"/>`

/**
 * The far hills come first with the mill and the houses' trees on them, then the near hill, which
 * covers their lower parts. The soft shadow at y = 616 is drawn before Lumi at 612, so that Lumi
 * stands on it.
 */
const meadow = () =>
  poster(
    gradient('sky', [0, '#7cc8ff'], [0.5, '#e6f6ff'], [1, '#fff']) + gradient('near', [0, '#a6e07c'], [0.5, '#5fb94f'], [1, '#3f9a48']),
    `<g fill="#fff3b0"><circle cx="490" cy="286" r="120" opacity=".35"/><circle cx="490" cy="286" r="84" opacity=".6"/></g><circle cx="490" cy="286" r="54" fill="#ffd54a"/>
    ${cloud(24, 206, 0.9, 0.95)}${cloud(356, 196, 0.6, 0.8)}${cloud(470, 300, 0.95)}
    ${hill(470, 90, '#c6ecab')}${hill(520, 60, '#a3dc86')}
    ${decor('mill', 110, 500, 1)}${decor('pine', 196, 500, 0.7)}${decor('pine', 232, 506, 0.55)}${decor('house', 520, 514, 0.8)}${decor('blossom', 428, 508, 0.8)}${decor('tree', 606, 520, 0.9)}
    ${hill(600, 50, 'url(#near)')}${decor('tree', 40, 622, 1.15)}${decor('daisies', 160, 612, 1)}${decor('bush', 566, 618, 1)}${decor('daisies', 470, 616, 0.9)}${decor('mushroom', 118, 634, 0.9)}${decor('grass', 430, 602, 1)}
    <ellipse cx="312" cy="616" rx="92" ry="14" fill="#2f7a2c" opacity=".25"/>${lumiAt(312, 612, 1.12)}${emoji('open-book', 344, 508, 104)}
    ${letterCard('A', '#017af6', 196, 386, -12, 66)}${letterCard('b', '#ff9f2e', 312, 320, 7, 52)}${letterCard('c', '#f5487f', 424, 404, 12, 58)}
    ${title('每天进步一点点', 'Little by little, every day', '#0b4f9c')}`,
  )

/**
 * The positions are fixed, so the sky is the same every time, and `size` is used as the radius.
 * The lowest star is at 500, above the moon's highest point at 1180 - 620 = 560. The moon's edge
 * falls to about 646 at the sides of the poster.
 */
const STARS: [x: number, y: number, size: number][] = [
  [26, 50, 3], [600, 36, 4], [96, 214, 3], [300, 214, 2.5], [560, 224, 3], [420, 250, 2.5], [40, 330, 4], [200, 290, 3], [590, 400, 3], [300, 40, 2.5],
  [470, 330, 3], [70, 460, 3], [560, 500, 2.5], [150, 130, 2], [500, 140, 2],
] // prettier-ignore

const moon = () =>
  poster(
    gradient('sky', [0, '#10184f'], [0.34, '#3a3fa3'], [0.62, '#8a6be0'], [1, '#b892f0']) +
      gradient('moon', [0, '#fff6d8'], [0.3, '#efdca6'], [1, '#c9a86b']),
    `<g fill="#fff">${STARS.map(([x, y, size]) => `<circle cx="${x}" cy="${y}" r="${size}" opacity=".85"/>`).join('')}</g>
    <circle cx="315" cy="430" r="220" fill="#fff" opacity=".06"/><circle cx="315" cy="430" r="150" fill="#fff" opacity=".07"/>
    ${emoji('ringed-planet', 40, 216, 150)}${emoji('rocket', 440, 226, 150)}${emoji('comet', 268, 196, 74)}${sparkle(250, 350, 16)}${sparkle(410, 420, 13)}${sparkle(110, 420, 12)}${sparkle(548, 448, 14)}
    <circle cx="315" cy="1180" r="620" fill="url(#moon)"/><g fill="#d9bf85" opacity=".7"><ellipse cx="130" cy="618" rx="44" ry="14"/><ellipse cx="486" cy="600" rx="36" ry="11"/><ellipse cx="560" cy="636" rx="22" ry="8"/><ellipse cx="220" cy="592" rx="20" ry="6"/></g>
    <ellipse cx="315" cy="598" rx="84" ry="13" fill="#7a5a2a" opacity=".25"/>${place('<path d="M0 0v-148" stroke="#fff" stroke-width="8" stroke-linecap="round"/><path d="M4-146h92l-20 28 20 28H4z" fill="#ff7466"/><text x="40" y="-106" font-family="sans-serif" font-size="36" font-weight="800" text-anchor="middle" fill="#fff">A+</text>', 412, 594, 1)}
    ${lumiAt(315, 594, 1.14)}
    ${title('向着星辰，再学一步', 'Reach for the stars', '#fff')}`,
  )

/**
 * `shift` moves the start to the left of the poster, so that the crests of neighbouring waves
 * don't line up. It must lie between 0 and 210, or a strip at one side stays without water.
 */
const wave = (y: number, colour: string, shift: number) => {
  // A crest and its trough are 140 wide, so six make 840. The curve rises to half its control
  // point: 14 for even crests, 11 for odd ones. `t` mirrors the crest into a trough of the same
  // depth and comes back to `y`.
  const crests = Array.from({ length: 6 }, (_, crest) => `q35-${crest % 2 ? 22 : 28} 70 0t70 0`).join('')
  // With a shift of 60 the water runs from -60 to 780, which covers the 630 of the poster.
  return `<path d="M${-shift} ${y}${crests}V1120H${-shift}z" fill="${colour}"/>`
}

/**
 * Drawn around the origin, from -120 to 120, so that `place` can tilt it about its middle. The
 * second shape shades the lower side of the first.
 */
const paperBoat = `<path d="M-120-34h240L76 26H-76z" fill="#fff"/><path d="M-120-34 0-30 76 26H-76z" fill="#eaf3fc"/><path d="M-66-2h120M-58 12h104" stroke="#b9d4ee" stroke-width="4" stroke-linecap="round"/>`

/**
 * The order makes things float. The whale comes between two waves, and the second hides its
 * underside. Lumi comes before the boat, whose side covers the feet, and the next wave, at 594,
 * washes over the boat's lower edge at about 596.
 */
const sea = () =>
  poster(
    gradient('sky', [0, '#54c3ee'], [0.4, '#d8f6ff'], [1, '#d8f6ff']) + gradient('deep', [0, '#2a9be0'], [0.4, '#1573c4'], [1, '#0c4f97']),
    `<circle cx="130" cy="290" r="92" fill="#fff7c9" opacity=".6"/><circle cx="130" cy="290" r="54" fill="#ffdf6b"/>${cloud(360, 210, 0.95, 0.95)}${cloud(196, 276, 0.6, 0.85)}${cloud(500, 330, 0.7, 0.8)}
    <g fill="none" stroke="#3b7fae" stroke-width="5" stroke-linecap="round"><path d="M250 236q12-14 24 0 12-14 24 0"/><path d="M206 214q9-10 18 0 9-10 18 0"/></g>
    ${wave(474, '#8fdcf5', 40)}${emoji('spouting-whale', 452, 396, 124)}${wave(516, '#5cc1ee', 0)}
    ${lumiAt(290, 560, 1.14)}${place(paperBoat, 290, 568, 1.08, -3)}${wave(594, '#3aaae6', 60)}${wave(632, 'url(#deep)', 20)}
    ${letterCard('W', '#017af6', 74, 466, -10, 58)}${letterCard('o', '#ff9f2e', 150, 420, 8, 50)}${letterCard('w', '#f5487f', 424, 366, 10, 50)}
    ${title('学海无涯，乐在其中', 'One word at a time', '#07538b')}`,
  )

/** A mountain with snow on its top, which is at (x, y). `reach` is half its width. */
const peak = (x: number, y: number, reach: number, light: string, dark: string) =>
  `<path d="M${x} ${y}l${reach} ${reach * 1.15}H${x - reach}z" fill="${light}" stroke="${light}" stroke-width="14" stroke-linejoin="round"/><path d="M${x} ${y}l${reach} ${reach * 1.15}H${x + reach * 0.1}l${reach * 0.12}-${reach * 0.5}z" fill="${dark}"/>
  <path d="M${x} ${y - 5}l${reach * 0.32} ${reach * 0.37}-${reach * 0.14}-${reach * 0.05}-${reach * 0.12} ${reach * 0.13}-${reach * 0.12}-${reach * 0.14}-${reach * 0.12} ${reach * 0.1}-${reach * 0.14}-${reach * 0.04}z" fill="#fff" stroke="#fff" stroke-width="8" stroke-linejoin="round"/>`

/**
 * The two pale peaks come before the main one and so look further away. A peak ends at y + 1.15 *
 * reach, here 664.5, 667.5 and 800. The foothills, which start at 640 on the left and are drawn
 * later, hide these straight lower edges. If a peak is moved up or made smaller, its base may
 * show.
 */
const summit = () =>
  poster(
    gradient('sky', [0, '#ff9d7a'], [0.26, '#ffc993'], [0.5, '#ffeccb'], [1, '#fff']) + gradient('foot', [0, '#5b7fd0'], [1, '#31509c']),
    `<circle cx="315" cy="400" r="190" fill="#fff3c4" opacity=".4"/><circle cx="315" cy="400" r="130" fill="#fff3c4" opacity=".6"/>${cloud(30, 220, 0.8, 0.8)}${cloud(470, 236, 0.85, 0.75)}
    ${peak(90, 400, 230, '#a9b6ec', '#97a5e0')}${peak(548, 380, 250, '#a9b6ec', '#97a5e0')}${peak(315, 478, 280, '#7f97e0', '#6c85d2')}
    ${cloud(-30, 520, 1.3, 0.9)}${cloud(480, 516, 1.35, 0.9)}
    <path d="M0 640c110-40 200-10 315-18s210-26 315 10v488H0z" fill="url(#foot)"/>${decor('pine', 60, 648, 0.9)}${decor('pine', 112, 644, 0.66)}${decor('pine', 566, 646, 0.95)}${decor('pine', 514, 640, 0.66)}
    ${place('<path d="M0 0v-168" stroke="#8a5a35" stroke-width="8" stroke-linecap="round"/><path d="M4-166c34-14 58 14 96-2v58c-38 16-62-12-96 2z" fill="#017af6"/><text x="50" y="-126" font-family="sans-serif" font-size="34" font-weight="800" text-anchor="middle" fill="#fff">ABC</text>', 384, 492, 1)}
    ${lumiAt(312, 492, 1.04)}${sparkle(170, 330, 14)}${sparkle(470, 312, 12)}${sparkle(232, 262, 9)}
    ${title('每一步，都算数', 'Step by step to the top', '#8c3418')}`,
  )

/** A striped hot-air balloon. Its lower end is at the origin. */
const balloon = `<path d="M0-340c96 0 166 70 166 158 0 78-66 120-104 182H-62c-38-62-104-104-104-182 0-88 70-158 166-158z" fill="#ff7466"/>
  <path d="M0-340c64 0 104 70 104 158 0 78-44 120-66 182h-76c-22-62-66-104-66-182 0-88 40-158 104-158z" fill="#ffd15c"/>
  <path d="M0-340c28 0 42 70 42 158 0 78-16 120-24 182h-36c-8-62-24-104-24-182 0-88 14-158 42-158z" fill="#fff6e0"/>
  <path d="M-118-240c10-30 30-52 56-66" fill="none" stroke="#fff" stroke-width="12" stroke-linecap="round" opacity=".55"/>`
/**
 * Centred on x = 0, with the rim from -62 to -46 and the bottom at 14. The rim is drawn after the
 * body and lies over its upper edge.
 */
const basket = `<path d="M-52-54H52L42 0c-2 10-8 14-16 14h-52c-8 0-14-4-16-14z" fill="#c98f63"/><path d="M-56-62H56v16H-56z" fill="#a9683f"/><path d="M-46-28h92M-42-10h84" stroke="#a9744a" stroke-width="4"/>`

/**
 * Lumi is drawn after the balloon and before the basket, so the basket hides the lower part of the
 * body. The ropes end at 556, behind the rim, which reaches from 543.6 to 562.8 at a scale of 1.2.
 * The `below` gradient starts transparent at y = 580 and is full after 14% of its 540 units, at
 * about 656, so the clouds melt into it without an edge.
 */
const flight = () =>
  poster(
    gradient('sky', [0, '#7f8cf5'], [0.3, '#c3a9f7'], [0.52, '#ffd0dc'], [1, '#ffd0dc']) +
      gradient('below', [0, '#ffc4d6', 0], [0.14, '#ffc4d6'], [1, '#f58fb3']),
    `<circle cx="315" cy="380" r="230" fill="#fff" opacity=".14"/>${cloud(-40, 250, 1, 0.75)}${cloud(500, 300, 0.9, 0.75)}${cloud(60, 420, 0.7, 0.6)}
    ${decor('balloon', 92, 396, 0.7)}${decor('balloon', 548, 470, 0.85)}
    <path d="M266 466 252 556M364 466l14 90" stroke="#a9744a" stroke-width="5"/>${place(balloon, 315, 468, 0.82)}${lumiAt(315, 584, 0.72)}${place(basket, 315, 618, 1.2)}
    ${letterCard('H', '#017af6', 146, 500, -10, 54)}${letterCard('i', '#f5487f', 206, 556, 8, 48)}
    ${cloud(-50, 584, 1.7)}${cloud(420, 580, 1.8)}${cloud(180, 640, 1.7)}<path d="M0 580h630v540H0z" fill="url(#below)"/>${sparkle(470, 250, 14)}${sparkle(150, 226, 12)}${sparkle(560, 250, 8)}
    ${title('单词带你看世界', 'Words take you places', '#fff')}`,
  )

const HOME = 'data/front-end-assets/pomelind/images/home'

/**
 * The file names say nothing about the scenes, so this table is what ties each path to its
 * drawing. The functions are listed uncalled.
 */
export const posters: Pictures = {
  [`${HOME}/561d142b207a439e8fe2fada0ef74547.png`]: meadow,
  [`${HOME}/45daa732f2014825bbb0228a53180674.png`]: moon,
  [`${HOME}/6fe36adc90c54cbb837d0f7a97007cb3.png`]: sea,
  [`${HOME}/562052ce222f4261908a1c7cab06f2f8.png`]: summit,
  [`${HOME}/09d07f35c0e443a1a6736ff0aa178410.png`]: flight,
}
