/*
 * Joins the picture tables of the separate subjects into one lookup from path to drawing function.
 * `drawPicture` calls the function found under the exact path, and hands any other path to
 * `contentPicture`, whose result it returns unchanged. The own-property check matters because a
 * path such as `toString` would otherwise find a function inherited from Object.prototype.
 */
import type { Pictures } from '../draw'
import { albumPictures } from './albums'
import { article } from './article'
import { battle } from './battle'
import { contest } from './contest'
import { controls } from './controls'
import { contentPicture } from './content'
import { coursePictures } from './courses'
import { daily } from './daily'
import { dictation } from './dictation'
import { home } from './home'
import { medals } from './medals'
import { myCoursePictures } from './my-courses'
import { orderPictures } from './orders'
import { paperPictures } from './papers'
import { phonetics } from './phonetics'
import { practice } from './practice'
import { rankingPictures } from './rankings'
import { reading } from './reading'
import { reportPictures } from './reports'
import { sentences } from './sentences'
import { settingsPictures } from './settings'
import { shell } from './shell'
import { shopPictures } from './shop'
import { showcasePictures } from './showcases'
import { studyRecordPictures } from './study-record'
import { teamPictures } from './team'
import { trial } from './trial'
import { unitTest } from './unit-test'
import { walletPictures } from './wallet'
import { wordStudy } from './word-study'

/**
 * Spreading copies the functions without running them, so loading this table draws none of its
 * entries. If two tables share a path, the later one replaces the earlier without an error, so the
 * order decides which drawing wins. A table that is not spread here leaves its paths to
 * `contentPicture`.
 */
const pictures: Pictures = {
  ...shell,
  ...controls,
  ...medals,
  ...wordStudy,
  ...daily,
  ...home,
  ...practice,
  ...unitTest,
  ...dictation,
  ...phonetics,
  ...sentences,
  ...reading,
  ...article,
  ...battle,
  ...contest,
  ...trial,
  ...coursePictures,
  ...orderPictures,
  ...myCoursePictures,
  ...teamPictures,
  ...walletPictures,
  ...settingsPictures,
  ...shopPictures,
  ...rankingPictures,
  ...showcasePictures,
  ...albumPictures,
  ...studyRecordPictures,
  ...paperPictures,
  ...reportPictures,
}

/** Returns the picture under `path`, or undefined if there is none: a placeholder would hide that a drawing was forgotten. */
export const drawPicture = (path: string) => (Object.hasOwn(pictures, path) ? pictures[path]!() : contentPicture(path))
