/** Ids are numbers; those that come from a page's parameters are numeric text. */
export type Id = number | string

/** Which page of a list, counted from 1. */
export type PageQuery = { pageNum: number; pageSize: number }
