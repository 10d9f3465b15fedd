import { fetchAddressList, type PostalAddress } from '@/api/parent'
import { getStored, store } from '@/phone/storage'
import type { UserProfile } from '@/store/account'

/** An address as the list holds it and hands it on. */
export type AddressRow = Omit<PostalAddress, 'isDefault'> & { isDefault: boolean | 0 | 1 }

/** All of them: nobody has more. */
export const savedAddresses = async () => (await fetchAddressList({ pageNum: 1, pageSize: 100 }))?.list ?? []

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
