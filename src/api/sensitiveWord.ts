import { httpGet } from '@/http/http'

/** Words that a nickname may not contain. */
export const sensitiveWordList = () => httpGet<string[]>('/sensitiveWord/list')
