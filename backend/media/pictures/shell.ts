import { svg, type Pictures } from '../draw'

const arrow = (colour: string) =>
  svg(
    40,
    40,
    `<path d="M26 6 12 20l14 14" fill="none" stroke="${colour}" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"/>`,
  )

/** Pictures of the shell and of controls that every room uses. */
export const shell: Pictures = {
  'data/pomelind/wx_bg/left-crow.png': () => arrow('#2B2627'),
  'data/pomelind/wx_bg/left-crow-1.png': () => arrow('#ffffff'),
}
