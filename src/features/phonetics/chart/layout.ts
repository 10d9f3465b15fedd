import type { PhoneticItem } from '@/api/phonetic'

/* The chart is fixed: slot n shows the n-th record that the server sent, whatever that record is. */

export interface Category {
  label: string
  /** The fill of its cards; without one at rest they are outlined. */
  rest?: string
  highlight: string
}

const LONG = { label: '长元音', rest: '#CCE4FD', highlight: '#017AF6' }
const SHORT = { label: '短元音', highlight: '#6F8CA9' }
const DIPHTHONG = { label: '双元音', rest: '#D2F1F9', highlight: '#3CCFF0' }
const VOICELESS = { label: '清辅音', rest: '#FFF6D0', highlight: '#FFD014' }
const VOICED = { label: '浊辅音', highlight: '#E3D499' }
const NASAL = { label: '鼻音', rest: '#E1D8FC', highlight: '#7046F1' }
const SEMIVOWEL = { label: '半元音', rest: '#DCFAD4', highlight: '#4EE529' }
const LATERAL = { label: '侧边近音', highlight: '#358B21' }

/** By `itemType`. */
export const CATEGORIES: Category[] = [LONG, SHORT, DIPHTHONG, VOICELESS, VOICED, NASAL, SEMIVOWEL, LATERAL]

export interface Card {
  slot: number
  category: Category
  /** A line joins it to the card above it, or to the one on its left. */
  joined?: 'above' | 'left'
}

export interface Block {
  legend: Category[]
  /** Each begins on a new line. */
  rows: Card[][]
}

const cards = (first: number, count: number, category: Category, joined?: Card['joined']) =>
  Array.from({ length: count }, (_, index): Card => ({ slot: first + index, category, joined }))

/** Five sounds, each above its partner. */
const pairs = (first: number, upper: Category, lower: Category) => [cards(first, 5, upper), cards(first + 5, 5, lower, 'above')]

const chain = (first: number, ...categories: Category[]) =>
  categories.map((category, index): Card => ({ slot: first + index, category, joined: index ? 'left' : undefined }))

export const VOWELS: Block[] = [
  { legend: [LONG, SHORT], rows: [...pairs(0, LONG, SHORT), chain(10, SHORT, SHORT)] },
  { legend: [DIPHTHONG], rows: [cards(12, 8, DIPHTHONG)] },
]

export const CONSONANTS: Block[] = [
  { legend: [VOICELESS, VOICED], rows: [...pairs(20, VOICELESS, VOICED), ...pairs(30, VOICELESS, VOICED), chain(40, VOICED, VOICED)] },
  { legend: [NASAL], rows: [chain(42, NASAL, NASAL, NASAL)] },
  { legend: [SEMIVOWEL, LATERAL], rows: [chain(45, SEMIVOWEL, SEMIVOWEL, LATERAL)] },
]

/** The symbols of the given lesson groups, in the chart's order. A group may come as a digit text. */
export const inGroups = (items: PhoneticItem[], ...groups: number[]) =>
  items.filter(({ phoneme }) => groups.some((group) => String(group) === String(phoneme)))
