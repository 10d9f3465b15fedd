/*
 * Opens two pages with a fixed unit and two with a paper from the server. The detail page gets the
 * questions of that paper's report as JSON text.
 */
import type { TrialTestRecord, TrialTestReport } from '../../src/api/experience'
import type { Visitor, Visits } from '../visit'

const UNIT = { unitId: 600002 }

async function firstPaper({ ask }: Visitor) {
  const records = await ask<TrialTestRecord[]>('/experience/wordTestPaper/testList')
  // Takes the last entry of the list; an empty list throws here.
  return { paperId: records.at(-1)!.paperId }
}

export const visits: Visits = {
  'trial-class/test': () => UNIT,
  'trial-class/challenge': () => UNIT,
  'trial-class/result': firstPaper,
  'trial-class/detail': async (visitor) => {
    const { paperId } = await firstPaper(visitor)
    const { questions } = await visitor.ask<TrialTestReport>(`/experience/wordTestPaper/report?paperId=${paperId}`)
    return { data: JSON.stringify(questions) }
  },
}
