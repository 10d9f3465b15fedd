import type { Pictures } from '../draw'
import { article } from './article'
import { battle } from './battle'
import { contest } from './contest'
import { controls } from './controls'
import { contentPicture } from './content'
import { daily } from './daily'
import { dictation } from './dictation'
import { home } from './home'
import { medals } from './medals'
import { phonetics } from './phonetics'
import { practice } from './practice'
import { reading } from './reading'
import { sentences } from './sentences'
import { shell } from './shell'
import { trial } from './trial'
import { unitTest } from './unit-test'
import { wordStudy } from './word-study'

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
}

/** The drawing under an address. There is no stand-in for the others: a forgotten picture must be seen to be missing. */
export const drawPicture = (path: string) => (Object.hasOwn(pictures, path) ? pictures[path]!() : contentPicture(path))
