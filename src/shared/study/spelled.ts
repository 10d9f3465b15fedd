const normalise = (text: string) => text.trim().toLowerCase()

/** Whether the child has typed the word correctly. Upper case and spaces at the ends don't matter. */
export const isSpelled = (typed: string, word: string) => normalise(typed) === normalise(word)
