/*
 * Answers the app's two checks for updates. Both are open to guests and find the announced update
 * by the authorization header, so the same request can get different answers for different
 * parents.
 */
import type { AppPackageConfig } from '@/api/config'
import { EndpointGroup } from '../endpointGroup'
import { nextUpdateFor } from '../updates'
import { version } from '../../package.json'

export const config = new EndpointGroup('/api/public/config')

config.guest.get('/selectAppPackageNew', ({ context }): AppPackageConfig => {
  const next = nextUpdateFor(context.req.header('authorization'))
  // With no update announced, the app gets the back-end's own package version and an empty
  // address.
  return { configCode: next?.version ?? version, installationPackageAddress: next?.address ?? '', classroomVideoSwitch: true }
})

/** The app's second check for updates. It goes to the API's own address, "/oku-api/". */
export const updates = new EndpointGroup('')

updates.guest.get('/', ({ context }) => nextUpdateFor(context.req.header('authorization'))?.offer ?? { update: false })
