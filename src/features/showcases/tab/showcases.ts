import type { NewsItem } from '@/api/news'

export const CATEGORIES = [
  { key: 'coach', label: '教练风采', type: 2, page: '/pkg-extra/elegance/coach-detail' },
  { key: 'school', label: '名校风采', type: 1, page: '/pkg-extra/elegance/school-detail' },
  { key: 'student', label: '学员风采', type: 3, page: '/pkg-extra/elegance/student-detail' },
] as const

export type Category = (typeof CATEGORIES)[number]

export const getPlainTextDetail = (detail?: string | null) => (detail ?? '').replace(/<[^>]*>/g, '').trim()

/** Returns the address of an item's page. It contains the whole item, as the server can't be asked for a single one. */
export function detailUrlOf({ page }: Category, { id, title, cover, detail }: Partial<NewsItem>) {
  const texts = Object.entries({ title, cover, detail }).map(([name, text]) => `${name}=${encodeURIComponent(text ?? '')}`)
  return `${page}?id=${id}&${texts.join('&')}`
}
