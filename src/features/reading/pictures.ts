/*
 * Gives names to the addresses of the pictures used around reading. They are built once, when the
 * module loads, so each constant keeps what `getOssImageUrl` returned then.
 */
import { getOssImageUrl } from '@/http/hosts'

const picture = (name: string) => getOssImageUrl(`/images/home/${name}.png`)

export const GUIDE_HEADER = picture('e17c96434f924f488ab5bbdc510f7ffc')
export const WRONG_QUESTIONS = picture('67f3ce5f447b4edba1156ee567e57f7b')
export const DIFFICULTY_STAR = picture('15e73f1eef06435d9f23fa024c6218e3')
export const ARROW = picture('b33e74e73e3a4b04a3dc498edc6e3b66')

/**
 * `exercisesOf` reads these by key, so a renamed key must be changed there too.
 */
export const EXERCISE_PICTURES = {
  translation: picture('8b05b57b17da4e7dbcfb9b4359768bb5'),
  readingQuiz: picture('cd1ddaa14d0a4fb699026f102d97883d'),
  followReading: picture('1fc3240dad1046baba9d14c47e78b5fe'),
  sentenceQuiz: picture('d0cda05461da4e97b1961e9967816c35'),
}

export const STOPWATCH = picture('4cbc13f265b043dcab3b8845b1b036e2')
export const OPEN_EYE = picture('406ebaafaf4640e4a44170857d0dcad0')
export const CLOSED_EYE = picture('b3378eba98d7470ebf492f27d61977b5')
/**
 * This picture and the next three lie outside `/images/home`, so they pass their whole path
 * instead of going through `picture`.
 */
export const ORIGINAL_TEXT = getOssImageUrl('/images/yuedu/231rrr.png')
export const CHEERING = getOssImageUrl('/images/lianliankan/3.png')
export const ANSWER_SHEET = getOssImageUrl('/images/lianliankan/4.png')
export const RESULT_SKY = getOssImageUrl('/images/yuedu/result-sky.png')
export const FULL_ANALYSIS = picture('336e0cdeeb6048e29e5d6fc80e073065')
export const TRANSLATION_DONE = picture('d31c45b92a554b7eae43d9f5bc023dc8')
