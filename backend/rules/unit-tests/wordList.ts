import type { BookWord, WordListColumns } from '@/api/wordGroupRecord'
import { groupsOf } from '../../content'
import { createPdfResponse, type Column } from '../../media/pdf'
import { Refusal } from '../../refusal'
import { bookOf } from '../progress'
import { unitIn } from './units'

/* The word list of a book or unit, for the screen and as a PDF. */

export const MAX_PRINTED_WORDS = 500

/** Without `unitId`, the whole book. */
type Choice = { bookId?: unknown; unitId?: unknown }

export function wordListOf(choice: Choice): BookWord[] {
  const groups = choice.unitId ? unitIn(choice).groups : groupsOf(bookOf(choice.bookId))
  return groups.flatMap(({ uindex, rindex, words }) =>
    words.map(({ id, name, british, american, paraphrase }) => ({
      wordId: id,
      name,
      wordGroup: `${uindex}-${rindex}`,
      phoneticBritish: british,
      phoneticAmerican: american,
      wordParaphraseVoList: [{ paraphrase }],
    })),
  )
}

const COLUMNS: Column[] = [
  { title: '关卡', share: 2, align: 'center', colour: 'soft' },
  { title: '单词', share: 5, font: 'bold' },
  { title: '音标', share: 6, font: 'phonetic' },
  { title: '释义', share: 5 },
]

/** Returns both accents if they differ: the server doesn't know which one the child has chosen. */
const phoneticsOf = ({ phoneticBritish: british, phoneticAmerican: american }: BookWord) =>
  british === american ? `[${british}]` : `UK [${british}]\nUS [${american}]`

/** A column that is switched off stays empty, for the child to fill in. */
export const printedRow = (word: BookWord, { showWord, showPhonetic, showParaphrase }: WordListColumns) => [
  String(word.wordGroup),
  showWord ? word.name : '',
  showPhonetic ? phoneticsOf(word) : '',
  showParaphrase ? word.wordParaphraseVoList.map(({ paraphrase }) => paraphrase).join('\n') : '',
]

export function printWordList(choice: Choice & WordListColumns) {
  const words = wordListOf(choice)
  if (!choice.unitId && words.length > MAX_PRINTED_WORDS) throw new Refusal('这本书单词太多了，请分单元打印哦~')
  const title = `${bookOf(choice.bookId).name} 单词表`
  return createPdfResponse(title, (paper) => {
    paper.title(title, `${choice.unitId ? unitIn(choice).name : '全部单元'}，共 ${words.length} 词`)
    paper.table(
      COLUMNS,
      words.map((word) => printedRow(word, choice)),
    )
  })
}
