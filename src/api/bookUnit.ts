import { httpDelete, httpGet, httpPost, IN_BACKGROUND, type HttpOptions } from '@/http/http'
import type { Id } from './records'

/** A textbook; the one being studied is stored whole under "booklist". */
export interface CurrentBook {
  id: number
  bookId: number
  editionId: number
  editionName: string
  gradeId: number
  gradeName: string
  /** Where the child studies in it; a trial unit is a book with its own unit. */
  groupId: number | null
  unitId: number | null
  /** Full address of its cover; empty for the common one. */
  icon: string
  subjectId: number
  subjectName: string
  type: number | null
}

/** A unit of the trial book, listed like a book; what is empty comes from the book itself. */
export type TrialUnit = Pick<CurrentBook, 'bookId' | 'groupId' | 'subjectId' | 'subjectName'> &
  Partial<Pick<CurrentBook, 'id' | 'editionId' | 'editionName' | 'gradeId' | 'gradeName' | 'icon' | 'type'>> & {
    unitId: number
    unitName: string
  }

export interface Subject {
  subjectId: number
  subjectName: string
}

export interface Edition {
  id: number
  editionId: number
  editionName: string
}

export interface ShelfEdition extends Edition {
  bookVOList: CurrentBook[]
}

export interface UnitStatus {
  unitId: number
  unitName: string
  /** 3: its test is passed. */
  status: number
}

export interface BookForm {
  /** The chosen school stage. */
  gradeId?: Id
  editionId?: Id
  editionName?: string | null
  grade?: string | null
}

/** The textbook being studied now; null before one was chosen. Pages have words of their own for a failure. */
export const selectBookStudy = () => httpGet<CurrentBook | null>('/bookUnit/selectBookStudy', undefined, undefined, IN_BACKGROUND)

export const selectBooks = (bookForm: BookForm, options?: Partial<HttpOptions>) =>
  httpPost<CurrentBook[] | null>('/bookUnit/selectBooks', bookForm, undefined, undefined, options)
export const selectBookson = selectBooks

export const subjectList = () => httpGet<Subject[] | null>('/bookUnit/subjectList')

export const getEditionBySubjectId = (data: { subjectId: Id }) => httpGet<Edition[]>('/bookUnit/getEditionBySubjectId', data)

export const getExperienceByBookId = (data: { bookId: Id }) => httpGet<TrialUnit[] | null>('/bookUnit/getExperienceByBookId', data)

export const findBookShelf = () => httpGet<ShelfEdition[]>('/bookUnit/findBookShelf')

export const deleteBookShelf = (bookId: Id) => httpDelete<unknown>(`/bookUnit/deleteBookShelf/${encodeURIComponent(bookId)}`)

export const selectUnitStatus = (bookId: Id) => httpGet<UnitStatus[]>('/bookUnit/selectUnitStatus', { bookId })

export const updateBookStudyNow = (data: { bookId: Id }, options?: Partial<HttpOptions>) =>
  httpGet<unknown>('/bookUnit/updateBookStudyNow', data, undefined, options)

export const updateUnitStudyNow = (data: { bookId: Id; unitId: Id; wordGroupId: Id }) =>
  httpPost<unknown>('/bookUnit/updateUnitStudyNow', data)

export const updateUnitStudySyncNow = (data: { bookId: Id; unitSyncId: Id; order: number }) =>
  httpPost<unknown>('/bookUnit/updateUnitStudySyncNow', data)
