import type { Route } from './routes'

/** A page for tests: declared, but with nothing on it. */
export const emptyPage = (path: string, tab = false): Route => ({
  path,
  tab,
  load: async () => ({ default: {} }),
  ownBar: true,
  title: path,
  barColor: '',
  titleColor: '',
  background: '',
  scrolls: true,
  pullsDown: false,
  shares: false,
})
