import { getOssImageUrl } from '@/http/hosts'

const picture = (name: string) => `url("${getOssImageUrl(`images/${name}.png`)}")`

/** Returns the CSS variables of a map: the address of its background picture, and the pictures that `LevelStone` uses. */
export const mapPictures = (land: string) => ({
  '--land': `url("${land}")`,
  '--stone-done': picture('breakthrough/gone'),
  '--stone-open': picture('breakthrough/wei'),
  '--star-lit': picture('breakthrough/xx2'),
  '--star-unlit': picture('breakthrough/xx1'),
  '--lock': picture('lock'),
})
