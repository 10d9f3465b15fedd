import { files, importsOf } from './imports.ts'

/* Fails when imports run in a circle; those of types count, and so do pages that are loaded later. */

const seen = new Set<string>()

function follow(file: string, way: string[]) {
  if (way.includes(file)) {
    console.error(`Imports run in a circle: ${[...way.slice(way.indexOf(file)), file].join(' → ')}`)
    process.exitCode = 1
  }
  if (seen.has(file)) return
  seen.add(file)
  for (const next of importsOf(file)) follow(next, [...way, file])
}

for (const file of files) follow(file, [])
