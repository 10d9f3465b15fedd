/*
 * Draws the pictures of the coin shop's gifts and tells other code their paths. A gift's drawing
 * field picks an entry with background colours and a draw function, and views turns that entry
 * into three covers and a page of facts. The map of pictures and the list of paths both go through
 * pathOf, so a listed path matches a drawn file. Gifts with an empty drawing get neither. The map
 * is built when the module loads, but a gift is only drawn when a function in the map is called.
 */
import { gifts, type Gift } from '../../content/gifts'
import { emoji, svg, type Pictures } from '../draw'
import { gradient, label, lumiAt, place, sparkle } from './scenery'

/* The gifts of the coin shop. Each is drawn in a square of 400 x 400, standing at y = 340. */

const box = (x: number, y: number, width: number, height: number, round: number, fill: string, opacity = 1) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${round}" fill="${fill}" opacity="${opacity}"/>`
const dot = (x: number, y: number, radius: number, fill: string) => `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}"/>`
/**
 * Takes path data, for outlines that box and dot can't make.
 */
const shape = (path: string, fill: string, opacity = 1) => `<path d="${path}" fill="${fill}" opacity="${opacity}"/>`
/**
 * Round caps add half the width at both ends of a stroke or dash. That is why the pattern "1 9" at
 * width 6 shows as a row of dots.
 */
const line = (path: string, colour: string, width: number, dashes = 'none') =>
  `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${width}" stroke-dasharray="${dashes}" stroke-linecap="round" stroke-linejoin="round"/>`
const boldText = (text: string, x: number, y: number, size: number, colour: string) =>
  label(text, x, y, size, colour, { weight: 800, anchor: 'middle' })
const repeat = (count: number, draw: (index: number) => string) => Array.from({ length: count }, (_, index) => draw(index)).join('')

/**
 * Pencils and crayons space these out by index and count on there being six.
 */
const RAINBOW = ['#f4553f', '#ff9a1f', '#ffd23f', '#35bf78', '#2b93f5', '#9a6cf0']

/** A flat object, such as a book, with its shadow. Its middle is at the origin. */
const flat = (width: number, height: number, round: number, fill: string) =>
  box(-width / 2 - 4, -height / 2 + 4, width + 8, height + 2, round + 3, '#0a2e5c', 0.1) +
  box(-width / 2, -height / 2, width, height, round, fill)

/**
 * The face uses coordinates from the middle of the sheet, which spans -95 to 95 across and -128 to
 * 128 down. It comes last so that the sheet doesn't hide it.
 */
const stickerSheet = (fill: string, face: string) => flat(190, 256, 14, fill) + box(-22, -118, 44, 9, 5, '#0a2e5c', 0.18) + face
/**
 * Six names fill the grid of three columns and two rows on the sheet.
 */
const STICKERS = ['glowing-star', 'rainbow', 'rocket', 'red-heart', 'crown', 'sun-with-face']

/**
 * The nine rings go from y = -104 to 104 in steps of 26. They start at x = -96, left of the
 * cover's edge at -88, so they seem to wrap around it.
 */
const notebook = (fill: string, face = '') =>
  flat(176, 244, 10, fill) +
  box(-88, -122, 22, 244, 8, '#0a2e5c', 0.2) +
  repeat(9, (index) => line(`M-96 ${index * 26 - 104}h18`, '#fff', 6)) +
  face

/**
 * One colour serves twice: at 16% behind the emoji and in full for the word.
 */
const flashcard = (emojiName: string, word: string, colour: string) =>
  flat(150, 206, 16, '#fff') +
  box(-65, -93, 130, 130, 10, colour, 0.16) +
  emoji(emojiName, -48, -78, 96) +
  boldText(word, 0, 80, 32, colour)

/**
 * The origin is at the middle of the eraser's end and the tip is at y = -268. A turn therefore
 * swings the pencil about its lower end, which lets a row of them fan out.
 */
const pencil = (colour: string) =>
  shape('M-14-222L0-268l14 46z', '#f7d9a8') +
  shape('M-5-252l5-16 5 16z', '#39404d') +
  box(-14, -223, 28, 196, 2, colour) +
  box(5, -223, 9, 196, 0, '#000', 0.12) +
  box(-9, -216, 4, 182, 2, '#fff', 0.45) +
  box(-14, -24, 28, 24, 7, '#ff9db0') +
  box(-15, -34, 30, 17, 2, '#cfd8e4')

/**
 * The pages are as large as the cover but lie 6 further right and 4 lower. They are drawn first,
 * so only a thin edge shows. The circle's colour carries its own opacity, because dot has no
 * parameter for it.
 */
const storybook = (fill: string, emojiName: string, title: string) =>
  box(-72, -98, 156, 204, 8, '#fffaf0') +
  flat(156, 204, 8, fill) +
  box(-78, -102, 13, 204, 5, '#000', 0.16) +
  dot(6, 26, 54, '#ffffff55') +
  emoji(emojiName, -38, -18, 88) +
  boldText(title, 6, -56, 23, '#fff')

/**
 * The origin is where the tip meets the body. The body goes down to y = 148, and the box in the
 * crayons drawing hides its lower part.
 */
const crayon = (colour: string) =>
  shape('M-13 0l8-34q5-7 10 0l8 34z', colour) +
  box(-16, -2, 32, 150, 4, colour) +
  box(-16, 14, 32, 120, 0, '#fff', 0.35) +
  box(-16, 22, 32, 6, 0, '#000', 0.25)

/**
 * The keys must equal the drawing fields of the gifts; as they are plain strings, the compiler
 * doesn't catch a wrong one. A draw function returns the object without background or shadow,
 * which views adds, and it must give the same result each time since several views call it.
 */
const DRAWINGS: Record<string, { tint: [light: string, dark: string]; draw: () => string }> = {
  stickers: {
    tint: ['#fff6df', '#ffe0a3'],
    // The index becomes a column and a row. Index 4, the crown, is in column 1 and row 1: x = 58 -
    // 80 = -22 and y = 16 + 54 = 70.
    draw: () =>
      place(stickerSheet('#8fcbff', emoji('unicorn', -84, -90, 56) + emoji('balloon', -84, -10, 56)), 158, 204, 1, -13) +
      place(
        stickerSheet(
          '#fff',
          lumiAt(0, 6, 0.5) +
            STICKERS.map((name, index) => emoji(name, (index % 3) * 58 - 80, 16 + Math.floor(index / 3) * 54, 44)).join(''),
        ),
        232,
        206,
        1,
        7,
      ),
  },
  plush: {
    tint: ['#e6f3ff', '#b3d9ff'],
    // The dashed lines are seams, so they come after Lumi. The string of the tag ends at (296,
    // 288), near the hole in the tag; move both together.
    draw: () =>
      lumiAt(200, 338, 1.36) +
      line('M206 92q-22 34-8 70M140 296q60 34 122 0', '#e39414', 2.5, '5 7') +
      line('M252 272q30 0 44 16', '#fff', 3) +
      place(
        flat(46, 62, 8, '#fff') + dot(0, -21, 4, '#b3d9ff') + emoji('red-heart', -13, -11, 26) + boldText('Lumi', 0, 25, 12, '#0066d6'),
        310,
        308,
        1,
        -24,
      ),
  },
  notebook: {
    tint: ['#e8faee', '#b5ebc9'],
    // The red third line is at 2 * 17 - 76 = -42, the same y as the text, so the letters stand on
    // it.
    draw: () =>
      place(notebook('#ff9a5c'), 152, 208, 0.94, -13) +
      place(notebook('#35bf78'), 252, 208, 0.94, 12) +
      place(
        notebook(
          '#2b93f5',
          box(-52, -92, 126, 84, 8, '#fff') +
            repeat(4, (index) => line(`M-44 ${index * 17 - 76}h110`, index === 2 ? '#f4553f' : '#a9c9ee', 1.5)) +
            boldText('Aa Bb', 11, -42, 36, '#0a2e5c') +
            lumiAt(11, 106, 0.48),
        ),
        202,
        218,
      ),
  },
  bottle: {
    tint: ['#ffeeea', '#ffc9bd'],
    // The strap and the straw come first, so the bottle and its lid hide their ends. The darker
    // band at the bottom repeats the bottle's corner radius of 32 to follow its outline.
    draw: () =>
      line('M150 128C84 130 84 236 138 246', '#ffb62e', 12) +
      line('M206 84l10-38 26-8', '#fff', 11) +
      box(136, 132, 128, 208, 32, '#35b8c9') +
      shape('M136 304h128v4a32 32 0 0 1-32 32h-64a32 32 0 0 1-32-32z', '#1d8fa3') +
      box(240, 150, 24, 154, 0, '#000', 0.07) +
      box(148, 164, 10, 124, 5, '#fff', 0.5) +
      box(142, 128, 116, 18, 4, '#dfe7f0') +
      shape('M138 132v-18q0-42 62-42t62 42v18z', '#ffd23f') +
      box(184, 102, 32, 40, 13, '#ff8a3d') +
      dot(200, 120, 7, '#fff') +
      lumiAt(202, 280, 0.5),
  },
  cards: {
    tint: ['#f3efff', '#d5c9ff'],
    draw: () =>
      place(flashcard('cat-face', 'cat', '#d97400'), 118, 208, 0.9, -17) +
      place(flashcard('fish', 'fish', '#0f74e6'), 284, 208, 0.9, 17) +
      place(flashcard('red-apple', 'apple', '#e03a2b'), 200, 230, 1.04),
  },
  backpack: {
    tint: ['#fff6df', '#ffd98f'],
    // The side pockets reach under the body: the left one ends at x = 126 while the body starts at
    // 100. Drawn after the body, they would lie on top of it.
    draw: () =>
      line('M168 88q0-36 32-36t32 36', '#0a4ea3', 12) +
      box(76, 226, 50, 98, 18, '#0a5cc0') +
      box(274, 226, 50, 98, 18, '#0a5cc0') +
      shape('M100 310V166q0-88 100-88t100 88v144q0 30-30 30H130q-30 0-30-30z', '#2b8cf2') +
      line('M118 204v-36q0-72 82-72t82 72v36', '#bfe0ff', 4, '2 7') +
      dot(200, 158, 44, '#fff') +
      lumiAt(200, 194, 0.34) +
      box(126, 220, 148, 102, 22, '#ffd23f') +
      line('M140 246h120', '#d98a0b', 5) +
      box(236, 244, 11, 28, 5, '#f4553f') +
      box(126, 288, 148, 11, 0, '#fff', 0.85),
  },
  pencils: {
    tint: ['#e3f8f5', '#a9e5dd'],
    // With six pencils, index - 2.5 runs from -2.5 to 2.5, so the turns go from -9 to 9 degrees,
    // evenly to both sides. The white band comes later and holds them together.
    draw: () =>
      RAINBOW.map((colour, index) => place(pencil(colour), 125 + index * 30, 336, 1, (index - 2.5) * 3.6)).join('') +
      box(98, 226, 204, 66, 8, '#fff') +
      lumiAt(136, 286, 0.26) +
      boldText('Lumetta HB', 226, 267, 21, '#0066d6'),
  },
  books: {
    tint: ['#e6f3ff', '#bcdcff'],
    draw: () =>
      place(storybook('#6f55d9', 'rocket', 'The Moon'), 120, 196, 0.92, -13) +
      place(storybook('#1596b8', 'spouting-whale', 'Big Whale'), 280, 196, 0.92, 12) +
      place(storybook('#f2762e', 'fox', 'Little Fox'), 198, 236),
  },
  case: {
    tint: ['#ffeef4', '#ffcade'],
    // The pencils and the ruler come before the case, which hides their lower ends. On the ruler,
    // long and short marks take turns.
    draw: () =>
      place(pencil('#ffd23f'), 150, 320, 0.86, -14) +
      place(pencil('#35bf78'), 176, 320, 0.92, -3) +
      place(
        box(-20, -110, 40, 200, 5, '#fff') + repeat(7, (index) => line(`M-18 ${index * 14 - 96}h${index % 2 ? 9 : 16}`, '#5f7fa8', 2.5)),
        250,
        204,
        1,
        16,
      ) +
      box(52, 190, 296, 150, 44, '#2c3f9e') +
      box(72, 186, 256, 20, 10, '#ffd23f') +
      line('M84 196h232', '#b97a06', 6, '1 9') +
      line('M322 200l26 26', '#ffb62e', 6) +
      dot(352, 234, 12, '#ff8a3d') +
      emoji('ringed-planet', 88, 230, 80) +
      emoji('rocket', 232, 232, 74) +
      sparkle(196, 250, 13) +
      sparkle(208, 304, 8) +
      sparkle(316, 300, 8),
  },
  clock: {
    tint: ['#f0f9e2', '#cdeba0'],
    // The legs, handle and bells are drawn first, so the face covers their inner ends.
    draw: () =>
      line('M142 304l-22 30M258 304l22 30M138 92q62-66 124 0', '#8d9bb0', 11) +
      [-1, 1].map((side) => place(shape('M-48 14a48 46 0 0 1 96 0z', '#ffc233'), 200 + side * 78, 108, 1, side * 35)).join('') +
      dot(200, 216, 112, '#f4553f') +
      dot(200, 216, 92, '#fffaf0') +
      repeat(12, (index) => {
        // Hours are 30 degrees apart, counted clockwise from the top; index 0 stands for 1
        // o'clock.
        const angle = ((index + 1) * Math.PI) / 6
        // Sine gives x and minus cosine gives y, because y grows downwards. The 3 lands at (273,
        // 223) and the 12 at (200, 150). The 223 is 7 below the clock's middle, since the y of a
        // text is its baseline and not its centre.
        return boldText(`${index + 1}`, 200 + 73 * Math.sin(angle), 223 - 73 * Math.cos(angle), 19, '#39404d')
      }) +
      line('M200 216l-20 36', '#0f74e6', 9) +
      line('M200 216v-56', '#39404d', 6) +
      dot(200, 216, 8, '#ffb62e'),
  },
  crayons: {
    tint: ['#fff1e3', '#ffd3a8'],
    // Two rows of six match the 12 on the box. The back row starts 46 higher, so its tips show
    // above the front row, and the box comes after both to hide the lower ends.
    draw: () =>
      ['#ff86b0', '#8a5a36', '#9bd94a', '#35c9d6', '#2c3f9e', '#39404d']
        .map((colour, index) => place(crayon(colour), 115 + index * 35, 100))
        .join('') +
      RAINBOW.map((colour, index) => place(crayon(colour), 112 + index * 35, 146)).join('') +
      shape('M86 186q114 56 228 0v142q0 12-12 12H98q-12 0-12-12z', '#fff') +
      emoji('rainbow', 102, 238, 80) +
      boldText('12', 248, 284, 52, '#f4553f') +
      boldText('COLOURS', 248, 312, 18, '#0066d6'),
  },
  lamp: {
    tint: ['#e7ebff', '#b9c4f5'],
    draw: () =>
      shape('M176 140l104-24 76 224H150z', '#fff3b0', 0.7) +
      line('M112 322L78 190l112-106', '#fff', 15) +
      dot(78, 190, 15, '#ffb62e') +
      box(58, 314, 118, 26, 13, '#fff') +
      dot(146, 327, 6, '#2b93f5') +
      place(
        dot(0, 30, 22, '#ffe27a') + shape('M-66 32a66 70 0 0 1 132 0z', '#2b93f5') + box(-70, 26, 140, 11, 5, '#fff'),
        222,
        98,
        1,
        -13,
      ) +
      emoji('open-book', 208, 252, 96),
  },
  headphones: {
    tint: ['#e3f8f5', '#a9e5dd'],
    // The side is -1 for left and 1 for right. The sign is turned round for the yellow cushion, so
    // it is on the inner side of both cups: 8 to 48 on the left one, -48 to -8 on the right one.
    draw: () =>
      line('M100 226v-44a100 104 0 0 1 200 0v44', '#1fae9e', 22) +
      line('M134 106a98 100 0 0 1 132 0', '#ffc233', 32) +
      line('M92 280q4 50 84 46', '#39404d', 7) +
      box(168, 313, 42, 26, 13, '#39404d') +
      [-1, 1]
        .map((side) =>
          place(
            box(-30, -50, 60, 100, 28, '#1fae9e') + box(-side * 28 - 20, -62, 40, 124, 20, '#ffc233') + sparkle(side * 11, 0, 14, 1),
            200 + side * 106,
            240,
          ),
        )
        .join(''),
  },
}

/**
 * Lies at the ground line of the drawings. It is joined to a drawing before scaling, so the two
 * stay together.
 */
const SHADOW = '<ellipse cx="200" cy="342" rx="132" ry="13" fill="#0a2e5c" opacity=".13"/>'

/**
 * A drawing without an entry makes the destructuring throw. As giftPictures calls this for each
 * gift with a drawing, that happens when the module loads.
 */
function views({ drawing = '', facts }: Gift) {
  const { tint, draw } = DRAWINGS[drawing]!
  const withBackground = (width: number, height: number, body: string) =>
    svg(width, height, `${gradient('wall', [0, tint[0]], [1, tint[1]])}<path fill="url(#wall)" d="M0 0h${width}v${height}H0z"/>${body}`)
  const table = box(0, 306, 400, 94, 0, '#fff', 0.4)
  // The rows are 84 apart, starting at 440, and the picture is 720 high. That is enough for three
  // facts: the third ends at 674, but a fourth would end at 758.
  const fact = (text: string, index: number) =>
    box(50, 440 + index * 84, 500, 66, 33, '#fff') +
    dot(86, 473 + index * 84, 19, '#0f74e6') +
    line(`M77 ${473 + index * 84}l7 7 12-13`, '#fff', 4.5) +
    label(text, 122, 483 + index * 84, 27, '#23272f', { weight: 600 })
  // These names become the ends of the file names, so they must agree with COVERS and with the
  // 'facts' in giftPicturesOf.
  return {
    front: () => withBackground(400, 400, `<circle cx="200" cy="190" r="156" fill="#fff" opacity=".4"/>${table}${SHADOW}${draw()}`),
    // Enlarging by 1.5 and moving by (-110, -90) brings the middle of the drawing from 200 to
    // (190, 210), before the slight turn. The parts outside the square are cut off.
    close: () => withBackground(400, 400, place(draw(), -110, -90, 1.5, -4)),
    wrapped: () =>
      withBackground(
        400,
        400,
        table +
          place(SHADOW + draw(), -4, 66, 0.78) +
          emoji('wrapped-gift', 258, 222, 124) +
          emoji('confetti-ball', 290, 50, 64) +
          sparkle(56, 70, 16, 1) +
          sparkle(262, 150, 11, 1),
      ),
    // At 1.1 the drawing is 440 wide, so a left edge at 80 centres it in 600. Its ground line
    // comes to 340 * 1.1 + 6 = 380, above the first fact.
    facts: () =>
      withBackground(
        600,
        720,
        `<circle cx="300" cy="224" r="186" fill="#fff" opacity=".45"/>${place(SHADOW + draw(), 80, 6, 1.1)}${facts.map(fact).join('')}`,
      ),
  }
}

const COVERS = ['front', 'close', 'wrapped'] as const
const pathOf = ({ drawing }: Gift, view: string) => `gifts/${drawing}-${view}.png`

/** Returns the paths of a gift's pictures on the file hosts. */
export const giftPicturesOf = (gift: Gift) =>
  gift.drawing ? { covers: COVERS.map((view) => pathOf(gift, view)), details: [pathOf(gift, 'facts')] } : { covers: [], details: [] }

/**
 * Gifts that share a drawing also share their paths, and the last one wins, including its facts.
 */
export const giftPictures: Pictures = Object.fromEntries(
  gifts.filter(({ drawing }) => drawing).flatMap((gift) => Object.entries(views(gift)).map(([view, draw]) => [pathOf(gift, view), draw])),
)
