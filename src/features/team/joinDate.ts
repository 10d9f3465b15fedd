/** Returns month and day of a time of the server: "2026-03-05 12:00:00" → "03-05". */
export const joinDateOf = (createTime?: string | number | null) => String(createTime ?? '').slice(5, 10)
