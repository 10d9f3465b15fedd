import { readFileSync } from 'node:fs'

const fileIn = (text: string) => /'@\/(features\/[^']+)'/.exec(text)?.[1]

/** Returns the pages of the app. Reads the text of the route table: scripts can't import it, as it imports Vue components. */
export function readRouteTable() {
  const [imports = '', ...declarations] = readFileSync('src/app/routes.ts', 'utf8').split(/^ {2}(?=(?:ownBar|titled)\()/m)
  return declarations.map((text) => ({
    path: /'([^']+)'/.exec(text)![1]!,
    // The home page has no dynamic import in its declaration: it is imported at the top of the file.
    file: `src/${fileIn(text) ?? fileIn(imports)}`,
    tab: text.includes('tab: true'),
  }))
}
