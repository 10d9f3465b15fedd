/* Records of the battle server about a match: two players answer the same questions about words. */

/** 1: the player reads a meaning and chooses the word. 2: the player hears a word and chooses the meaning. */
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
  /** 1 if this option is right. */
  flag: number
  wordName?: string
  paraphrase?: string
}

export interface PkQuestion {
  wordId: number
  wordName: string
  /** The meaning that is shown in mode 1. */
  wordParaphrases: string
  paraphraseVoList?: PkOption[]
  wordBritishSplitAudioVOList?: { audioPath?: string; url?: string }[]
  wordAmericanSplitAudioVOList?: { audioPath?: string; url?: string }[]
  /** `type` is 1 for British and 2 for American. */
  wordAudioVoList?: { type: number; url: string }[]
}

export interface PkMatchData {
  opponent?: PkPlayer
  roomNo: string
  questions: PkQuestion[]
  /** If the opponent is a robot: the meaning that it chooses for each question. */
  pkAnswerItemVOS?: { answer: string }[]
}
