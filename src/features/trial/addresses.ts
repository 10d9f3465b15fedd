/*
 * Holds the paths of the trial pages; ids are encoded so that special characters cannot break out
 * of their query parameter.
 */
import type { Id } from '@/api/records'

export const PICKER_URL = '/trial-class/index'
export const RECORDS_URL = '/trial-class/record'

export const studyUrl = (unitId: Id) => `/trial-class/test?unitId=${encodeURIComponent(unitId)}`
export const challengeUrl = (unitId: Id) => `/trial-class/challenge?unitId=${encodeURIComponent(unitId)}`
export const resultUrl = (paperId: Id) => `/trial-class/result?paperId=${encodeURIComponent(paperId)}`
