/*
 * Turns an entry of the balance log into its title and signed amount.
 */
import type { PointLogItem } from '@/api/points'

const TITLES: Record<number, string> = {
  5: '手动调整',
  7: '发起提现申请',
  8: '提现撤销',
  12: '创建余额兑换码',
  13: '使用余额兑换码',
  14: '提现成功',
  15: '提现失败',
  16: '微信充值余额',
  17: '退款',
  18: '购买课程余额组合支付',
  19: '余额购买课程',
}

export const getPointTitle = (type: number) => TITLES[type] ?? '余额奖励'

/**
 * A negative change brings its own minus, and 0 stays without a sign.
 */
export const changeTextOf = ({ changePoint }: PointLogItem) => (changePoint > 0 ? `+${changePoint}` : changePoint)
