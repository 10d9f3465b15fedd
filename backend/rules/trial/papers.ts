import type { TrialPaperSubmit, TrialQuestion, TrialTestPaper, TrialTestRecord, TrialTestReport } from '@/api/experience'
import { shuffle } from '@/shared/study/shuffle'
import type { Unit } from '../../content'
import { Refusal } from '../../refusal'
import { addParentFields, nextId, type Parent } from '../../state'
import { addStudy, learnerOf, timeOn, today } from '../ledger'
import { wordsOfUnit } from '../units'
import { secondsOf, trialBook, trialUnitOf, trialWord } from './study'

/* The timed papers of the trial lesson. A question has the id of its word. */

interface Paper extends TrialTestPaper {
  unitId: number
}

interface HandedInPaper extends Paper {
  submitTime: string
  useTime: number
  /** The key chosen for each question; empty for none. */
  chosen: string[]
}

interface TrialPapers {
  /** Each list newest first. */
  trialPapers: { open: Paper[]; handedIn: HandedInPaper[] }
}

declare module '../../state' {
  interface Parent extends TrialPapers {}
}

addParentFields<TrialPapers>(() => ({ trialPapers: { open: [], handedIn: [] } }))

const KEPT = 20
const KEYS = 'ABCD'
const POINTS_OF_A_STAR = 20

export function setPaper({ trialPapers }: Parent, unit: Unit): TrialTestPaper {
  const questions = shuffle(wordsOfUnit(unit)).map((word): TrialQuestion => {
    const { paraphraseVoList, wordAudioVoList } = trialWord(word, unit)
    const options = paraphraseVoList.map(({ paraphrase, flag }, index) => ({
      optionKey: KEYS[index]!,
      optionContent: paraphrase,
      isCorrect: flag,
    }))
    return { questionId: word.id, wordName: word.name, options, wordAudioVOList: wordAudioVoList }
  })
  const paper = { paperId: nextId(), questions }
  trialPapers.open = [{ ...paper, unitId: unit.id }, ...trialPapers.open].slice(0, KEPT)
  return paper
}

const paperIn = <Kept extends Paper>(papers: Kept[], id: unknown) => papers.find(({ paperId }) => paperId === Number(id))

/** A paper counts as it was first handed in; what the phone calls correct is not read. */
export function handIn(parent: Parent, { paperId, useTime, answers }: TrialPaperSubmit, day = today()) {
  const papers = parent.trialPapers
  if (paperIn(papers.handedIn, paperId)) return
  const paper = paperIn(papers.open, paperId)
  if (!paper || !Array.isArray(answers)) throw new Refusal('没有找到这份试卷')
  const chosen = paper.questions.map(({ questionId, options }) => {
    const answer = answers.find((answer) => Number(answer?.questionId) === questionId)
    return options.find(({ optionKey }) => optionKey === answer?.userAnswer)?.optionKey ?? ''
  })
  papers.open = papers.open.filter((other) => other !== paper)
  papers.handedIn = [{ ...paper, chosen, useTime: secondsOf(useTime), submitTime: timeOn(day) }, ...papers.handedIn].slice(0, KEPT)
  addStudy(parent, { seconds: useTime }, day)
}

function marked({ questions: asked, chosen }: HandedInPaper) {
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

export function reportOf(parent: Parent, paperId: unknown): TrialTestReport {
  const paper = paperIn(parent.trialPapers.handedIn, paperId)
  if (!paper) throw new Refusal('没有找到这次测试记录')
  const marks = marked(paper)
  const { editionName, gradeName } = trialBook()
  return {
    ...learnerOf(parent),
    ...marks,
    star: Math.floor(marks.score / POINTS_OF_A_STAR),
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
    score: marked(paper).score,
  }))
