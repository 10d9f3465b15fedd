import { httpDelete, httpGet, httpPost, IN_BACKGROUND, type HttpOptions } from '@/http/http'
import type { Id } from './records'

/** Any textbook, not only the current one. The current one is also stored on the phone, under "booklist". */
export interface CurrentBook {
  id: number
  bookId: number
  editionId: number
  editionName: string
  gradeId: number
  gradeName: string
  /** The level and the unit at which the child studies. */
  groupId: number | null
  unitId: number | null
  /** Full address of the cover. Empty for the default cover. */
  icon: string
  subjectId: number
  subjectName: string
  type: number | null
}

/** A unit of the trial book, in the form of a book. Empty fields take the trial book's values. */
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
  /** 3 if the unit's test is passed. */
  status: number
}

export interface BookForm {
  /** The chosen school stage. */
  gradeId?: Id
  editionId?: Id
  editionName?: string | null
  grade?: string | null
}

/** Returns the current textbook, or null if none was chosen yet. Shows no message on failure: the calling pages do. */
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
