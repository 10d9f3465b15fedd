import type { CatalogueBook } from '@/api/goods'

/*
 * The school books that a parent can choose from in the form of a trial lesson. Each edition of a subject has two for each year,
 * one for each term.
 */

const YEARS: Record<string, string[]> = {
  小学: ['一年级', '二年级', '三年级', '四年级', '五年级', '六年级'],
  初中: ['七年级', '八年级', '九年级'],
  高中: ['高一', '高二', '高三'],
}

const EDITIONS: Record<string, string[]> = {
  语文: ['人教版', '统编版', '彩虹版'],
  数学: ['人教版', '北师大版', '彩虹版'],
  英语: ['人教版', '人教版（新起点）', '外研版', '彩虹版'],
  科学: ['教科版', '苏教版'],
  物理: ['人教版', '沪科版'],
  化学: ['人教版', '鲁教版'],
}

const SUBJECTS = Object.entries(YEARS).flatMap(([stage, years]) =>
  Object.entries(EDITIONS)
    .filter(([subject]) => (stage === '小学' ? !['物理', '化学'].includes(subject) : subject !== '科学'))
    .map(([subject, editions]) => ({ subjectName: stage + subject, editions, years })),
)

const BOOKS: CatalogueBook[] = SUBJECTS.flatMap(({ subjectName, editions, years }, subject) =>
  editions.flatMap((editionName, edition) => {
    const subjectId = subject + 1
    const editionId = subjectId * 10 + edition
    return years
      .flatMap((year) => [`${year}上`, `${year}下`])
      .map((gradeName, term) => ({ bookId: editionId * 100 + term, editionId, subjectId, subjectName, editionName, gradeName }))
  }),
)

/** Returns the books for both terms of the year `gradeName`. `editionName` may be a part of the edition's name. */
export const findTextbooks = ({ subjectName, editionName, gradeName }: Partial<CatalogueBook>) =>
  BOOKS.filter(
    (book) =>
      book.subjectName === subjectName && book.editionName.includes(String(editionName)) && book.gradeName.startsWith(String(gradeName)),
  )
