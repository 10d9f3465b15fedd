import { Group } from '../group'
import { codeToPage } from '../media/qr'

/** A parent's invitations as QR codes. They are answered as bare text. */
export const qrCodes = new Group('/parent')

const LANDINGS = {
  '/createOpenLink': 'pages/index/index',
  '/createOpenLinkApp': 'pages/index/index',
  // No product is named: this tab lists them all.
  '/createCourseGoodsLink': 'pages/elegance/elegance',
}

for (const [path, landing] of Object.entries(LANDINGS))
  qrCodes.get(path, async ({ parent, context }) => context.text(await codeToPage(`${landing}?inviterId=${parent.id}`, context.req.url)))
