/*
 * Draws an icon tile for each task code and a picture of Lumi with coins. The tiles come from the
 * ICONS table, so a new row there is enough to add one.
 */
import { emoji, svg, type Pictures } from '../draw'
import { emojiTile, lumiAt, sparkle } from './scenery'

const TASK = 'data/front-end-assets/pomelind/images/task'

/** Emoji and colour of each task's icon, by the task's code. */
const ICONS = {
  LOGIN: ['tear-off-calendar', 'red'],
  WORD_STUDY: ['input-latin-letters', 'blue'],
  SENTENCE_STUDY: ['speech-balloon', 'teal'],
  REVIEW_ONCE: ['brain', 'purple'],
  SHARE_DAILY_CHECKIN: ['megaphone', 'orange'],
  STUDY_TEN_MINUTES: ['alarm-clock', 'red'],
  AI_READING_STUDY: ['books', 'green'],
  STUDY_REPORT: ['bar-chart', 'blue'],
  ADD_TUTOR: ['graduation-cap', 'purple'],
  UPDATE_NICKNAME: ['identification-card', 'teal'],
  UPDATE_IMAGE: ['framed-picture', 'orange'],
  NEW_PARENT: ['wrapped-gift', 'red'],
  OTHER: ['glowing-star', 'orange'],
} as const

const lumiWithCoins = () =>
  svg(
    260,
    230,
    `<ellipse cx="132" cy="216" rx="104" ry="11" fill="#5b9bdc" opacity=".22"/>${lumiAt(128, 214, 0.9)}
    ${emoji('coin', 176, 154, 60)}${emoji('coin', 212, 172, 44)}${emoji('coin', 22, 168, 50)}${sparkle(30, 56, 13)}${sparkle(226, 40, 16)}${sparkle(232, 118, 9)}`,
  )

/**
 * The code becomes the file name: LOGIN gives LOGIN.png under TASK, a red tile with the tear-off
 * calendar. Codes must therefore match the names that are requested, including their case.
 */
export const tasks: Pictures = {
  ...Object.fromEntries(Object.entries(ICONS).map(([code, [name, colour]]) => [`${TASK}/${code}.png`, () => emojiTile(name, colour)])),
  [`${TASK}/lumi.png`]: lumiWithCoins,
}
