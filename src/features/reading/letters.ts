/** The letter of an option: 1 is "A". */
export const letterOf = (order: number | string) => String.fromCharCode(64 + Number(order))
