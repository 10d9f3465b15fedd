import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs'
import { dirname, join } from 'node:path'
import ts from 'typescript'

/* Fails when imports run in a circle; those of types count, and so do pages that are loaded later. */

const files = ['src', 'backend', 'e2e', 'scripts']
  .flatMap((room) => readdirSync(room, { recursive: true, encoding: 'utf8' }).map((file) => join(room, file)))
  .filter((file) => /\.(ts|vue)$/.test(file))

const isFile = (path: string) => existsSync(path) && statSync(path).isFile()

function importsOf(file: string) {
  const text = readFileSync(file, 'utf8')
  const code = file.endsWith('.vue') ? (text.match(/(?<=<script[^>]*>).*?(?=<\/script>)/gs) ?? []).join('\n') : text
  return ts
    .preProcessFile(code)
    .importedFiles.map(({ fileName }) => fileName)
    .filter((name) => /^(@\/|\.)/.test(name))
    .map((name) => (name.startsWith('@/') ? join('src', name.slice(2)) : join(dirname(file), name)))
    .flatMap((path) => [path, `${path}.ts`, `${path}/index.ts`].find(isFile) ?? [])
    .filter((path) => files.includes(path))
}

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
