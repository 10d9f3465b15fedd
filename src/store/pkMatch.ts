/* The records of a match, as the battle server sends them. They stand with the store, which keeps the present one. */

/** 1: see a meaning and pick its word. 2: hear a word and pick its meaning. */
export type PkMode = 1 | 2

export const PERSON = 1
export const ROBOT = 2
export type PkPlayerType = typeof PERSON | typeof ROBOT

export interface PkPlayer {
  id: number
  nickname: string
  /** A full address, or a path on the static-file host. */
  imagePath: string
  model: PkMode
  playerType: PkPlayerType
  /** The rank, 1 to 7. */
  sort: number
}

export interface PkOption {
  /** 1 for the right one. */
  flag: number
  wordName?: string
  paraphrase?: string
}

export interface PkQuestion {
  wordId: number
  wordName: string
  /** The meaning that mode 1 shows. */
  wordParaphrases: string
  paraphraseVoList?: PkOption[]
  wordBritishSplitAudioVOList?: { audioPath?: string; url?: string }[]
  wordAmericanSplitAudioVOList?: { audioPath?: string; url?: string }[]
  /** `type` 1 British, 2 American. */
  wordAudioVoList?: { type: number; url: string }[]
}

export interface PkMatchData {
  opponent?: PkPlayer
  roomNo: string
  questions: PkQuestion[]
  /** The meaning that a robot picks, question by question. */
  pkAnswerItemVOS?: { answer: string }[]
}
