import { Group } from '../group'

export const ai = new Group('/ai')

/** Asked for at every dictation; the questions are made when the child comes to read. */
ai.post('/readingComprehensionQuestion', () => null)
