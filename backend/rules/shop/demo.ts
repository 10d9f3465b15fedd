import dayjs from 'dayjs'
import type { Parent } from '../../state'
import { timeAfter } from '../clock'
import { addDays, today } from '../ledger'
import { addAddress } from './addresses'
import { giftOf } from './goods'
import { placeOrder, rejectOrder } from './orders'

const HOME = {
  name: '小满妈妈',
  ...{ province: '330000', city: '330100', area: '330106' },
  ...{ provinceName: '浙江省', cityName: '杭州市', areaName: '西湖区' },
  detailedAddress: '星光路 18 号萤火小区 3 幢 502 室',
}

const GRANDMOTHER = {
  name: '小满外婆',
  phone: '13800000018',
  ...{ province: '320000', city: '320500', area: '320508' },
  ...{ provinceName: '江苏省', cityName: '苏州市', areaName: '姑苏区' },
  detailedAddress: '月牙巷 6 号',
}

/** Each order is reviewed a day after it was placed. So these are completed, rejected, shipped, approved and still in review. */
const ORDERS = [
  { daysAgo: 14, giftId: 1, count: 2 },
  { daysAgo: 8, giftId: 9, count: 1, rejection: '这批笔袋未通过质检，学币已退回，欢迎稍后再兑换。' },
  { daysAgo: 3, giftId: 5, count: 1 },
  { daysAgo: 1, giftId: 3, count: 1 },
  { daysAgo: 0, giftId: 7, count: 1 },
]

/** Adds two addresses, and an order in every state. The stock, which all parents share, doesn't shrink. */
export function demoShop(parent: Parent) {
  const { phone } = parent
  addAddress(parent, { ...HOME, phone, isDefault: 1 })
  addAddress(parent, GRANDMOTHER)
  const consignee = { name: HOME.name, phone, detailedAddress: HOME.provinceName + HOME.cityName + HOME.areaName + HOME.detailedAddress }
  for (const { daysAgo, giftId, count, rejection } of ORDERS) {
    const day = addDays(today(), -daysAgo)
    const order = placeOrder(parent, giftOf(giftId), count, consignee, day)
    order.reviewedAt = dayjs()
      .subtract(daysAgo - 1, 'day')
      .valueOf()
    if (rejection) rejectOrder(parent, order, rejection, addDays(day, 1))
  }
}

/** Demo data books all coins of a day at the same time. This moves the entries apart, each to some minutes before the next. */
export function spreadCoinLog({ coinLog }: Parent) {
  coinLog.sort((one, other) => one.time.localeCompare(other.time))
  for (let index = coinLog.length - 2; index >= 0; index--) {
    const [entry, next] = [coinLog[index]!, coinLog[index + 1]!]
    const midnight = `${entry.time.slice(0, 10)} 00:00:00`
    const earlier = timeAfter(next.time, -(100 + ((index * 137) % 300)), 'second')
    if (earlier < entry.time) entry.time = earlier < midnight ? midnight : earlier
  }
}
