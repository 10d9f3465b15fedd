import { Hono } from 'hono'
import { drawPicture } from './pictures'

/** The asset store, the static-file host, the word pictures and the web site. */
export const media = new Hono()

media.get('/oss/*', (context) => {
  context.header('Cache-Control', 'max-age=3600')
  return context.body(drawPicture(context.req.path.replace(/^\/oss\//, '')), 200, { 'Content-Type': 'image/svg+xml' })
})
