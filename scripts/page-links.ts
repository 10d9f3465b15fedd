import { readFileSync } from 'node:fs'
import { dirname } from 'node:path'
import type { Plugin } from 'vite'
import { importsOf } from './imports.ts'
import { readRouteTable } from './route-table.ts'

const ADDRESS = /(?<=['"`]\/?)[\w-]+(\/[\w-]+)+(?=['"`?$])/g

/** Whatever reads like a page's address in the files of its feature that `page` is made of. */
function addressesIn(page: string) {
  const files = new Set([page])
  for (const file of files) for (const next of importsOf(file)) if (next.startsWith('src/features/')) files.add(next)
  return [...files].flatMap((file) => readFileSync(file, 'utf8').match(ADDRESS) ?? [])
}

/** For each route, where a tap on its page is likely to lead: to the pages that it names, those of its folder, and from a tab to the others. */
export function readPageLinks() {
  const table = readRouteTable()
  const links = table.map((page) => {
    const named = addressesIn(page.file)
    const next = table.filter(({ path, tab }) => named.includes(path) || dirname(path) === dirname(page.path) || (tab && page.tab))
    return [page.path, next.filter((other) => other !== page).map(({ path }) => path)] as const
  })
  return Object.fromEntries(links)
}

const MODULE = 'virtual:page-links'

/** Gives the app that list, so that nobody has to keep it by hand. */
export const pageLinks: Plugin = {
  name: 'page-links',
  resolveId: (id) => (id === MODULE ? `\0${MODULE}` : undefined),
  load: (id) => (id === `\0${MODULE}` ? `export default ${JSON.stringify(readPageLinks())}` : undefined),
}
