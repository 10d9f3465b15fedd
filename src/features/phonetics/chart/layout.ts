import type { PhoneticItem } from '@/api/phonetic'

/* The fixed layout of the chart. A slot is an index in the list of symbols that the server returns. */

export interface Category {
  label: string
  /** Background of the cards that are not selected. Without it, they are white with a border. */
  rest?: string
  /** Background of the selected card. */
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

/** The index is the symbol's `itemType`. */
export const CATEGORIES: Category[] = [LONG, SHORT, DIPHTHONG, VOICELESS, VOICED, NASAL, SEMIVOWEL, LATERAL]

export interface Card {
  slot: number
  category: Category
  /** A line connects the card with the one above it, or with the one on its left. */
  joined?: 'above' | 'left'
}

export interface Block {
  legend: Category[]
  /** Each row has five columns. Further cards wrap. */
  rows: Card[][]
}

const cards = (first: number, count: number, category: Category, joined?: Card['joined']) =>
  Array.from({ length: count }, (_, index): Card => ({ slot: first + index, category, joined }))

/** Returns two rows of five cards. Each card of the second row is connected with the one above it. */
const pairs = (first: number, upper: Category, lower: Category) => [cards(first, 5, upper), cards(first + 5, 5, lower, 'above')]

/** Returns a row in which each card is connected with the next one. */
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

/** Returns the symbols of some lesson groups. The server may send the group as a number or as text. */
export const symbolsOfGroups = (items: PhoneticItem[], ...groups: number[]) =>
  items.filter(({ phoneme }) => groups.some((group) => String(group) === String(phoneme)))
