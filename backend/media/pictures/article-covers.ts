/*
 * Maps each article's cover path, made from its id, to a function that draws the cover's scene and
 * figures at stage size.
 */
import { articles, type Article } from '../../content/articles'
import { svg, type Pictures } from '../draw'
import { stage, STAGE_SIZE } from './stage'

export const articleCoverOf = ({ id }: Article) => `articles/${id}.png`

const coverOf = ({ cover }: Article) => svg(STAGE_SIZE.width, STAGE_SIZE.height, stage(cover.scene, cover.drawings))

export const articleCovers: Pictures = Object.fromEntries(articles.map((article) => [articleCoverOf(article), () => coverOf(article)]))
