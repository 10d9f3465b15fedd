/*
 * Makes multiple-choice papers from a unit's words, takes the child's answers and reports the
 * marks. `createPaper` puts a paper among the parent's open ones, and `handIn` moves it to the
 * handed-in list together with the chosen keys. No marks are stored: `reportOf` and `paperRecords`
 * both get them from `markPaper`, so the two can't disagree.
 */
import type { TrialPaperSubmit, TrialQuestion, TrialTestPaper, TrialTestRecord, TrialTestReport } from '@/api/experience'
import { shuffle } from '@/shared/study/shuffle'
import type { Unit } from '../../content'
import { Refusal } from '../../refusal'
import { addParentFields, nextId, type Parent } from '../../state'
import { addStudy, nameAndAvatarOf, timeOn, today } from '../ledger'
import { wordsOfUnit } from '../units'
import { toSeconds, trialBook, trialUnitOf, trialWord } from './study'

/* The timed test papers of the trial lesson. `questionId` is the id of the word. */

interface Paper extends TrialTestPaper {
  unitId: number
}

interface HandedInPaper extends Paper {
  submitTime: string
  useTime: number
  /** The key of the option chosen for each question; empty for none. */
  chosen: string[]
}

interface TrialPapers {
  /** Both lists begin with the newest paper. */
  trialPapers: { open: Paper[]; handedIn: HandedInPaper[] }
}

declare module '../../state' {
  interface Parent extends TrialPapers {}
}

// A function, so that each call builds new lists instead of sharing one pair between parents.
addParentFields<TrialPapers>(() => ({ trialPapers: { open: [], handedIn: [] } }))

/**
 * Applies to each of the two lists separately.
 */
const MAX_PAPERS = 20
const OPTION_KEYS = 'ABCD'
const POINTS_PER_STAR = 20

export function createPaper({ trialPapers }: Parent, unit: Unit): TrialTestPaper {
  const questions = shuffle(wordsOfUnit(unit)).map((word): TrialQuestion => {
    const { paraphraseVoList, wordAudioVoList } = trialWord(word, unit)
    // A key is the option's position in this order, so the paper is stored as built: making the
    // options again could put another meaning under "B". There are keys for four options at most.
    const options = paraphraseVoList.map(({ paraphrase, flag }, index) => ({
      optionKey: OPTION_KEYS[index]!,
      optionContent: paraphrase,
      isCorrect: flag,
    }))
    return { questionId: word.id, wordName: word.name, options, wordAudioVOList: wordAudioVoList }
  })
  const paper = { paperId: nextId(), questions }
  // The oldest open paper drops out when there are more than 20, and can then no longer be handed
  // in. Only the stored copy has `unitId`, which the report needs later.
  trialPapers.open = [{ ...paper, unitId: unit.id }, ...trialPapers.open].slice(0, MAX_PAPERS)
  return paper
}

const paperIn = <Kept extends Paper>(papers: Kept[], id: unknown) => papers.find(({ paperId }) => paperId === Number(id))

/** Stores the answers to a paper, only once. Ignores the app's `isCorrect`: the server marks the paper itself. */
export function handIn(parent: Parent, { paperId, useTime, answers }: TrialPaperSubmit, day = today()) {
  const papers = parent.trialPapers
  // Comes before the search in the open papers: a paper that was handed in is no longer there, so
  // sending it twice would be refused instead of ignored.
  if (paperIn(papers.handedIn, paperId)) return
  const paper = paperIn(papers.open, paperId)
  if (!paper || !Array.isArray(answers)) throw new Refusal('没有找到这份试卷')
  // `chosen` runs parallel to `questions`, whatever the order of the answers. A missing answer or
  // a key that the question doesn't have becomes an empty string, which is marked as wrong.
  const chosen = paper.questions.map(({ questionId, options }) => {
    const answer = answers.find((answer) => Number(answer?.questionId) === questionId)
    return options.find(({ optionKey }) => optionKey === answer?.userAnswer)?.optionKey ?? ''
  })
  papers.open = papers.open.filter((other) => other !== paper)
  papers.handedIn = [{ ...paper, chosen, useTime: toSeconds(useTime), submitTime: timeOn(day) }, ...papers.handedIn].slice(0, MAX_PAPERS)
  addStudy(parent, { seconds: useTime }, day)
}

/**
 * Looks up the chosen key among the stored options. The options are copied without `isCorrect`, so
 * the report shows the right answer only through the mark. With 3 of 5 right, the score is 60.
 */
function markPaper({ questions: asked, chosen }: HandedInPaper) {
  const questions = asked.map(({ questionId, wordName, options }, index) => ({
    id: questionId,
    wordId: questionId,
    wordName,
    options: options.map(({ optionKey, optionContent }) => ({ optionKey, optionContent })),
    userAnswer: chosen[index]!,
    isCorrect: options.find(({ optionKey }) => optionKey === chosen[index])?.isCorrect ?? 0,
  }))
  const correctCount = questions.filter(({ isCorrect }) => isCorrect).length
  return {
    questions,
    correctCount,
    wrongCount: questions.length - correctCount,
    score: Math.round((correctCount / questions.length) * 100),
  }
}

/**
 * Searches only this parent's handed-in papers, so an open paper or another parent's is refused.
 * Stars are rounded down: 2 of 3 right gives a score of 67 and 3 stars.
 */
export function reportOf(parent: Parent, paperId: unknown): TrialTestReport {
  const paper = paperIn(parent.trialPapers.handedIn, paperId)
  if (!paper) throw new Refusal('没有找到这次测试记录')
  const marks = markPaper(paper)
  const { editionName, gradeName } = trialBook()
  return {
    ...nameAndAvatarOf(parent),
    ...marks,
    star: Math.floor(marks.score / POINTS_PER_STAR),
    correctRate: marks.score,
    bookName: `${editionName}${gradeName}`,
    unitId: paper.unitId,
    unitName: trialUnitOf(paper.unitId).name,
    useTime: paper.useTime,
  }
}

export const paperRecords = ({ trialPapers }: Parent): TrialTestRecord[] =>
  trialPapers.handedIn.map((paper) => ({
    paperId: paper.paperId,
    unitName: trialUnitOf(paper.unitId).name,
    submitTime: paper.submitTime,
    score: markPaper(paper).score,
  }))
