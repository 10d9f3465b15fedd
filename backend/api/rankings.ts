import { Group } from '../group'
import { medalLadder } from '../rules/medals'
import { cityBoard, wordBoard } from '../rules/rankings/boards'

/** How a learner stands among the others. */
export const rankings = new Group('/studyCentre')

rankings.get('/selectWordNumStudyToday', ({ parent }) => wordBoard('day', parent))
rankings.get('/selectWordNumStudyWeek', ({ parent }) => wordBoard('week', parent))
rankings.get('/selectWordNumStudyYear', ({ parent }) => wordBoard('year', parent))
rankings.get('/selectWordCity', ({ parent }) => cityBoard(parent))
rankings.get('/findUserMedalConfigList', ({ parent }) => medalLadder(parent))
