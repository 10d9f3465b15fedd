import { getOssImageUrl } from '@/http/hosts'

const picture = (file: string) => getOssImageUrl(`/images/home/${file}`)

/** The backgrounds of a result page and of its poster. */
export const RESULT_SKY = picture('d0fd05fb10de4ea79522603b761e449a.png')
export const POSTER_SKY = picture('5ca144977df545a585bcc90eadbcac92.png')
/** The background of the card on the page and on the poster. */
export const RESULT_PAPER = picture('d76f85dedbf947498f4b1c9948b2e56e.png')
export const APP_QR_CODE = picture('d818577f53364eae89ddc9f60fab250d.jpg')
export const SHARE_PICTURE = picture('4d070424b9e74994ae214c5634a28097.png')

export const FULL_STAR = picture('33946c6dadf44096b9a4372256dd5c1e.png')
export const EMPTY_STAR = picture('8985b94c6a2547d79590b6b6868eda5f.png')
export const RIGHT_MARK = picture('ffaa6fe1d03649d89a963733d0debd0c.png')
export const WRONG_MARK = picture('102e9f7dee524ed4baeabac114c5e0ff.png')
export const UNDERLINE = picture('1b2a6688a0bd44e696bdbd3b27b01142.png')
export const COIN = picture('result-coin.png')
