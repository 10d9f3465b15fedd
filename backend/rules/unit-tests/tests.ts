/*
 * Gives out the words of a unit's tests, stores the answers and reports on them. `handInTest`
 * turns the answers into one verdict per word, adds the test to the parent's log, notes the missed
 * words as mistakes and, from the pass mark on, records the skill in the progress of the book. The
 * log and that progress are separate: `statusOf` needs both, while `reportOf` and `recordsOf` read
 * the log and work out names and figures anew.
 */
import type { UnitTestAnswer, UnitTestRecord, UnitTestResult, UnitTestStatus, UnitTestType, UnitTestWord } from '@/api/unitTest'
import { shuffle } from '@/shared/study/shuffle'
import { wordById, type Unit } from '../../content'
import { Refusal } from '../../refusal'
import { addParentFields, nextId, type Parent } from '../../state'
import { addDays, nameAndAvatarOf, timeOn, today } from '../ledger'
import { wordRecord } from '../lesson'
import { noteMistakes, unitNotebook } from '../mistakes'
import { bookOf, progressIn, type UnitProgress } from '../progress'
import { listedWord } from '../units'
import { distinctWordsOf, unitIn } from './units'

/* The three tests of a unit. Passing them all opens the next unit. */

/** The stored answer to one word. */
type Verdict = Omit<UnitTestAnswer, 'wordId'> & { wordId: number }

interface TakenTest {
  id: number
  bookId: number
  unitId: number
  testType: UnitTestType
  useTime: number
  time: string
  /** One for each word of the unit. */
  verdicts: Verdict[]
}

interface UnitTests {
  /** Oldest first. */
  unitTests: TakenTest[]
}

declare module '../../state' {
  interface Parent extends UnitTests {}
}

addParentFields<UnitTests>(() => ({ unitTests: [] }))

/** Per cent of right answers. */
const PASS_MARK = 80
const PERCENT_PER_STAR = 20
/**
 * Older tests are only left out of the list: they stay in the log, and `reportOf` still finds
 * them.
 */
const LISTED_DAYS = 60
const MAX_ANSWER_LENGTH = 100

/**
 * The keys also define which test types exist, as `testTypeOf` checks against them.
 */
const SKILLS: Record<UnitTestType, keyof UnitProgress> = { 1: 'sound', 2: 'dictation', 3: 'chinese' }

/**
 * Accepts the number or its text, so "2" becomes 2. Anything that doesn't convert to 1, 2 or 3 is
 * refused.
 */
export function testTypeOf(given: unknown) {
  const type = Number(given)
  if (!(type in SKILLS)) throw new Refusal('没有这种测试')
  return type as UnitTestType
}

/** Returns the unit's words, each with meanings of other words to choose from. */
export function testedWords(unit: Unit): UnitTestWord[] {
  const words = distinctWordsOf(unit)
  return words.map((word) => {
    // The words are shuffled anew for each word, so that the other meanings on offer vary.
    const { wordId, phoneticBritish, phoneticAmerican, vowelIndex, wordAudioVoList, wordPictureVoList, paraphraseVoList } = wordRecord(
      word,
      shuffle(words),
    )
    const spoken = { phoneticBritish, phoneticAmerican, wordAudioVoList }
    return { wordId, wordName: word.name, resultStr: word.paraphrase, vowelIndex, wordPictureVoList, paraphraseVoList, ...spoken }
  })
}

/**
 * Rounds down and keeps the result between 0 and `max`: 12.7 becomes 12, while -5 or text that is
 * no number becomes 0. With a `max` of 100, 130 becomes 100.
 */
const wholeNumber = (given: unknown, max = Infinity) => Math.min(Math.max(Math.floor(Number(given)) || 0, 0), max)

/** Without an answer, the word counts as wrong. */
function verdictOn(wordId: number, testType: UnitTestType, answer?: Partial<UnitTestAnswer>): Verdict {
  // Test 1 also keeps a score and test 2 the typed text; for test 3 there is only `isTrue`.
  // Spreading `false` adds no field.
  return {
    wordId,
    isTrue: Number(answer?.isTrue) === 1 ? 1 : 0,
    ...(testType === 1 && { score: wholeNumber(answer?.score, 100) }),
    ...(testType === 2 && { userAnswer: String(answer?.userAnswer ?? '').slice(0, MAX_ANSWER_LENGTH) }),
  }
}

/**
 * The rate is rounded before it is compared with the pass mark, so 35 of 44 right, 79.5 per cent,
 * counts as 80 and passes with 4 stars.
 */
function figuresOf({ verdicts }: TakenTest) {
  const trueNum = verdicts.filter(({ isTrue }) => isTrue).length
  const rate = Math.round((100 * trueNum) / verdicts.length)
  return { num: verdicts.length, trueNum, rate, start: Math.floor(rate / PERCENT_PER_STAR) }
}

interface HandIn {
  testType: UnitTestType
  useTime: unknown
  answers: unknown
}

/** Stores a test and returns its id. Failing a test that was passed before doesn't undo the pass. */
export function handInTest(parent: Parent, unit: Unit, { testType, useTime, answers }: HandIn, day = today()) {
  if (!Array.isArray(answers) || !answers.length) throw new Refusal('没有收到答案')
  // If a word is answered twice, the last answer counts. A null entry ends up under NaN, which is
  // no word's id.
  const given = new Map((answers as (Partial<UnitTestAnswer> | null)[]).map((answer) => [Number(answer?.wordId), answer ?? undefined]))
  // The verdicts follow the unit's words, not the answers: words from elsewhere are ignored, and
  // the rate can't be raised by leaving words out.
  const test: TakenTest = {
    id: nextId(),
    bookId: unit.bookId,
    unitId: unit.id,
    testType,
    useTime: wholeNumber(useTime),
    time: timeOn(day),
    verdicts: distinctWordsOf(unit).map(({ id }) => verdictOn(id, testType, given.get(id))),
  }
  // New tests go at the end: `demoUnitTests` sets the time of the last entry right after this
  // call.
  parent.unitTests.push(test)

  const missed = test.verdicts.filter(({ isTrue }) => !isTrue).map(({ wordId }) => wordId)
  // Missed words are noted even if the test is passed.
  noteMistakes(parent, unitNotebook(unit.id), missed, day)
  if (figuresOf(test).rate >= PASS_MARK) {
    // The unit's entry is made at its first pass, with the other two skills still open.
    const passed = (progressIn(parent, unit.bookId).units[unit.id] ??= { sound: false, dictation: false, chinese: false })
    passed[SKILLS[testType]] = true
  }
  return test.id
}

/**
 * Each field is 1 for passed, 0 for taken but never passed, and null for not taken yet. The pass
 * is looked up first, so a later failure in the log doesn't hide it.
 */
export function statusOf(parent: Parent, unit: Unit): UnitTestStatus {
  function passField(type: UnitTestType) {
    if (parent.books[unit.bookId]?.units[unit.id]?.[SKILLS[type]]) return 1
    return parent.unitTests.some(({ unitId, testType }) => unitId === unit.id && testType === type) ? 0 : null
  }
  return { soundIsPass: passField(1), dictationIsPass: passField(2), chineseIsPass: passField(3) }
}

/**
 * Searches only the parent's own tests, so another parent's id is refused.
 */
export function reportOf(parent: Parent, id: unknown): UnitTestResult {
  const test = parent.unitTests.find((own) => own.id === Number(id))
  if (!test) throw new Refusal('没有找到这次测试记录')
  const { bookId, unitId, testType, useTime, verdicts } = test
  return {
    bookId,
    unitId,
    testType,
    useTime,
    ...nameAndAvatarOf(parent),
    ...figuresOf(test),
    bookName: bookOf(bookId).name,
    unitName: unitIn(test).name,
    userUnitTestRecordLogVOList: verdicts.flatMap((verdict) => {
      // A word that is no longer found is dropped from the list, but `num` and `rate` still count
      // its verdict.
      const word = wordById(verdict.wordId)
      return word ? { ...verdict, ...listedWord(word) } : []
    }),
  }
}

/** Returns the recent tests in a book, latest first. */
export function recordsOf(parent: Parent, bookId: unknown): UnitTestRecord[] {
  // This is a day without a clock time. Times are compared as text, and a longer text with the
  // same beginning is greater, so tests from that whole first day are included.
  const since = addDays(today(), -LISTED_DAYS)
  // `filter` makes a new array, so `reverse` leaves the stored log oldest first.
  return parent.unitTests
    .filter((test) => test.bookId === Number(bookId) && test.time >= since)
    .reverse()
    .map((test) => ({ id: test.id, testType: test.testType, unitId: test.unitId, unitName: unitIn(test).name, updateTime: test.time }))
}
