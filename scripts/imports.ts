import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs'
import { dirname, join } from 'node:path'
import ts from 'typescript'

/** The source files of the project. */
export const files = ['src', 'backend', 'e2e', 'scripts']
  .flatMap((folder) => readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => join(folder, file)))
  .filter((file) => /\.(ts|vue)$/.test(file))

const isFile = (path: string) => existsSync(path) && statSync(path).isFile()

/** Returns the project's own files that `file` imports. Imports of types and dynamic imports count, too. */
export function importsOf(file: string) {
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
