import type { Server } from 'node:http'
import { Hono } from 'hono'

/** The speech-evaluation service. */
export function serveSpeech(_server: Server) {}

/** What browser tests set of it. */
export const speechControls = new Hono()
