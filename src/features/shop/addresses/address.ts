import type { PostalAddress } from '@/api/parent'
import { getStored, store } from '@/phone/storage'
import type { UserProfile } from '@/store/account'

/** An address as the list holds it and hands it on. */
export type AddressRow = Omit<PostalAddress, 'isDefault'> & { isDefault: boolean | 0 | 1 }

export const fullAddressOf = ({ provinceName, cityName, areaName, detailedAddress }: AddressRow) =>
  [provinceName, cityName, areaName, detailedAddress].join('')

const PICKED = 'selectedAddress'

export const pickAddress = (address: AddressRow) => store(PICKED, address)

/** The pick outlives a sign-out, and is nothing to the next parent on this phone. */
export function pickedAddressOf({ id }: Pick<UserProfile, 'id'>) {
  const picked = getStored(PICKED)
  if (!picked || typeof picked !== 'object') return
  const address = picked as AddressRow
  return address.userId == null || String(address.userId) === String(id) ? address : undefined
}
