/*
 * Maps the requests of the trial lessons to the rules for trial units and their test papers. A
 * parent lists the units, opens one, saves the place reached in it and finishes it; a paper is
 * then created for a unit, handed in and reported on. The handlers keep no state themselves and
 * only pass on the signed-in parent with the request's values.
 */
import type { ExperienceWordStudyDTO, TrialPaperSubmit, TrialStudySubmit } from '@/api/experience'
import { EndpointGroup, paged } from '../endpointGroup'
import { createPaper, handIn, paperRecords, reportOf } from '../rules/trial/papers'
import { finishTrialUnit, resumeTrialUnit, savePlace, trialUnitOf, trialUnits } from '../rules/trial/study'

export const experience = new EndpointGroup('/experience')

experience.get('/findUnitWordBook', ({ parent, query }) => paged(trialUnits(parent), query))

// `trialUnitOf` turns the id from the request into a unit before the rule runs, here as well as
// when a unit is finished or a paper is created.
experience.get('/selectWordByUnitId', ({ parent, query }) => resumeTrialUnit(parent, trialUnitOf(query.unitId)))

experience.post<ExperienceWordStudyDTO[]>('/wordStudyOut', ({ parent, body }) => savePlace(parent, body))

experience.postOnce<TrialStudySubmit>('/wordStudySubmit', ({ parent, body }) =>
  finishTrialUnit(parent, trialUnitOf(body.unitId), body.useTime),
)

experience.get('/wordTestPaper/start', ({ parent, query }) => createPaper(parent, trialUnitOf(query.unitId)))

experience.postOnce<TrialPaperSubmit>('/wordTestPaper/submit', ({ parent, body }) => handIn(parent, body))

experience.get('/wordTestPaper/report', ({ parent, query }) => reportOf(parent, query.paperId))

experience.get('/wordTestPaper/testList', ({ parent }) => paperRecords(parent))
