import { blanks, choice, GAP } from './questions'

/* How sums are written, with their results worked out. */

export const frac = (above: number | string, below: number | string) => `\\dfrac{${above}}{${below}}`
export const root = (of: number | string) => `\\sqrt{${of}}`
export const system = (first: string, second: string) => `$\\begin{cases} ${first} \\quad ① \\\\ ${second} \\quad ② \\end{cases}$`
export const TIMES = ' \\times '
export const OVER = ' \\div '

/** A choice among numbers near the result; `working` leads up to it. */
export const pick = (title: string, result: number, working: string, step = 1) =>
  choice(title, `$${result}$`, [-1, 1, 2].map((steps) => `$${result + steps * step}$`), `$${working}=${result}$。`)

export const fill = (title: string, result: number, working: string, hint = '') =>
  blanks(title, result, result + (result > 100 ? 10 : 1), `${hint}$${working}=${result}$。`)

export const calculate = (sum: string, result: number, working = sum) => fill(`计算：$${sum}=$${GAP}。`, result, working)
