import type { NewsItem } from '@/api/news'

export const CATEGORIES = [
  { key: 'coach', label: '教练风采', type: 2 },
  { key: 'school', label: '名校风采', type: 1 },
  { key: 'student', label: '学员风采', type: 3 },
] as const

export type Category = (typeof CATEGORIES)[number]

export const getPlainTextDetail = (detail?: string | null) => (detail ?? '').replace(/<[^>]*>/g, '').trim()

/** The whole item travels in the address. */
export function detailUrlOf({ key }: Category, { id, title, cover, detail }: Partial<NewsItem>) {
  const texts = Object.entries({ title, cover, detail }).map(([name, text]) => `${name}=${encodeURIComponent(text ?? '')}`)
  return `/pkg-extra/elegance/${key}-detail?id=${id}&${texts.join('&')}`
}
