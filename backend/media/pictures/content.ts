/*
 * Turns the paths of words, categories, textbooks and avatars into SVG pictures. Two halves must
 * agree: small functions build a path from an item, and `contentPicture` takes such a path apart
 * again and chooses the drawing. Colours follow from an id or from an icon's name, so a path gives
 * the same picture each time as long as the content stays the same.
 */
import { bookById, categories, type Book, type Category, type Word } from '../../content'
import { emoji, hasEmoji, svg } from '../draw'

/* Pictures of words, categories and textbooks, and avatars. First their paths, which are valid on all file hosts. */

export const pictureOf = ({ icon }: Pick<Word, 'icon'>) => `words/${icon}.png`
export const categoryPictureOf = ({ id }: Category) => `categories/${id}.png`
export const coverOf = ({ id }: Book) => `covers/${id}.png`
/** The avatar of an invented person: an animal, as it fits every name. */
export const avatarOf = (id: number) => `avatars/${(id % ANIMALS.length) + 1}.png`

/** Background colours: light, medium and dark. */
const TONES = [
  ['#E3F1FF', '#BBDDFF', '#017AF6'],
  ['#FFF1DC', '#FFDFB0', '#F08A1D'],
  ['#E4F8EA', '#BFEBCD', '#1FA463'],
  ['#FFE9EC', '#FFCDD5', '#E5566D'],
  ['#EFEAFF', '#D8CDFF', '#7A5AE0'],
  ['#E0F7F8', '#B5E9EC', '#1496A3'],
] as const

/**
 * The length of this list decides which number `avatarOf` returns, so adding an animal changes the
 * avatars of existing people. With 12 animals, id 14 gives 14 % 12 + 1 = 3, and `avatar(3)` draws
 * the owl at index 2.
 */
const ANIMALS = ['dog-face', 'frog', 'owl', 'bear', 'panda', 'koala', 'fox', 'lion', 'rabbit-face', 'tiger-face', 'cat-face', 'penguin']

const toneOf = (seed: number) => TONES[seed % TONES.length]!
/**
 * Adds up the character codes, so an icon keeps its colours without a table. For 'fox' that is 102
 * + 111 + 120 = 333, and 333 % 6 = 3 selects the red tone.
 */
const seedOf = (text: string) => [...text].reduce((sum, letter) => sum + letter.charCodeAt(0), 0)

const background = (id: string, [light, medium]: readonly [string, string, string]) =>
  `<defs><radialGradient id="${id}" cx=".5" cy=".38" r=".75"><stop offset="0" stop-color="#fff"/><stop offset=".45" stop-color="${light}"/><stop offset="1" stop-color="${medium}"/></radialGradient></defs>`

const shadow = (x: number, y: number, radius: number) =>
  `<ellipse cx="${x}" cy="${y}" rx="${radius}" ry="${radius / 7}" fill="#12345A" opacity=".12"/>`

function wordPicture(icon: string) {
  const tone = toneOf(seedOf(icon))
  return svg(
    320,
    320,
    `${background('g', tone)}<rect width="320" height="320" rx="48" fill="url(#g)"/>${shadow(160, 270, 78)}${emoji(icon, 60, 56, 200)}`,
  )
}

/** Three words of the category. The edges stay empty, as pages crop the picture in different ways. */
function categoryPicture({ id, icon, words }: Category) {
  // The category's own icon stands in the middle, so it is left out here to avoid showing it
  // twice. At least two other words must remain, one for each side.
  const [left, right] = words.filter((word) => word.icon !== icon)
  return svg(
    400,
    300,
    `${background('g', toneOf(id))}<rect width="400" height="300" fill="url(#g)"/>
    ${shadow(90, 240, 46)}${emoji(left!.icon, 34, 122, 112)}${shadow(310, 240, 46)}${emoji(right!.icon, 254, 122, 112)}
    ${shadow(200, 248, 74)}${emoji(icon, 114, 64, 172)}`,
  )
}

const letters = (text: string, x: number, y: number, size: number, colour: string, more = '') =>
  `<text x="${x}" y="${y}" font-family="PingFang SC,Noto Sans SC,Microsoft YaHei,sans-serif" font-size="${size}" fill="${colour}" text-anchor="middle" ${more}>${text}</text>`

/** A textbook, with words from its first units on the cover. */
function cover(book: Book) {
  const [light, medium, dark] = toneOf(book.id)
  // Takes one word from the first group of each unit and uses the first three. Book 6 has 6 % 4 =
  // 2 and so shows the third word of each group. With one or two units, the first word also fills
  // the empty places.
  const [main, left, right] = book.units.map((unit) => unit.groups[0]!.words[book.id % 4]!.icon)
  return svg(
    300,
    400,
    `<defs><linearGradient id="c" x2=".6" y2="1"><stop stop-color="${dark}" stop-opacity=".82"/><stop offset="1" stop-color="${dark}"/></linearGradient></defs>
    <rect x="14" y="10" width="278" height="382" rx="18" fill="${medium}"/><rect x="18" y="14" width="268" height="374" rx="14" fill="#fff"/>
    <rect x="8" y="6" width="274" height="380" rx="18" fill="url(#c)"/><rect x="8" y="6" width="26" height="380" rx="13" fill="#0B2B4F" opacity=".14"/>
    ${letters('English', 158, 72, 42, '#fff', 'font-weight="700" letter-spacing="1"')}
    <rect x="92" y="90" width="132" height="34" rx="17" fill="#fff" opacity=".92"/>${letters(book.editionName, 158, 114, 20, dark, 'font-weight="600"')}
    <circle cx="158" cy="228" r="88" fill="${light}"/><circle cx="158" cy="228" r="88" fill="none" stroke="#fff" stroke-width="6"/>
    ${emoji(left ?? main!, 84, 222, 56)}${emoji(right ?? main!, 176, 222, 56)}${emoji(main!, 112, 164, 92)}
    ${letters(book.gradeName, 158, 358, book.gradeName.length > 6 ? 24 : 28, '#fff', 'font-weight="600"')}`,
  )
}

function avatar(number: number) {
  const animal = ANIMALS[(number - 1) % ANIMALS.length]!
  return svg(160, 160, `${background('g', toneOf(number))}<rect width="160" height="160" fill="url(#g)"/>${emoji(animal, 25, 28, 110)}`)
}

/** Returns the picture under `path`, or undefined if there is none. */
export function contentPicture(path: string): string | undefined {
  // If the pattern does not match, the empty array leaves `folder` undefined, and the checks below
  // fall through to undefined.
  const [, folder, name = ''] = /^(words|categories|covers|avatars)\/([\w-]+)\.png$/.exec(path) ?? []
  if (folder === 'words') return hasEmoji(name) ? wordPicture(name) : undefined
  // Names without a leading number, 0 and negative numbers become 1. Large numbers wrap in
  // `avatar`, where 15 gives index 14 % 12 = 2.
  if (folder === 'avatars') return avatar(Math.max(Number.parseInt(name) || 1, 1))
  const category = folder === 'categories' && categories.find(({ id }) => id === Number(name))
  if (category) return categoryPicture(category)
  const book = folder === 'covers' && bookById(Number(name))
  return book ? cover(book) : undefined
}
