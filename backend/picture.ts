import type { Context } from 'hono'
import { Refusal } from './group'
import { keepUpload } from './media/uploads'

/** Keeps the picture that a form brings in `field`; gives its path on the static-file host. */
export async function receivePicture(context: Context, field: string) {
  const file = (await context.req.parseBody())[field]
  const path = file instanceof File ? keepUpload(new Uint8Array(await file.arrayBuffer()), file.type) : undefined
  if (!path) throw new Refusal('请上传图片文件')
  return { path }
}
