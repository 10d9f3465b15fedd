import { files, importsOf } from './imports.ts'

/* Fails if there are circular imports. Imports of types and dynamic imports count, too. */

const visited = new Set<string>()

/** `importers` are the files through which `file` was reached. */
function checkImportsOf(file: string, importers: string[]) {
  if (importers.includes(file)) {
    console.error(`Imports run in a circle: ${[...importers.slice(importers.indexOf(file)), file].join(' → ')}`)
    process.exitCode = 1
  }
  if (visited.has(file)) return
  visited.add(file)
  for (const imported of importsOf(file)) checkImportsOf(imported, [...importers, file])
}

for (const file of files) checkImportsOf(file, [])
