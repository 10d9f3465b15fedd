import { getOssImageUrl } from '@/http/hosts'

const picture = (name: string) => `url("${getOssImageUrl(`images/${name}.png`)}")`

/** The style of a map: its land, and the pictures that all its stones share. */
export const mapPictures = (land: string) => ({
  '--land': `url("${land}")`,
  '--stone-done': picture('breakthrough/gone'),
  '--stone-open': picture('breakthrough/wei'),
  '--star-lit': picture('breakthrough/xx2'),
  '--star-unlit': picture('breakthrough/xx1'),
  '--lock': picture('lock'),
})
