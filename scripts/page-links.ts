import { readFileSync } from 'node:fs'
import { dirname } from 'node:path'
import type { Plugin } from 'vite'
import { importsOf } from './imports.ts'
import { readRouteTable } from './route-table.ts'

/** Matches texts that may be the path of a page, as in '/pk/game?pkModal=quick'. */
const PAGE_PATH = /(?<=['"`]\/?)[\w-]+(\/[\w-]+)+(?=['"`?$])/g

/** Returns all page paths in the code of a page. That is the page's file, and the files of its feature that it imports. */
function pagePathsIn(pageFile: string) {
  const files = new Set([pageFile])
  // Files that are added here are visited by the same loop.
  for (const file of files) for (const imported of importsOf(file)) if (imported.startsWith('src/features/')) files.add(imported)
  return [...files].flatMap((file) => readFileSync(file, 'utf8').match(PAGE_PATH) ?? [])
}

/**
 * Returns for each page the pages that the user is likely to open from it: those whose path its code contains, those whose path is in
 * the same folder and, for a tab, the other tabs.
 */
export function readPageLinks() {
  const table = readRouteTable()
  const links = table.map((page) => {
    const linkedPaths = pagePathsIn(page.file)
    const linkedPages = table.filter(
      ({ path, tab }) => linkedPaths.includes(path) || dirname(path) === dirname(page.path) || (tab && page.tab),
    )
    return [page.path, linkedPages.filter((other) => other !== page).map(({ path }) => path)] as const
  })
  return Object.fromEntries(links)
}

const MODULE = 'virtual:page-links'

/** Provides the page links to the app as a module. With them, it loads the files of likely pages in advance. */
export const pageLinks: Plugin = {
  name: 'page-links',
  resolveId: (id) => (id === MODULE ? `\0${MODULE}` : undefined),
  load: (id) => (id === `\0${MODULE}` ? `export default ${JSON.stringify(readPageLinks())}` : undefined),
}
