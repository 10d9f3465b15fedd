import { readFileSync } from 'node:fs'

const fileIn = (text: string) => /'@\/(features\/[^']+)'/.exec(text)?.[1]

/** The app's pages, read from the text of its table: the table imports components, which only the app's own build can load. */
export function readRouteTable() {
  const [imports = '', ...declarations] = readFileSync('src/app/routes.ts', 'utf8').split(/^ {2}(?=(?:ownBar|titled)\()/m)
  return declarations.map((text) => ({
    path: /'([^']+)'/.exec(text)![1]!,
    // The entry page alone is imported at the top.
    file: `src/${fileIn(text) ?? fileIn(imports)}`,
    tab: text.includes('tab: true'),
  }))
}
