import { EndpointGroup } from '../endpointGroup'

export const ai = new EndpointGroup('/ai')

/** The app calls this after every dictation, to have reading questions prepared. Nothing to do: the articles are written beforehand. */
ai.post('/readingComprehensionQuestion', () => null)
