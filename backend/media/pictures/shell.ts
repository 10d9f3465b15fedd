/*
 * Draws the pictures that are shared across features: two back arrows, a default avatar, an empty
 * box and a book cover. The exported map pairs each path with a function that takes no arguments,
 * so drawing waits until an entry is called. The avatar, box and cover are such functions already
 * and are listed by name, while the arrows need a colour and are wrapped. Shapes are painted in
 * the order of their markup, which is why each background comes first. Gradients are referred to
 * by id, so two in the same picture need different ids, as in the empty box.
 */
import { emoji, svg, type Pictures } from '../draw'

/**
 * The arrows do not use this prefix: they belong to another folder, so their keys are written out
 * in full.
 */
const IMAGES = 'data/front-end-assets/pomelind/images'

/**
 * Unlike the other helpers here, this one draws at once and returns the picture, so the map must
 * wrap each call in a function. The line runs from x = 26 to x = 12 and back, which makes it point
 * left.
 */
const arrow = (colour: string) =>
  svg(
    40,
    40,
    `<path d="M26 6 12 20l14 14" fill="none" stroke="${colour}" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"/>`,
  )

/** The avatar of a parent who has not chosen a photo. */
const defaultAvatar = () =>
  svg(
    160,
    160,
    `<defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="#D9ECFF"/><stop offset="1" stop-color="#9CCBFF"/></linearGradient></defs>
    <rect width="160" height="160" fill="url(#g)"/><circle cx="80" cy="66" r="30" fill="#fff"/><path d="M22 160a58 52 0 0 1 116 0z" fill="#fff"/>
    <circle cx="70" cy="66" r="4" fill="#5AA6F5"/><circle cx="90" cy="66" r="4" fill="#5AA6F5"/><path d="M71 76q9 8 18 0" fill="none" stroke="#5AA6F5" stroke-width="4" stroke-linecap="round"/>`,
  )

/** An open, empty box: shown in place of an empty list. */
const emptyBox = () =>
  svg(
    400,
    320,
    `<defs><linearGradient id="b" x2="0" y2="1"><stop stop-color="#D6E9FF"/><stop offset="1" stop-color="#A9D0FB"/></linearGradient>
    <linearGradient id="i" x2="0" y2="1"><stop stop-color="#6FB2F6"/><stop offset="1" stop-color="#8FC4FB"/></linearGradient></defs>
    <ellipse cx="200" cy="286" rx="140" ry="14" fill="#E3ECF7"/><circle cx="200" cy="150" r="112" fill="#F0F6FD"/>
    <path d="M112 172 200 142l88 30-88 32z" fill="url(#i)"/><path d="M112 172v76l88 34v-78z" fill="url(#b)"/><path d="M288 172v76l-88 34v-78z" fill="#BFDCFC"/>
    <path d="M112 172 84 202l86 30 30-28zM288 172l28 30-86 30-30-28z" fill="#E6F2FF"/>
    <path d="M200 128c-26-14-6-38 8-26 12 12-10 26-24 4-10-18 4-40 24-42" fill="none" stroke="#9CC9F8" stroke-width="4" stroke-linecap="round" stroke-dasharray="2 10"/>
    ${emoji('butterfly', 206, 34, 46)}<g fill="#BFDCFC"><circle cx="106" cy="96" r="6"/><circle cx="302" cy="112" r="5"/><circle cx="286" cy="70" r="3.5"/></g>`,
  )

/** The cover of a book or a word that has no picture of its own. */
const book = () =>
  svg(
    300,
    400,
    `<defs><linearGradient id="c" x2=".6" y2="1"><stop stop-color="#5DB1FF"/><stop offset="1" stop-color="#017AF6"/></linearGradient></defs>
    <rect x="14" y="10" width="278" height="382" rx="18" fill="#BBDDFF"/><rect x="18" y="14" width="268" height="374" rx="14" fill="#fff"/>
    <rect x="8" y="6" width="274" height="380" rx="18" fill="url(#c)"/><rect x="8" y="6" width="26" height="380" rx="13" fill="#0B2B4F" opacity=".14"/>
    <text x="158" y="84" font-family="sans-serif" font-weight="700" font-size="42" letter-spacing="1" fill="#fff" text-anchor="middle">English</text>
    <circle cx="158" cy="218" r="86" fill="#fff" opacity=".94"/>${emoji('open-book', 103, 163, 110)}
    <rect x="98" y="334" width="120" height="10" rx="5" fill="#fff" opacity=".7"/><rect x="122" y="354" width="72" height="8" rx="4" fill="#fff" opacity=".5"/>`,
  )

/** Pictures that many features use. */
export const shell: Pictures = {
  'data/pomelind/wx_bg/left-crow.png': () => arrow('#2B2627'),
  'data/pomelind/wx_bg/left-crow-1.png': () => arrow('#ffffff'),
  [`${IMAGES}/default-avatar.png`]: defaultAvatar,
  [`${IMAGES}/list-no-data.png`]: emptyBox,
  [`${IMAGES}/tanchuan/book.png`]: book,
}
