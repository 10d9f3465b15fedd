import { books } from '../content'
import { articles, sentencesOf } from '../content/articles'
import { sentenceTextsOf } from '../content/sentences'
import { joinedRecordingOf } from './joined'

/* Only the app's own texts are recorded: a request for any other could keep the speech program busy for minutes. */

const texts = [...articles.map(sentencesOf), ...books.flatMap(sentenceTextsOf).map(({ sentences }) => sentences)]
const recordings = texts.map((sentences) => joinedRecordingOf(sentences.map(({ english }) => english)))
const textsByPath = new Map(recordings.map(({ path, text }) => [path, text]))

/** Returns the text of the recording under `path`, one sentence a line, or undefined if there is no such recording. */
export function joinedTextAt(path: string) {
  const content = textsByPath.get(path)
  return content === undefined ? undefined : { kind: 'joined' as const, content }
}
