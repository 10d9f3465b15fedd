/*
 * How questions are written down. Texts may hold HTML, and TeX between dollar signs; a blank of a school
 * subject holds bare TeX. A sign "<" stands as "&lt;" or, as teachers type it, as it is.
 */

export type Layout = 'choice' | 'choices' | 'judgment' | 'blanks' | 'composite'

export interface Draft {
  layout: Layout
  title: string
  analysis: string
  /** The right options, what belongs in each blank, or "1" for a true statement and "0" for a false one. */
  right: string[]
  /** The other options, or what a child who slips gives instead. */
  wrong: string[]
  parts?: Draft[]
}

/** Makes a question from a whole number of 2 or more, so that one pattern gives many, each with its answer worked out. */
export type Pattern = (n: number) => Draft

export interface PointPlan {
  /** 1 to 5. */
  difficulty: number
  patterns: Pattern[]
  /** For a long paper of quick sums. */
  drill?: Pattern
}

/** A book's chapters by name, and in each its points of knowledge by name. */
export type BookPlan = Record<string, Record<string, PointPlan>>

type Value = string | number
const texts = (values: Value | Value[]) => [values].flat().map(String)

const draft =
  (layout: Layout) =>
  (title: string, right: Value | Value[], wrong: Value | Value[], analysis: string): Draft => ({
    layout,
    title,
    analysis,
    right: texts(right),
    wrong: texts(wrong),
  })

export const choice = draft('choice')
export const choices = draft('choices')
export const blanks = draft('blanks')
export const judgment = (title: string, isTrue: boolean, analysis: string) => draft('judgment')(title, +isTrue, +!isTrue, analysis)
export const composite = (title: string, ...parts: Draft[]): Draft => ({ ...draft('composite')(title, [], [], ''), parts })

export const point = (difficulty: number, ...patterns: Pattern[]): PointPlan => ({ difficulty, patterns })

/** For questions that have no numbers to vary. */
export const fixed = (difficulty: number, ...drafts: Draft[]) => point(difficulty, ...drafts.map((draft) => () => draft))

/** One blank for words. */
export const written = (title: string, right: string, slip: string, analysis: string) =>
  blanks(title, `\\text{${right}}`, `\\text{${slip}}`, analysis)

export const GAP = '（\u3000\u3000）'
