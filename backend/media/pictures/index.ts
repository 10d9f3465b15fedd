import { emoji, svg, type Pictures } from '../draw'
import { controls } from './controls'
import { contentPicture } from './content'
import { daily } from './daily'
import { home } from './home'
import { medals } from './medals'
import { practice } from './practice'
import { shell } from './shell'
import { wordStudy } from './word-study'

const pictures: Pictures = { ...shell, ...controls, ...medals, ...wordStudy, ...daily, ...home, ...practice }

/** No address stays without a picture: what has no drawing of its own gets a plain one. */
export const drawPicture = (path: string) => pictures[path]?.() ?? contentPicture(path) ?? svg(120, 120, emoji('sparkles', 20, 20, 80))
