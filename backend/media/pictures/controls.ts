import { emoji, svg, type Pictures } from '../draw'

const IMAGES = 'data/front-end-assets/pomelind/images'

const key = (body: string) =>
  svg(48, 48, `<g fill="none" stroke="#23272f" stroke-width="3" stroke-linecap="round" stroke-linejoin="round">${body}</g>`)

const SHIFT = 'M24 8 9 24h8v14h14V24h8z'

/** Pictures of the keyboard and of the form for reporting an error, which many features use. */
export const controls: Pictures = {
  [`${IMAGES}/sentence/uppercase-and-lowercase.png`]: () => key(`<path d="${SHIFT}"/>`),
  [`${IMAGES}/sentence/uppercase-and-lowercase-active.png`]: () => key(`<path d="${SHIFT}" fill="#017AF6" stroke="#017AF6"/>`),
  [`${IMAGES}/sentence/delete.png`]: () =>
    key('<path d="M17 11h21a4 4 0 0 1 4 4v18a4 4 0 0 1-4 4H17L6 24z"/><path d="m22 19 10 10m0-10L22 29"/>'),
  [`${IMAGES}/sentence/enter.png`]: () =>
    svg(
      48,
      48,
      '<path d="M38 12v10a5 5 0 0 1-5 5H11m8-9-9 9 9 9" fill="none" stroke="#fff" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"/>',
    ),

  // The top of the form for reporting an error.
  [`${IMAGES}/home/bcc24ba3abf448bcafbdf4c8f62c7ed4.png`]: () =>
    svg(
      620,
      260,
      `<defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="#cfe6ff"/><stop offset="1" stop-color="#fff"/></linearGradient></defs>
      <rect width="620" height="260" fill="url(#sky)"/><g fill="#fff" opacity=".55"><circle cx="52" cy="40" r="70"/><circle cx="560" cy="150" r="46"/><circle cx="330" cy="-20" r="60"/></g>
      ${emoji('memo', 44, 30, 68)}`,
    ),
  // The close button of the form for reporting an error.
  [`${IMAGES}/home/84b00b8cc1244b8d858338817bcf807e.png`]: () =>
    svg(
      48,
      48,
      '<circle cx="24" cy="24" r="22" fill="#0b2a5a" opacity=".12"/><path d="m17 17 14 14m0-14L17 31" stroke="#51627f" stroke-width="3.6" stroke-linecap="round"/>',
    ),
}
