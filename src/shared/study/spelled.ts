const plain = (text: string) => text.trim().toLowerCase()

/** Whether what was typed spells the word. Case and blanks at the ends don't count; all else does. */
export const isSpelled = (typed: string, word: string) => plain(typed) === plain(word)
