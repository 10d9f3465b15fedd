import { emoji, svg, type Pictures } from '../draw'

const IMAGES = 'data/front-end-assets/pomelind/images'

const key = (body: string) =>
  svg(48, 48, `<g fill="none" stroke="#23272f" stroke-width="3" stroke-linecap="round" stroke-linejoin="round">${body}</g>`)

const SHIFT = 'M24 8 9 24h8v14h14V24h8z'

/** The code of "https://lumetta.example/join": 29 rows of dark and light, each a number. */
const CODE =
  '8t8qrj 4iibep 6gf0pp 6gmfkt 6ggsil 4j61c1 8tz2pr a8zk 588a74 4b6vrd 5sd2ny 5ua9wm efvm3 3245j4 5sk7a7 15e5y2 8aq2yq 2ddmnd 4kad83 5q43n 5nq7lg ng2f 8tonde 4j02se 6gokj6 6h8b19 6gup0d 4iqcf6 8u3j3e'

function code() {
  const rows = CODE.split(' ').map((row) => parseInt(row, 36).toString(2).padStart(29, '0'))
  const dark = rows.flatMap((row, y) => [...row].map((dot, x) => (dot === '1' ? `M${x} ${y}h1v1h-1z` : '')))
  return svg(
    330,
    330,
    `<rect width="330" height="330" fill="#fff"/><path transform="translate(20 20) scale(10)" shape-rendering="crispEdges" fill="#10203c" d="${dark.join('')}"/>
    <rect x="137" y="137" width="56" height="56" rx="14" fill="#fff"/><rect x="143" y="143" width="44" height="44" rx="11" fill="#017AF6"/>${emoji('open-book', 150, 150, 30)}`,
  )
}

/** Pictures of the controls that every room uses: keyboard, error report, posters. */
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

  // The head of the error report, and its closing cross.
  [`${IMAGES}/home/bcc24ba3abf448bcafbdf4c8f62c7ed4.png`]: () =>
    svg(
      620,
      260,
      `<defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="#cfe6ff"/><stop offset="1" stop-color="#fff"/></linearGradient></defs>
      <rect width="620" height="260" fill="url(#sky)"/><g fill="#fff" opacity=".55"><circle cx="52" cy="40" r="70"/><circle cx="560" cy="150" r="46"/><circle cx="330" cy="-20" r="60"/></g>
      ${emoji('memo', 44, 30, 68)}`,
    ),
  [`${IMAGES}/home/84b00b8cc1244b8d858338817bcf807e.png`]: () =>
    svg(
      48,
      48,
      '<circle cx="24" cy="24" r="22" fill="#0b2a5a" opacity=".12"/><path d="m17 17 14 14m0-14L17 31" stroke="#51627f" stroke-width="3.6" stroke-linecap="round"/>',
    ),

  // The code on every poster, by which friends find the app.
  [`${IMAGES}/home/d818577f53364eae89ddc9f60fab250d.jpg`]: code,
}
