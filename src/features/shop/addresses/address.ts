import { fetchAddressList, type PostalAddress } from '@/api/parent'
import { getStored, store } from '@/phone/storage'
import type { UserProfile } from '@/store/account'

/** An address on the address list, which passes it to other pages. The list turns the server's `isDefault`, 0 or 1, into a boolean. */
export type AddressRow = Omit<PostalAddress, 'isDefault'> & { isDefault: boolean | 0 | 1 }

/** Returns all addresses of the parent, assuming that there are at most 100. */
export const savedAddresses = async () => (await fetchAddressList({ pageNum: 1, pageSize: 100 }))?.list ?? []

export const fullAddressOf = ({ provinceName, cityName, areaName, detailedAddress }: AddressRow) =>
  [provinceName, cityName, areaName, detailedAddress].join('')

const PICKED_ADDRESS_KEY = 'selectedAddress'

export const pickAddress = (address: AddressRow) => store(PICKED_ADDRESS_KEY, address)

/** Returns the picked address, unless another parent has picked it: it stays in the storage after a sign-out. */
export function pickedAddressOf({ id, userId }: Partial<UserProfile>) {
  const picked = getStored(PICKED_ADDRESS_KEY)
  if (!picked || typeof picked !== 'object') return
  const address = picked as AddressRow
  // A profile has two ids. The server may return either of them with the address.
  return address.userId == null || [id, userId].map(String).includes(String(address.userId)) ? address : undefined
}
