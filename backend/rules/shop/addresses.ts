/*
 * Keeps the delivery addresses of a parent in that parent's own state. Adding and changing both
 * run through `update`, which checks the merged result before it writes, so a refusal leaves the
 * list as it was. At most one address is the default, and there may be none.
 */
import type { PostalAddress } from '@/api/parent'
import { Refusal } from '../../refusal'
import { addParentFields, nextId, type Parent } from '../../state'

interface Addresses {
  addresses: PostalAddress[]
}

declare module '../../state' {
  interface Parent extends Addresses {}
}

addParentFields<Addresses>(() => ({ addresses: [] }))

export type Consignee = Pick<PostalAddress, 'name' | 'phone' | 'detailedAddress'>

export function checkConsignee({ name, phone, detailedAddress }: Partial<Consignee>) {
  if (![name, phone, detailedAddress].every((text) => typeof text === 'string' && text.trim())) throw new Refusal('请填写完整的收货地址')
}

const TEXT_FIELDS = ['name', 'phone', 'detailedAddress', 'province', 'city', 'area', 'provinceName', 'cityName', 'areaName'] as const

/** Copies the sent fields to `address`. If it becomes the default, the previous default address no longer is. */
function update(parent: Parent, address: PostalAddress, sent: Partial<PostalAddress>) {
  // Checks the merged address, so a change may send only `city` if the stored name, phone and
  // detailed address are filled in.
  checkConsignee({ ...address, ...sent })
  // A sent `id` or `userId` is not copied.
  for (const field of TEXT_FIELDS) if (typeof sent[field] === 'string') address[field] = sent[field]
  if (sent.isDefault === undefined) return
  // Clears `address` too if it is already listed, so its own flag must be set afterwards.
  if (sent.isDefault) for (const other of parent.addresses) other.isDefault = 0
  address.isDefault = sent.isDefault ? 1 : 0
}

function addressOf({ addresses }: Parent, id: unknown) {
  // The id "12" finds 12; a missing id becomes NaN, which equals nothing.
  const address = addresses.find((known) => known.id === Number(id))
  if (!address) throw new Refusal('没有找到这个地址')
  return address
}

/** The default address comes first. */
export const addressesOf = ({ addresses }: Parent) => addresses.toSorted((one, other) => other.isDefault - one.isDefault)

export function addAddress(parent: Parent, sent: Partial<PostalAddress>) {
  const empty = Object.fromEntries(TEXT_FIELDS.map((field) => [field, ''])) as Pick<PostalAddress, (typeof TEXT_FIELDS)[number]>
  const address: PostalAddress = { ...empty, id: nextId(), userId: parent.id, isDefault: 0 }
  update(parent, address, sent)
  parent.addresses.push(address)
}

export const changeAddress = (parent: Parent, sent: Partial<PostalAddress>) => update(parent, addressOf(parent, sent.id), sent)

export function deleteAddress(parent: Parent, id: unknown) {
  // `addressOf` throws for an unknown id; otherwise index -1 would remove the last address.
  parent.addresses.splice(parent.addresses.indexOf(addressOf(parent, id)), 1)
}
