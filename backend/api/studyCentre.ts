/*
 * Serves the study figures: today's totals, progress in a book, the sign-in calendar, the poster,
 * daily statistics and medals. Handlers take the recorded days from the ledger and rename their
 * fields to those that the app expects, converting time to minutes. Where a request may name
 * another learner, `findLearner` picks the account from `userId`; the others use the signed-in
 * parent. Nothing here writes to the state directly, but the two medal endpoints call rules that
 * change it.
 */
import type {
  BookStudyStats,
  CheckinCalendarMonth,
  CheckinDayPoster,
  DayCount,
  DayWordCount,
  Period,
  TodayStudyStats,
} from '@/api/studyCentre'
import { EndpointGroup } from '../endpointGroup'
import { Refusal } from '../refusal'
import { calendarRange, minutesOf, nameAndAvatarOf, studyDays, studyOn, today, totalOf, type StudyDay } from '../rules/ledger'
import { announceMedal, claimReward } from '../rules/medals'
import { bookOf, countLearnedWords, countWords } from '../rules/progress'
import { signStatusOn } from '../rules/signIns'
import { achievementOf, daysOf, findLearner } from '../rules/studyRecord'

export const studyCentre = new EndpointGroup('/studyCentre')

studyCentre.get('/findStudyToDay', ({ parent, query }): TodayStudyStats => {
  const day = studyOn(findLearner(parent, query.userId))
  return { useTime: minutesOf(day), wordNew: day.newWords, syncNum: day.sentences, wordReview: day.reviews }
})

studyCentre.get('/findStudyBookToDay', ({ parent, query }): BookStudyStats => {
  // The book decides both figures: all its words, and those of them that this parent has learned.
  const book = bookOf(query.bookId)
  return { wordCount: countWords(book), reviewCount: countLearnedWords(parent, book) }
})

studyCentre.get('/calendar', ({ parent, query }): CheckinCalendarMonth => {
  const [year, month] = [Number(query.year), Number(query.month)]
  // A missing or non-numeric month becomes NaN, fails both comparisons and is refused; a year must
  // be a whole number.
  if (!Number.isInteger(year) || !(month >= 1 && month <= 12)) throw new Refusal('没有这个月份')
  const { from, until } = calendarRange(year, month)
  // Computed as of today, whichever month was asked for. The same holds for the study figures
  // below, so turning the pages of the calendar changes just the marked days.
  const { cumulative, continuous } = signStatusOn(today(), parent.signIns)
  return {
    checkinDays: parent.signIns.filter((day) => day >= from && day <= until).map((checkinDate) => ({ checkinDate })),
    totalCheckinDays: cumulative,
    continueCheckinDays: continuous,
    todayStudyNum: studyOn(parent).newWords,
    syncNum: studyOn(parent).sentences,
    totalStudyNum: totalOf(parent, 'newWords'),
  }
})

studyCentre.get('/checkin/poster/share', ({ parent, query }): CheckinDayPoster => {
  // A missing or empty date means today. The day's words, sentences and minutes follow the date,
  // while `studyDay` counts all days of study.
  const checkinDate = query.date || today()
  const day = studyOn(parent, checkinDate)
  return {
    ...nameAndAvatarOf(parent),
    checkinDate,
    wordToday: day.newWords,
    syncToday: day.sentences,
    studyDay: studyDays(parent).length,
    studyTimes: minutesOf(day),
  }
})

studyCentre.post<Period>('/achievement', ({ parent, body }) => achievementOf(findLearner(parent, body.userId)))

/** Adds an endpoint that returns figures for each day of a period. */
const addDailyStats = (path: string, figuresOf: (day: StudyDay) => Omit<DayCount, 'date'> | Omit<DayWordCount, 'date'>) =>
  studyCentre.post<Period>(path, ({ parent, body }) => {
    // Looked up once, then used for every date.
    const learner = findLearner(parent, body.userId)
    // One row for each date of the period, so the app gets a point for days without study too.
    return daysOf(body).map((date) => ({ date, ...figuresOf(studyOn(learner, date)) }))
  })

// Each of these lines picks its figures from the same day record. Words have two figures per day,
// the others a single `count`.
addDailyStats('/wordStats', ({ newWords, reviews }) => ({ newCount: newWords, reviewCount: reviews }))
addDailyStats('/sentenceStats', ({ sentences }) => ({ count: sentences }))
addDailyStats('/readStats', ({ readings }) => ({ count: readings }))
addDailyStats('/useTimeStats', (day) => ({ count: minutesOf(day) }))

// A GET request with an effect: a medal is announced once, and the next call returns null.
studyCentre.get('/findUserMedalVO', ({ parent }) => announceMedal(parent))
studyCentre.get('/addRewardIntegral', ({ parent, query }) => claimReward(parent, Number(query.addIntegral)))
