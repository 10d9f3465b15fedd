import { bookById, categories, type Book, type Category, type Word } from '../../content'
import { emoji, hasDrawing, svg } from '../draw'

/*
 * Pictures of what there is to learn: words, their categories, textbooks; and of people without a photo.
 * Their paths hold on the word-picture host, the static-file host and the asset store alike.
 */
export const pictureOf = ({ icon }: Pick<Word, 'icon'>) => `words/${icon}.png`
export const categoryPictureOf = ({ id }: Category) => `categories/${id}.png`
export const coverOf = ({ id }: Book) => `covers/${id}.png`
/** A face for somebody made up: an animal's, which fits every name. */
export const avatarOf = (id: number) => `avatars/${(id % FACES.length) + 1}.png`

/** Light grounds with a deeper tone of each. */
const TONES = [
  ['#E3F1FF', '#BBDDFF', '#017AF6'],
  ['#FFF1DC', '#FFDFB0', '#F08A1D'],
  ['#E4F8EA', '#BFEBCD', '#1FA463'],
  ['#FFE9EC', '#FFCDD5', '#E5566D'],
  ['#EFEAFF', '#D8CDFF', '#7A5AE0'],
  ['#E0F7F8', '#B5E9EC', '#1496A3'],
] as const

const FACES = ['dog-face', 'frog', 'owl', 'bear', 'panda', 'koala', 'fox', 'lion', 'rabbit-face', 'tiger-face', 'cat-face', 'penguin']

const toneOf = (seed: number) => TONES[seed % TONES.length]!
const seedOf = (text: string) => [...text].reduce((sum, letter) => sum + letter.charCodeAt(0), 0)

const ground = (id: string, [light, deep]: readonly [string, string, string]) =>
  `<defs><radialGradient id="${id}" cx=".5" cy=".38" r=".75"><stop offset="0" stop-color="#fff"/><stop offset=".45" stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></radialGradient></defs>`

const shadow = (x: number, y: number, radius: number) =>
  `<ellipse cx="${x}" cy="${y}" rx="${radius}" ry="${radius / 7}" fill="#12345A" opacity=".12"/>`

function wordPicture(icon: string) {
  const tone = toneOf(seedOf(icon))
  return svg(
    320,
    320,
    `${ground('g', tone)}<rect width="320" height="320" rx="48" fill="url(#g)"/>${shadow(160, 270, 78)}${emoji(icon, 60, 56, 200)}`,
  )
}

/** Three of its words on a ground that may be cropped to any frame. */
function categoryPicture({ id, icon, words }: Category) {
  const [left, right] = words.filter((word) => word.icon !== icon)
  return svg(
    400,
    300,
    `${ground('g', toneOf(id))}<rect width="400" height="300" fill="url(#g)"/>
    ${shadow(90, 240, 46)}${emoji(left!.icon, 34, 122, 112)}${shadow(310, 240, 46)}${emoji(right!.icon, 254, 122, 112)}
    ${shadow(200, 248, 74)}${emoji(icon, 114, 64, 172)}`,
  )
}

const letters = (text: string, x: number, y: number, size: number, colour: string, more = '') =>
  `<text x="${x}" y="${y}" font-family="PingFang SC,Noto Sans SC,Microsoft YaHei,sans-serif" font-size="${size}" fill="${colour}" text-anchor="middle" ${more}>${text}</text>`

/** A book that stands a little open, with words of its first units on the cover. */
function cover(book: Book) {
  const [light, deep, strong] = toneOf(book.id)
  const [main, left, right] = book.units.map((unit) => unit.groups[0]!.words[book.id % 4]!.icon)
  return svg(
    300,
    400,
    `<defs><linearGradient id="c" x2=".6" y2="1"><stop stop-color="${strong}" stop-opacity=".82"/><stop offset="1" stop-color="${strong}"/></linearGradient></defs>
    <rect x="14" y="10" width="278" height="382" rx="18" fill="${deep}"/><rect x="18" y="14" width="268" height="374" rx="14" fill="#fff"/>
    <rect x="8" y="6" width="274" height="380" rx="18" fill="url(#c)"/><rect x="8" y="6" width="26" height="380" rx="13" fill="#0B2B4F" opacity=".14"/>
    ${letters('English', 158, 72, 42, '#fff', 'font-weight="700" letter-spacing="1"')}
    <rect x="92" y="90" width="132" height="34" rx="17" fill="#fff" opacity=".92"/>${letters(book.editionName, 158, 114, 20, strong, 'font-weight="600"')}
    <circle cx="158" cy="228" r="88" fill="${light}"/><circle cx="158" cy="228" r="88" fill="none" stroke="#fff" stroke-width="6"/>
    ${emoji(left ?? main!, 84, 222, 56)}${emoji(right ?? main!, 176, 222, 56)}${emoji(main!, 112, 164, 92)}
    ${letters(book.gradeName, 158, 358, book.gradeName.length > 6 ? 24 : 28, '#fff', 'font-weight="600"')}`,
  )
}

function avatar(number: number) {
  const face = FACES[(number - 1) % FACES.length]!
  return svg(160, 160, `${ground('g', toneOf(number))}<rect width="160" height="160" fill="url(#g)"/>${emoji(face, 25, 28, 110)}`)
}

/** The picture under such a path; undefined for any other. */
export function contentPicture(path: string): string | undefined {
  const [, room, name = ''] = /^(words|categories|covers|avatars)\/([\w-]+)\.png$/.exec(path) ?? []
  if (room === 'words') return hasDrawing(name) ? wordPicture(name) : undefined
  if (room === 'avatars') return avatar(Math.max(Number.parseInt(name) || 1, 1))
  const category = room === 'categories' && categories.find(({ id }) => id === Number(name))
  if (category) return categoryPicture(category)
  const book = room === 'covers' && bookById(Number(name))
  return book ? cover(book) : undefined
}
