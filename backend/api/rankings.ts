/*
 * Connects each address to one rule function and passes on just the parent, as no handler reads
 * options from the request. The three word rankings share wordBoard and differ in the period.
 */
import { EndpointGroup } from '../endpointGroup'
import { medalLadder } from '../rules/medals'
import { cityBoard, wordBoard } from '../rules/rankings/boards'

/** The rankings of learners and cities, and the medals. */
export const rankings = new EndpointGroup('/studyCentre')

rankings.get('/selectWordNumStudyToday', ({ parent }) => wordBoard('day', parent))
rankings.get('/selectWordNumStudyWeek', ({ parent }) => wordBoard('week', parent))
rankings.get('/selectWordNumStudyYear', ({ parent }) => wordBoard('year', parent))
rankings.get('/selectWordCity', ({ parent }) => cityBoard(parent))
rankings.get('/findUserMedalConfigList', ({ parent }) => medalLadder(parent))
