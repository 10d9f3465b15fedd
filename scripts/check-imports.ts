import { files, importsOf } from './imports.ts'

/* Fails if there are circular imports, or if the back-end imports a module that only a browser can load. */

const visited = new Set<string>()

/** `importers` are the files through which `file` was reached. Imports of types and dynamic imports count, too. */
function findCircles(file: string, importers: string[]) {
  if (importers.includes(file)) {
    console.error(`Imports run in a circle: ${[...importers.slice(importers.indexOf(file)), file].join(' → ')}`)
    process.exitCode = 1
  }
  if (visited.has(file)) return
  visited.add(file)
  for (const imported of importsOf(file)) findCircles(imported, [...importers, file])
}

for (const file of files) findCircles(file, [])

// Node can't load components and `import.meta.env`. If the back-end imports a module of the app that needs them, it crashes at its start.
for (const file of ['app', 'controls', 'demo', 'server']) await import(`../backend/${file}.ts`)
