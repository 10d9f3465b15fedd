import type { Id } from '@/api/records'

export const studyUrl = (unitId: Id) => `/trial-class/test?unitId=${encodeURIComponent(unitId)}`
export const challengeUrl = (unitId: Id) => `/trial-class/challenge?unitId=${encodeURIComponent(unitId)}`
export const resultUrl = (paperId: Id) => `/trial-class/result?paperId=${encodeURIComponent(paperId)}`
