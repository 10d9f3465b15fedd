/*
 * Builds the intro screens, boards, start button and cheering picture of two word games by joining
 * strings of SVG. Small helpers place a drawing at a point, and the larger functions stack their
 * results, so whatever comes later in a string covers what came before. The intros go through
 * scene, which shifts the body to the right to make room for side strips; the boards call svg
 * directly and have no strips. Gradients are found by id, so each id may stand for only one
 * gradient within a picture.
 */
import { emoji, svg, type Pictures } from '../draw'
import { DECOR } from './landscape'
import { lumi } from './level-map'

const FONT = `font-family="PingFang SC, Microsoft YaHei, Noto Sans CJK SC, sans-serif"`

/**
 * Spreads the colours evenly from top to bottom: three colours get the offsets 0, 0.5 and 1. Pass
 * at least two, because a single colour would divide 0 by 0 and give the offset NaN.
 */
const gradient = (id: string, ...colours: string[]) =>
  `<linearGradient id="${id}" x2="0" y2="1">${colours
    .map((colour, index) => `<stop offset="${index / (colours.length - 1)}" stop-color="${colour}"/>`)
    .join('')}</linearGradient>`

/**
 * SVG applies the scale first and the move second, so x and y are in the units of the surrounding
 * picture and the scale doesn't affect them. The drawing's own origin lands on (x, y).
 */
const at = (x: number, y: number, scale: number, drawing: string) => `<g transform="translate(${x} ${y}) scale(${scale})">${drawing}</g>`

/**
 * Draws in the order given, so where two plants overlap, the later one is in front.
 */
const plants = (...placed: [keyof typeof DECOR, number, number, number][]) =>
  placed.map(([thing, x, y, scale]) => at(x, y, scale, DECOR[thing])).join('')

/**
 * The path is drawn around the origin, so (x, y) lies inside the cloud and not at its corner.
 */
const cloud = (x: number, y: number, scale: number, opacity = 0.9) =>
  at(
    x,
    y,
    scale,
    `<path d="M-90 30a34 34 0 0 1 6-67 46 46 0 0 1 84-22 38 38 0 0 1 62 26 32 32 0 0 1 10 63z" fill="#fff" opacity="${opacity}"/>`,
  )

/** Rays of light from (375, y). */
export const rays = (y: number) =>
  Array.from({ length: 12 }, (_, ray) => {
    // Twelve rays, 30 degrees apart, make a full circle.
    const angle = (ray * Math.PI) / 6
    // A ray is a thin triangle whose far corners lie 0.1 radians to either side of its angle, so
    // it is about 11 degrees wide. The length of 1300 reaches past the corners of a scene: from
    // (375, 700) the furthest one, at the end of a side strip, is about 1130 away.
    const end = (turn: number) => `${(375 + 1300 * Math.cos(angle + turn)).toFixed()} ${(y + 1300 * Math.sin(angle + turn)).toFixed()}`
    return `<path d="M375 ${y}L${end(-0.1)} ${end(0.1)}z" fill="#fff" opacity=".13"/>`
  }).join('')

/** The name of a game in big letters, each slightly tilted. */
export const gameTitle = (name: string, y: number, size: number, colours: [string, string], edge: string) =>
  `<defs>${gradient('letters', ...colours)}</defs>${[...name]
    .map((letter, index) => {
      const x = 375 + (index - (name.length - 1) / 2) * size * 1.02
      const text = (fill: string, stroke: string, width: number, drop = 0) =>
        `<text y="${drop}" font-size="${size}" font-weight="900" ${FONT} text-anchor="middle" fill="${fill}" stroke="${stroke}" stroke-width="${width}" stroke-linejoin="round" paint-order="stroke">${letter}</text>`
      return `<g transform="translate(${x.toFixed()} ${y + (index % 2 ? 16 : -10)}) rotate(${index % 2 ? 5 : -5})">${text(edge, edge, 34, 10)}${text('url(#letters)', '#fff', 18)}</g>`
    })
    .join('')}`

/**
 * The origin is the top left corner. The darker rectangle lies 12 lower and shows as the button's
 * lower edge, which makes the whole button 116 + 12 = 128 high.
 */
const startButton = (x: number, y: number) =>
  at(
    x,
    y,
    1,
    `<defs>${gradient('start', '#ffd24a', '#ff9a1f')}</defs><rect y="12" width="375" height="116" rx="58" fill="#c9660a"/><rect width="375" height="116" rx="58" fill="url(#start)"/>
    <rect x="7" y="7" width="361" height="102" rx="51" fill="none" stroke="#fff" stroke-width="4" opacity=".55"/><path d="M50 26q50-12 130-10" fill="none" stroke="#fff" stroke-width="10" stroke-linecap="round" opacity=".6"/>
    <text x="187" y="76" font-size="50" font-weight="800" letter-spacing="4" ${FONT} text-anchor="middle" fill="#fff" stroke="#c9660a" stroke-width="8" stroke-linejoin="round" paint-order="stroke">开始游戏</text>`,
  )

/** A card of the matching game. `turn` is in degrees. */
const wordCard = (x: number, y: number, turn: number, text: string, emojiName: string, strip: string) =>
  `<g transform="translate(${x} ${y}) rotate(${turn})"><rect x="-118" y="-92" width="236" height="204" rx="34" fill="#14508c" opacity=".22"/><rect x="-118" y="-106" width="236" height="204" rx="34" fill="#fff"/>
    <path d="M-118 42h236v22a34 34 0 0 1-34 34H-84a34 34 0 0 1-34-34z" fill="${strip}"/>${emoji(emojiName, -40, -98, 80)}
    <text y="24" font-size="42" font-weight="800" ${FONT} text-anchor="middle" fill="#23272f">${text}</text><text y="82" font-size="26" font-weight="600" ${FONT} text-anchor="middle" fill="#fff">配对</text></g>`

const note = (x: number, y: number, scale: number, colour: string) =>
  at(
    x,
    y,
    scale,
    `<g fill="${colour}"><ellipse cx="-14" cy="22" rx="15" ry="11" transform="rotate(-18 -14 22)"/><ellipse cx="34" cy="14" rx="15" ry="11" transform="rotate(-18 34 14)"/><path d="M-6 20v-54l54-12v58h-7v-38l-40 9v37z"/></g>`,
  )

/** Width of the strips at both sides of a background. Phones cut them off, and wider screens show them. */
const SIDE_WIDTH = 275
/** A background that covers the whole screen: 750 x 1624 on a phone, and more at the sides on wider screens. */
export const scene = (body: string) => svg(750 + 2 * SIDE_WIDTH, 1624, `<g transform="translate(${SIDE_WIDTH} 0)">${body}</g>`)

/**
 * Starts at -275 because scene moves its body 275 to the right; the rectangle then covers the full
 * width of 1300. Starting at 0 would leave the left strip empty.
 */
export const sky = (...colours: string[]) =>
  `<defs>${gradient('sky', ...colours)}</defs><rect x="${-SIDE_WIDTH}" width="${750 + 2 * SIDE_WIDTH}" height="1624" fill="url(#sky)"/>`

/**
 * Here y is the height of the back hill's edge at x = 0; the front hill's edge is 150 lower there.
 * Both shapes run down to 1624, the bottom of a scene. The plants all have x below 0 or above 750,
 * so they stand in the side strips, and each intro adds its own plants for the middle.
 */
export const meadow = (y: number) =>
  `<defs>${gradient('back', '#b5e885', '#8fd062')}${gradient('front', '#a3df70', '#67b93f')}</defs>
  <path d="M${-SIDE_WIDTH} ${y - 20}C-180 ${y + 10} -90 ${y + 30} 0 ${y}C120 ${y - 70} 260 ${y - 60} 400 ${y}S640 ${y - 60} 750 ${y - 30}S940 ${y} ${750 + SIDE_WIDTH} ${y - 50}V1624H${-SIDE_WIDTH}z" fill="url(#back)"/>
  <path d="M${-SIDE_WIDTH} ${y + 120}C-180 ${y + 170} -90 ${y + 190} 0 ${y + 150}C160 ${y + 70} 300 ${y + 90} 450 ${y + 130}S680 ${y + 110} 750 ${y + 70}S940 ${y + 90} ${750 + SIDE_WIDTH} ${y + 110}V1624H${-SIDE_WIDTH}z" fill="url(#front)"/>
  ${plants(['tree', -70, y + 20, 1.2], ['pine', -160, y + 20, 1.1], ['blossom', -240, y + 10, 1.2], ['pine', 800, y - 10, 1.1], ['tree', 900, y - 4, 1.2], ['blossom', 990, y - 10, 1], ['bush', -120, y + 330, 1.4], ['daisies', -200, y + 480, 1.5], ['mushroom', 850, y + 360, 1.4], ['daisies', 930, y + 470, 1.5])}`

/**
 * The order sets the depth: the meadow hides what reaches below its edge, and the shadow is drawn
 * before Lumi, who stands on it. For the five letters of the title, gameTitle gives x = 118, 246,
 * 375, 504 and 632, centred on 375. The button is 375 wide, so x = 187.5 centres it as well. The
 * dashes of length 2 with round caps show as dots between the cards.
 */
const matchIntro = () =>
  scene(
    `${sky('#2f97f2', '#7cc8ff', '#d9f1ff')}${rays(700)}${cloud(120, 250, 0.9)}${cloud(640, 210, 0.7, 0.7)}${cloud(690, 560, 0.8, 0.8)}${cloud(50, 600, 0.7, 0.7)}
    ${gameTitle('单词消消乐', 420, 126, ['#ffe25e', '#ff9420'], '#c4560b')}${meadow(1010)}
    ${plants(['pine', 60, 1010, 1.1], ['tree', 150, 1026, 1.1], ['blossom', 660, 1010, 1.3], ['tree', 575, 1000, 0.8])}
    <path d="M258 690C320 600 430 600 492 690" fill="none" stroke="#fff" stroke-width="10" stroke-linecap="round" stroke-dasharray="2 24"/>${emoji('glowing-star', 341, 580, 68)}
    ${wordCard(190, 730, -8, 'apple', 'red-apple', '#7dbb1c')}${wordCard(560, 730, 8, '苹果', 'red-apple', '#ff9a1f')}
    <ellipse cx="375" cy="1172" rx="110" ry="18" fill="#3f7d2c" opacity=".3"/>${at(240, 870, 1.35, lumi)}
    ${startButton(187.5, 1183)}
    ${plants(['bush', 90, 1330, 1.4], ['daisies', 180, 1440, 1.5], ['mushroom', 660, 1360, 1.5], ['bush', 640, 1540, 1.6], ['grass', 340, 1420, 1.4], ['daisies', 500, 1470, 1.4], ['grass', 90, 1560, 1.5], ['mushroom', 270, 1570, 1.3], ['grass', 700, 1250, 1.2])}`,
  )

/** Sound waves that spread to the left and the right. */
const waves = (y: number) =>
  [150, 215, 280, 345]
    .map(
      (radius, index) =>
        `<g fill="none" stroke="#fff" stroke-width="14" stroke-linecap="round" opacity="${0.75 - index * 0.16}"><path d="M${375 - radius} ${y - radius * 0.42}q-${radius * 0.22} ${radius * 0.42} 0 ${radius * 0.84}"/><path d="M${375 + radius} ${y - radius * 0.42}q${radius * 0.22} ${radius * 0.42} 0 ${radius * 0.84}"/></g>`,
    )
    .join('')

/**
 * The waves are centred on y = 760 and fade outwards, with opacities from 0.75 down to 0.27. They
 * come before Lumi, so he covers them where they meet. The stage is built from the bottom up:
 * shadow, side, top and a lighter inner ellipse. The side and the top share the radius 210, so
 * change them together.
 */
const soundIntro = () =>
  scene(
    `${sky('#4a6df0', '#6aa9ff', '#cfe9ff')}${rays(780)}${cloud(110, 230, 0.8, 0.6)}${cloud(650, 250, 0.8, 0.6)}
    ${gameTitle('语音消消乐', 420, 126, ['#fff3a0', '#ffb52e'], '#3a3fa8')}${waves(760)}
    ${note(110, 600, 1.3, '#ffe16b')}${note(640, 590, 1.1, '#ffb3cb')}${note(70, 900, 0.9, '#fff')}${note(690, 900, 1.2, '#9af0c4')}${meadow(1050)}
    ${plants(['pine', 70, 1050, 1.1], ['blossom', 160, 1050, 1], ['tree', 670, 1040, 1.2], ['pine', 585, 1034, 0.8])}
    <ellipse cx="375" cy="1130" rx="210" ry="40" fill="#3f7d2c" opacity=".25"/><path d="M165 1090v24c0 22 94 40 210 40s210-18 210-40v-24z" fill="#0b6ad0"/><ellipse cx="375" cy="1090" rx="210" ry="40" fill="#4db0ff"/><ellipse cx="375" cy="1088" rx="176" ry="30" fill="#8fd0ff"/>
    ${at(210, 730, 1.65, lumi)}${emoji('microphone', 486, 796, 130)}
    ${plants(['bush', 90, 1380, 1.4], ['daisies', 190, 1470, 1.5], ['mushroom', 650, 1400, 1.5], ['bush', 630, 1550, 1.6], ['grass', 360, 1430, 1.4], ['daisies', 480, 1500, 1.4], ['grass', 90, 1570, 1.5], ['mushroom', 290, 1570, 1.3])}`,
  )

/** Leaves that hang down from the title bar. The last colour is that of the bar. */
const leaves = (colours: string[]) =>
  colours
    .map((colour, row) =>
      Array.from({ length: 9 }, (_, index) => {
        // Nine circles, 94 apart, run from 0 to 752 and so span the board. They are 128 wide and
        // overlap without gaps; odd rows shift by 40 so that their circles don't sit right above
        // those of the row before.
        const x = index * 94 + (row % 2 ? 40 : 0)
        // The y of the leaf's lowest point. Later rows end 34 higher and are drawn on top, which
        // leaves the earlier colours showing below them. The remainder gives an uneven edge that
        // is the same on each run, and in row 0 the sine takes up to 30 off in the middle. Row 0,
        // index 4: 118 - 0 + 28 - 30 = 116. Row 1, index 0: 118 - 34 + 17 = 101.
        const reach = 118 - row * 34 + ((index * 37 + row * 17) % 30) - (row ? 0 : Math.round(30 * Math.sin((index / 8) * Math.PI)))
        // The centre is one radius above reach, so the bottom of the circle is exactly at reach.
        return `<circle cx="${x}" cy="${reach - 64}" r="64" fill="${colour}"/>`
      }).join(''),
    )
    .join('')

/**
 * The pale circles come before the leaves and the lawn, which cover them where they overlap.
 * Plants come last, with y values near the lawn's edge or below it, so they stand on the grass.
 */
const matchBoard = () =>
  svg(
    750,
    1460,
    `<defs>${gradient('glade', '#7da520', '#a6cf4b', '#c9e87f')}${gradient('lawn', '#a5d254', '#6ca51c')}</defs><rect width="750" height="1460" fill="url(#glade)"/>
    ${[
      [120, 420, 90],
      [610, 640, 120],
      [210, 900, 110],
      [560, 1060, 80],
      [380, 300, 60],
    ]
      .map(([x, y, radius]) => `<circle cx="${x}" cy="${y}" r="${radius}" fill="#fff" opacity=".09"/>`)
      .join('')}
    ${leaves(['#6b930f', '#5f860a', '#527805'])}
    <path d="M0 1250C140 1200 280 1210 420 1250S660 1230 750 1200V1460H0z" fill="url(#lawn)"/>
    ${plants(['tree', 66, 1270, 1.1], ['bush', 180, 1290, 1], ['blossom', 690, 1250, 1.1], ['mushroom', 590, 1290, 1.2], ['daisies', 280, 1370, 1.2], ['grass', 120, 1400, 1.3], ['daisies', 500, 1400, 1.1], ['grass', 400, 1330, 1.1], ['bush', 660, 1430, 1.2], ['sheep', 440, 1290, 1.1])}`,
  )

/**
 * Has the same size and layering as matchBoard, with clouds in place of leaves. The ellipse is
 * Lumi's shadow, so move the two together.
 */
const soundBoard = () =>
  svg(
    750,
    1460,
    `<defs>${gradient('air', '#89c3ff', '#b5dcff', '#e4f4ff')}${gradient('hill', '#b5e885', '#7cc94f')}</defs><rect width="750" height="1460" fill="url(#air)"/>
    ${cloud(110, 190, 0.8, 0.6)}${cloud(640, 330, 1, 0.55)}${cloud(380, 620, 0.9, 0.5)}${cloud(90, 880, 1, 0.6)}${cloud(660, 1010, 0.9, 0.7)}
    <path d="M0 1230C140 1160 270 1180 420 1230S640 1190 750 1170V1460H0z" fill="url(#hill)"/>
    ${plants(['pine', 50, 1240, 1.1], ['tree', 130, 1250, 1], ['blossom', 690, 1220, 1.2], ['bush', 600, 1250, 1], ['daisies', 250, 1360, 1.2], ['mushroom', 90, 1390, 1.2], ['grass', 520, 1330, 1.2], ['daisies', 640, 1390, 1.2], ['grass', 200, 1290, 1])}
    <ellipse cx="390" cy="1322" rx="60" ry="12" fill="#3f7d2c" opacity=".3"/>${at(306, 1140, 0.86, lumi)}${note(262, 1180, 0.7, '#fff')}${note(520, 1160, 0.6, '#ffb3cb')}`,
  )

const cheering = () =>
  svg(
    240,
    240,
    `${at(10, 12, 0.98, lumi)}${emoji('trophy', 146, 38, 88)}<g fill="#ffc93c"><circle cx="26" cy="52" r="7"/><circle cx="16" cy="112" r="4.500"/></g><g fill="#ff8fb1"><circle cx="48" cy="24" r="5"/><circle cx="134" cy="20" r="6"/></g>`,
  )

/**
 * The intro of the matching game lies in another folder, so its path is written out in the map.
 */
const IMAGES = 'data/front-end-assets/pomelind/images/lianliankan'

/** Pictures of the two word games. */
export const games: Pictures = {
  'data/front-end-assets/pomelind/imgs/1.png': matchIntro,
  [`${IMAGES}/2.png`]: matchBoard,
  [`${IMAGES}/3.png`]: cheering,
  // The height of 128 leaves room for the darker edge below the button; 116 would cut it off.
  [`${IMAGES}/5.png`]: () => svg(375, 128, startButton(0, 0)),
  [`${IMAGES}/sound-intro.png`]: soundIntro,
  [`${IMAGES}/sound-board.png`]: soundBoard,
}
