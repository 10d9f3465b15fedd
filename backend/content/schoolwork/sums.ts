import { blanks, choice, GAP } from './questions'

/*
 * Functions for writing formulas in TeX, and questions whose answer is a number. The parameter `working` is the calculation that the
 * explanation shows: "9+2" for the result 11.
 */

export const frac = (above: number | string, below: number | string) => `\\dfrac{${above}}{${below}}`
export const root = (of: number | string) => `\\sqrt{${of}}`
/** Two equations, numbered ① and ②. */
export const system = (first: string, second: string) => `$\\begin{cases} ${first} \\quad ① \\\\ ${second} \\quad ② \\end{cases}$`
export const TIMES = ' \\times '
export const DIVIDED_BY = ' \\div '

/** A choice between the result and three numbers near it. */
export const numberChoice = (title: string, result: number, working: string, step = 1) =>
  choice(title, `$${result}$`, [-1, 1, 2].map((steps) => `$${result + steps * step}$`), `$${working}=${result}$。`)

export const numberBlank = (title: string, result: number, working: string, hint = '') =>
  blanks(title, result, result + (result > 100 ? 10 : 1), `${hint}$${working}=${result}$。`)

export const calculation = (sum: string, result: number, working = sum) => numberBlank(`计算：$${sum}=$${GAP}。`, result, working)
