import { Hono } from 'hono'
import type { UpdateOffer } from '@/api/config'
import { visitorOf } from './sessions'

/*
 * Updates of the app. There are none, unless a test announces one to its own parent. The package is
 * then under its address on the static-file host.
 */

interface NextUpdate {
  /** Newest version that the home page is told. Without it the page's own check finds nothing. */
  version?: string
  /** Where the package lies, on the static-file host. */
  address: string
  /** What the second check answers, at the API's own address. */
  offer?: UpdateOffer
  /** Of the package: bytes, the status it comes with, and how long it takes, in milliseconds. */
  size: number
  status: number
  duration: number
}

const announced = new Map<number, NextUpdate>()

export function nextUpdateFor(authorization?: string) {
  const parent = visitorOf(authorization)
  return parent && announced.get(parent.id)
}

const STEPS = 10

/** The drawn phone reads a package's version from its manifest; blanks fill it up. It comes in steps, so that its progress can be seen. */
function packageStream({ size, duration, version = '9.0.0' }: NextUpdate) {
  const body = new TextEncoder().encode(JSON.stringify({ version }).padEnd(size))
  let sent = 0
  return new ReadableStream<Uint8Array>({
    async pull(controller) {
      await new Promise((resolve) => setTimeout(resolve, duration / STEPS))
      const step = Math.min(Math.ceil(size / STEPS), size - sent)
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
  if (update.status !== 200) return new Response('no package', { status: update.status })
  return new Response(packageStream(update), {
    headers: { 'Content-Type': 'application/octet-stream', 'Content-Length': String(update.size) },
  })
})

/** What browser tests set of the account. */
export const accountControls = new Hono()

/** Announces an update to one parent; a body with nothing but `parentId` takes it back. */
accountControls.post('/update', async (context) => {
  type Wanted = Partial<Omit<NextUpdate, 'offer'>> & { parentId: number; name?: string; offer?: Partial<UpdateOffer> }
  const { parentId, name = 'lumetta.wgt', offer, ...wanted } = await context.req.json<Wanted>()
  announced.delete(parentId)
  if (!offer && !wanted.version) return context.json({})
  const address = `packages/${parentId}/${name}`
  const downUrl = `${new URL(context.req.url).origin}/files/${address}`
  const next = { address, size: 200_000, status: 200, duration: 500, ...wanted, offer: offer && { update: true, downUrl, ...offer } }
  announced.set(parentId, next)
  return context.json(next)
})
