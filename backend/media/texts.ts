import { books } from '../content'
import { articles, sentencesOf } from '../content/articles'
import { sentenceTextsOf } from '../content/sentences'
import { joinedRecordingOf } from './joined'

/* The texts that are recorded whole. There are no others: one of a stranger's own could keep the speaker busy for minutes. */

const texts = [...articles.map(sentencesOf), ...books.flatMap(sentenceTextsOf).map(({ sentences }) => sentences)]
const recordings = texts.map((sentences) => joinedRecordingOf(sentences.map(({ english }) => english)))
const saidAt = new Map(recordings.map(({ path, said }) => [path, said]))

/** What the recording under such a path says, a sentence a line; undefined for any other. */
export function joinedTextAt(path: string) {
  const said = saidAt.get(path)
  return said === undefined ? undefined : { kind: 'joined' as const, said }
}
