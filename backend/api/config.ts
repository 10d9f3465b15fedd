import type { AppPackageConfig } from '@/api/config'
import { Group } from '../group'
import { nextUpdateFor } from '../updates'
import { version } from '../../package.json'

export const config = new Group('/api/public/config')

config.guest.get('/selectAppPackageNew', ({ context }): AppPackageConfig => {
  const next = nextUpdateFor(context.req.header('authorization'))
  return { configCode: next?.version ?? version, installationPackageAddress: next?.address ?? '', classroomVideoSwitch: true }
})

/** The app also asks at the API's own address whether there is something new for it. */
export const updates = new Group('')

updates.guest.get('/', ({ context }) => nextUpdateFor(context.req.header('authorization'))?.offer ?? { update: false })
