/** The month and day of a record's time, "03-05"; empty without one. */
export const joinDateOf = (createTime?: string | number | null) => String(createTime ?? '').slice(5, 10)
