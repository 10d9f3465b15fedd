import type { PostalAddress } from '@/api/parent'
import { Group, paged } from '../group'
import { Refusal } from '../refusal'
import { keepForEachParent, nextId, type Parent } from '../state'

interface Addresses {
  addresses: PostalAddress[]
}

declare module '../state' {
  interface Parent extends Addresses {}
}

keepForEachParent<Addresses>(() => ({ addresses: [] }))

/** Postal addresses. The writes answer 1 on success. */
export const addresses = new Group('/parent')

const TEXTS = ['name', 'phone', 'detailedAddress', 'province', 'city', 'area', 'provinceName', 'cityName', 'areaName'] as const

function change(parent: Parent, address: PostalAddress, body: Partial<PostalAddress>) {
  for (const field of TEXTS) if (typeof body[field] === 'string') address[field] = body[field]
  if (body.isDefault === undefined) return
  if (body.isDefault) for (const other of parent.addresses) other.isDefault = 0
  address.isDefault = body.isDefault ? 1 : 0
}

addresses.get('/selectUserAddress', ({ parent, query }) =>
  paged(
    [...parent.addresses].sort((one, other) => other.isDefault - one.isDefault),
    query,
  ),
)

addresses.post<Partial<PostalAddress>>('/insertUserAddress', ({ parent, body }) => {
  if (!body.name || !body.phone || !body.detailedAddress) throw new Refusal('请填写完整的收货地址')
  const empty = Object.fromEntries(TEXTS.map((field) => [field, ''])) as Pick<PostalAddress, (typeof TEXTS)[number]>
  const address: PostalAddress = { ...empty, id: nextId(), userId: parent.id, isDefault: 0 }
  change(parent, address, body)
  parent.addresses.push(address)
  return 1
})

addresses.post<Partial<PostalAddress>>('/updateUserAddress', ({ parent, body }) => {
  const address = parent.addresses.find(({ id }) => id === Number(body.id))
  if (!address) throw new Refusal('没有找到这个地址')
  change(parent, address, body)
  return 1
})

addresses.post('/deleteUserAddress', ({ parent, query }) => {
  const others = parent.addresses.filter(({ id }) => id !== Number(query.id))
  if (others.length === parent.addresses.length) throw new Refusal('没有找到这个地址')
  parent.addresses = others
  return 1
})
