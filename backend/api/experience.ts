import type { ExperienceWordStudyDTO, TrialPaperSubmit, TrialStudySubmit } from '@/api/experience'
import { Group, paged } from '../group'
import { handIn, paperRecords, reportOf, setPaper } from '../rules/trial/papers'
import { finishTrialUnit, resumeTrialUnit, savePlace, trialUnitOf, trialUnits } from '../rules/trial/study'

export const experience = new Group('/experience')

experience.get('/findUnitWordBook', ({ parent, query }) => paged(trialUnits(parent), query))

experience.get('/selectWordByUnitId', ({ parent, query }) => resumeTrialUnit(parent, trialUnitOf(query.unitId)))

experience.post<ExperienceWordStudyDTO[]>('/wordStudyOut', ({ parent, body }) => savePlace(parent, body))

experience.once<TrialStudySubmit>('/wordStudySubmit', ({ parent, body }) => finishTrialUnit(parent, trialUnitOf(body.unitId), body.useTime))

experience.get('/wordTestPaper/start', ({ parent, query }) => setPaper(parent, trialUnitOf(query.unitId)))

experience.once<TrialPaperSubmit>('/wordTestPaper/submit', ({ parent, body }) => handIn(parent, body))

experience.get('/wordTestPaper/report', ({ parent, query }) => reportOf(parent, query.paperId))

experience.get('/wordTestPaper/testList', ({ parent }) => paperRecords(parent))
