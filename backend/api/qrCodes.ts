import { EndpointGroup } from '../endpointGroup'
import { renderPageQrCode } from '../media/qr'

/** QR codes with which a parent invites others. The answer is not JSON, but the base64 text of a PNG. */
export const qrCodes = new EndpointGroup('/parent')

/** The pages that the codes open. */
const PAGES = {
  '/createOpenLink': 'pages/index/index',
  '/createOpenLinkApp': 'pages/index/index',
  // The request does not name the course, so the code opens the list of all courses.
  '/createCourseGoodsLink': 'pages/elegance/elegance',
}

for (const [path, page] of Object.entries(PAGES))
  qrCodes.get(path, async ({ parent, context }) => context.text(await renderPageQrCode(`${page}?inviterId=${parent.id}`, context.req.url)))
