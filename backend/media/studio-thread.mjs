// A thread starts without the loader for TypeScript that the main one was given.
import { register } from 'tsx/esm/api'

register()
await import('./studio.ts')
