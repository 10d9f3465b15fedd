/*
 * Draws the stroked icons for the login fields, a few settings icons and a sample identity card.
 * settingsPictures maps each path to a function, so a picture is drawn only when that function is
 * called. Both sides of the card hand their markup to one helper that supplies the shared
 * background.
 */
import { emoji, svg, type Pictures } from '../draw'
import { emojiTile, gradient, label } from './scenery'

const IMAGES = 'data/front-end-assets/pomelind/images'

/** The icon in front of an input field. */
const fieldIcon = (path: string) => () =>
  svg(48, 48, `<path d="${path}" fill="none" stroke="#0066d6" stroke-width="3.5" stroke-linecap="round" stroke-linejoin="round"/>`)

/* Front and back of the demo parent's identity card. */

export const SPECIMEN_FRONT = 'specimen/front.png'
export const SPECIMEN_BACK = 'specimen/back.png'

/**
 * The body comes last in the markup, so it is painted over the gradient and the waves. Its
 * coordinates must fit the 428 x 270 frame.
 */
const card = (body: string) =>
  svg(
    428,
    270,
    `<defs>${gradient('paper', [0, '#eaf4ff'], [1, '#cfe4fb'])}</defs><path fill="url(#paper)" d="M0 0h428v270H0z"/>
    <path d="M0 200c110-60 220 50 428-30M0 224c110-60 220 50 428-30" fill="none" stroke="#fff" stroke-width="6" opacity=".6"/>${body}`,
  )

/** A bar in place of a line of text. */
const line = (x: number, y: number, width: number) => `<rect x="${x}" y="${y}" width="${width}" height="14" rx="7" fill="#9dbfe6"/>`

export const settingsPictures: Pictures = {
  [`${IMAGES}/login/user.png`]: fieldIcon('M24 6a9 9 0 1 0 .1 0M8 42c0-8 7-12 16-12s16 4 16 12'),
  [`${IMAGES}/login/code.png`]: fieldIcon('M24 5l16 6v12c0 10-7 17-16 20C15 40 8 33 8 23V11zm-7 19 5 5 9-10'),
  [`${IMAGES}/login/lock.png`]: fieldIcon(
    'M12 21h24a3 3 0 0 1 3 3v15a3 3 0 0 1-3 3H12a3 3 0 0 1-3-3V24a3 3 0 0 1 3-3zm4 0v-6a8 8 0 0 1 16 0v6m-8 8v5',
  ),
  [`${IMAGES}/settings/camera.png`]: fieldIcon(
    'M8 14h7l4-6h10l4 6h7a4 4 0 0 1 4 4v18a4 4 0 0 1-4 4H8a4 4 0 0 1-4-4V18a4 4 0 0 1 4-4zm16 5a7 7 0 1 0 .1 0',
  ),
  [`${IMAGES}/settings/text-message.png`]: () => emojiTile('envelope-with-arrow', 'blue'),
  [`${IMAGES}/settings/lock.png`]: () => emojiTile('locked-with-key', 'blue'),
  // The portrait, 112 units wide from (276, 60), ends at (388, 172), inside the white panel that
  // ends at (392, 182). The lowest bar may run to x = 336 because it starts at y = 216, below that
  // panel.
  [SPECIMEN_FRONT]: () =>
    card(`${label('林晓', 36, 72, 32, '#0a2e5c', { weight: 700 })}${line(36, 102, 130)}${line(36, 138, 190)}${line(36, 216, 300)}
    <rect x="272" y="36" width="120" height="146" rx="14" fill="#fff"/>${emoji('woman', 276, 60, 112)}`),
  [SPECIMEN_BACK]: () =>
    card(
      `${emoji('star', 36, 36, 88)}${label('演示证件', 156, 96, 44, '#0a2e5c', { weight: 700 })}${line(110, 176, 210)}${line(110, 212, 160)}`,
    ),
}
