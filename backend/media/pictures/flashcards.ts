/*
 * Draws two round blue icons of 72 x 72, a speaker and a gear, and maps their file paths to the
 * draw functions.
 */
import { svg, type Pictures } from '../draw'

const IMAGES = 'data/front-end-assets/pomelind/images'

/**
 * The id is fixed, so use this once per picture; both icons refer to it as url(#g).
 */
const gradient = (from: string, to: string) =>
  `<defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>`

const speaker = () =>
  svg(
    72,
    72,
    `${gradient('#4fb0ff', '#017af6')}<circle cx="36" cy="36" r="34" fill="url(#g)"/>
    <path d="M13 25a26 26 0 0 1 14-12" fill="none" stroke="#fff" stroke-opacity=".5" stroke-width="3.5" stroke-linecap="round"/>
    <g fill="none" stroke="#fff" stroke-width="3.6" stroke-linecap="round" stroke-linejoin="round"><path d="M20 31h6l8-7v24l-8-7h-6z" fill="#fff"/><path d="M42 30.5a8 8 0 0 1 0 11M47.5 25a15 15 0 0 1 0 22"/></g>`,
  )

/**
 * Eight copies of one tooth are turned about the middle (36, 36) in steps of 45 degrees, from 0 to
 * 315.
 */
const gear = () =>
  svg(
    72,
    72,
    `${gradient('#6fbcff', '#017af6')}<g fill="url(#g)" stroke="url(#g)" stroke-linejoin="round">${Array.from(
      { length: 8 },
      (_, tooth) => `<path d="M31 14l2.5-8h5l2.5 8z" stroke-width="4" transform="rotate(${tooth * 45} 36 36)"/>`,
    ).join('')}<circle cx="36" cy="36" r="23"/></g><circle cx="36" cy="36" r="10" fill="#fff"/>`,
  )

/** Icons on the flashcards. */
export const flashcards: Pictures = {
  [`${IMAGES}/home/play_audio.png`]: speaker,
  [`${IMAGES}/me/setting_icon.png`]: gear,
}
