/*
 * Serves the postal addresses of the signed-in parent and passes each change, with that parent, to
 * the shop rules. Region codes are converted in both directions: withNumericCodes on the way to
 * the app, withTextCodes before anything is stored.
 */
import type { PostalAddress } from '@/api/parent'
import { withTextCodes } from '@/api/regionCodes'
import { withNumericCodes } from '../content/regions'
import { EndpointGroup, paged } from '../endpointGroup'
import { addAddress, addressesOf, changeAddress, deleteAddress } from '../rules/shop/addresses'

/** Postal addresses. */
export const addresses = new EndpointGroup('/parent')

/**
 * The app receives this number as `data` after an insert, update or delete.
 */
const DONE = 1

addresses.get('/selectUserAddress', ({ parent, query }) => paged(addressesOf(parent).map(withNumericCodes), query))

addresses.post<Partial<PostalAddress>>('/insertUserAddress', ({ parent, body }) => {
  addAddress(parent, withTextCodes(body))
  return DONE
})

addresses.post<Partial<PostalAddress>>('/updateUserAddress', ({ parent, body }) => {
  changeAddress(parent, withTextCodes(body))
  return DONE
})

addresses.post('/deleteUserAddress', ({ parent, query }) => {
  deleteAddress(parent, query.id)
  return DONE
})
