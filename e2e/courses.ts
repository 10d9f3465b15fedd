import type { CourseItem } from '../backend/rules/courses/orders'
import type { Payment } from '../backend/rules/wallet/payments'

/** Returns the payment of a trial lesson whose form is not filled in yet: `app.signIn({ payments: [paidTrial(31)] })`. */
export const paidTrial = (id: number): Payment<CourseItem> => ({
  ...{ id, type: 1, title: '真人一对一体验课', method: 0, status: 1, cents: 29_90, walletCents: 0, ticket: `trial-${id}` },
  createTime: new Date().toLocaleString('sv'),
  item: {
    ...{ goodsId: 1, variantId: 12, images: 'images/courses/1-cover.png', goodsType: 0, courseType: 0, educationStage: 0 },
    ...{ subjectId: 402, subjectName: '小学数学', num: 1, studentName: '林小满', phone: '13800000001' },
  },
})
