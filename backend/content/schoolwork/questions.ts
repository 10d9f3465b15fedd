/*
 * Functions for writing questions. Texts may contain HTML, and TeX between dollar signs. The answers to blanks in a school subject are
 * TeX without dollar signs. Some texts have a plain "<" in place of "&lt;", because teachers type it so and the app has to show it.
 */

export type Layout = 'choice' | 'choices' | 'judgment' | 'blanks' | 'composite'

/** A question without its id. */
export interface Draft {
  layout: Layout
  title: string
  analysis: string
  /** The right options, the right text for each blank, or "1" for a true statement and "0" for a false one. */
  right: string[]
  /** The wrong options. If there are no options, a child's wrong answer: a text for each blank, or "1" or "0" for a statement. */
  wrong: string[]
  parts?: Draft[]
}

/** Returns a question. Its numbers vary with `n`, a whole number from 2 on. Questions without numbers ignore `n`. */
export type Pattern = (n: number) => Draft

export interface PointPlan {
  /** 1 to 5. */
  difficulty: number
  patterns: Pattern[]
  /** The pattern for papers with many quick sums. */
  drill?: Pattern
}

/** The chapters of a book by name, and in each its points of knowledge by name. */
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

/** A point of knowledge whose questions are always the same. */
export const fixed = (difficulty: number, ...drafts: Draft[]) => point(difficulty, ...drafts.map((draft) => () => draft))

/** A question with one blank for words. */
export const textBlank = (title: string, right: string, wrong: string, analysis: string) =>
  blanks(title, `\\text{${right}}`, `\\text{${wrong}}`, analysis)

/** Stands in a title where the answer is missing. */
export const GAP = '（\u3000\u3000）'
