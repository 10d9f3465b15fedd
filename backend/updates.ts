import { Hono } from 'hono'
import type { UpdateOffer } from '@/api/config'
import { visitorOf } from './sessions'

/*
 * Updates of the app. There are none, unless a browser test announces one to its own parent. The app checks for updates twice: the
 * home page asks for the newest version, and another request goes to the API's own address, "/oku-api/".
 */

interface NextUpdate {
  /** The newest version, for the check of the home page. Without it, that check finds no update. */
  version?: string
  /** Path of the package on the static-file host. */
  address: string
  /** The answer to the check at the API's own address. */
  offer?: UpdateOffer
  /** Size of the package in bytes. */
  size: number
  /** How long the download takes, in milliseconds. */
  duration: number
}

const announced = new Map<number, NextUpdate>()

export function nextUpdateFor(authorization?: string) {
  const parent = visitorOf(authorization)
  return parent && announced.get(parent.id)
}

const DOWNLOAD_STEPS = 10

/** Returns a package that contains only its version and blanks. It is sent in steps, so that the app shows the progress. */
function packageStream({ size, duration, version = '9.0.0' }: NextUpdate) {
  const body = new TextEncoder().encode(JSON.stringify({ version }).padEnd(size))
  let sent = 0
  return new ReadableStream<Uint8Array>({
    async pull(controller) {
      await new Promise((resolve) => setTimeout(resolve, duration / DOWNLOAD_STEPS))
      const step = Math.min(Math.ceil(size / DOWNLOAD_STEPS), size - sent)
      if (step) controller.enqueue(body.slice(sent, sent + step))
      sent += step
      if (sent >= size) controller.close()
    },
  })
}

export const packages = new Hono()

packages.get('/:parentId/:name', (context) => {
  const update = announced.get(Number(context.req.param('parentId')))
  if (!update) return context.notFound()
  return new Response(packageStream(update), {
    headers: { 'Content-Type': 'application/octet-stream', 'Content-Length': String(update.size) },
  })
})

/** Endpoints for browser tests. */
export const accountControls = new Hono()

/** Announces an update to one parent. With only a `parentId` in the body, withdraws the update. */
accountControls.post('/update', async (context) => {
  type Body = Partial<Omit<NextUpdate, 'offer'>> & { parentId: number; name?: string; offer?: Partial<UpdateOffer> }
  const { parentId, name = 'lumetta.wgt', offer, ...fields } = await context.req.json<Body>()
  announced.delete(parentId)
  if (!offer && !fields.version) return context.json({})
  const address = `packages/${parentId}/${name}`
  const downUrl = `${new URL(context.req.url).origin}/files/${address}`
  const next = { address, size: 200_000, duration: 500, ...fields, offer: offer && { update: true, downUrl, ...offer } }
  announced.set(parentId, next)
  return context.json(next)
})
