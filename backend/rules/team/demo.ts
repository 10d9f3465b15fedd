import dayjs from 'dayjs'
import type { MemberRole } from '@/api/parent'
import { avatarOf } from '../../media/pictures/content'
import { newParent, nextId, state, type Parent } from '../../state'
import { classmates, madeUpPhone, shareDone } from '../classmates'
import { addPastCourseOrder } from '../courses/orders'
import { addStudy, DAY, daysAgo } from '../ledger'
import { demoSignIns } from '../signIns'
import { addInvitation, invitationsBy } from './invitations'
import { rewardInviter } from './teams'

function newFriend(name: string, index: number, roleId: MemberRole = 1) {
  const friend = newParent(madeUpPhone(188, nextId()))
  Object.assign(friend.profile, { name, nickname: name, imagePath: avatarOf(index), roleId })
  return friend
}

interface Family {
  child: string
  role: MemberRole
  joined: number
  /** Class hours bought; one is a trial lesson. */
  hours: number
  brought?: Family[]
}

/** Ten friends make one team and the better part of the next. */
const FAMILIES: Family[] = [
  {
    ...{ child: '晨晨', role: 3, joined: 68, hours: 24 },
    brought: [
      { child: '阿哲', role: 3, joined: 50, hours: 12 },
      { child: '圆圆', role: 2, joined: 33, hours: 8 },
      { child: '天天', role: 1, joined: 9, hours: 1 },
    ],
  },
  { child: '小鹿', role: 2, joined: 61, hours: 16 },
  { child: '多多', role: 2, joined: 47, hours: 8 },
  { child: '米米', role: 1, joined: 38, hours: 1 },
  { child: '航航', role: 2, joined: 29, hours: 12 },
  { child: '小葵', role: 1, joined: 20, hours: 1 },
  { child: '言言', role: 3, joined: 17, hours: 16, brought: [{ child: '布丁', role: 2, joined: 6, hours: 4 }] },
  { child: '跳跳', role: 2, joined: 13, hours: 8 },
  { child: '苗苗', role: 1, joined: 10, hours: 1 },
  { child: '橙橙', role: 2, joined: 5, hours: 4 },
]

const ENGLISH_TRIAL = 11
const ENGLISH = 21
const DAYS_OF_STUDY = 5

/** Each has bought a course on the inviter's word, and has a few days of study and sign-ins to look at. */
function bring(inviter: Parent, families: Family[]) {
  for (const [index, { child, role, joined, hours, brought = [] }] of families.entries()) {
    const friend = newFriend(`${child}${index % 3 === 2 ? '爸爸' : '妈妈'}`, joined, role)
    const student = { id: nextId(), name: child, phone: friend.phone, formal: true, isDefault: true }
    friend.students.push(student)
    const variantId = hours === 1 ? ENGLISH_TRIAL : ENGLISH
    addPastCourseOrder(friend, daysAgo(joined), { variantId, num: hours, student, inviterId: inviter.id })
    for (let ago = 1; ago <= DAYS_OF_STUDY; ago++) {
      const newWords = 2 + ((joined + ago * 3) % 7)
      addStudy(friend, { newWords, seconds: newWords * 70 }, daysAgo(ago))
    }
    demoSignIns(friend)
    bring(friend, brought)
  }
}

/** How many friends the keener classmates bring in a month, the first of them on its first day. */
const FRIENDS_A_MONTH = [9, 8, 6, 5, 5, 4, 3, 3, 2, 2, 1, 1]
/** So many are made up, at first and after a long rest of the server. */
const MONTHS = 3

/** The classmates go on inviting: who is due by now and has not come yet comes. */
export function letClassmatesInvite() {
  if (!state.classmateIds.length) return
  const people = classmates()
  for (const [rank, count] of FRIENDS_A_MONTH.entries()) {
    const inviter = people[(rank * 7) % people.length]!
    const made = invitationsBy(inviter.id)
    for (let ago = MONTHS - 1; ago >= 0; ago--) {
      const month = dayjs().startOf('month').subtract(ago, 'month')
      const brought = made.filter(({ time }) => month.isSame(time, 'month')).length
      const days = Array.from({ length: count }, (_, index) => month.date(1 + Math.floor((index * 28) / count)).format(DAY))
      for (const day of days.slice(brought)) if (shareDone(inviter, day)) rewardInviter(newFriend('', rank), inviter.id, day)
    }
  }
}

/** The rewards come to 18.80 yuan. One invitation is still open, and two have lapsed. */
export function demoTeam(parent: Parent) {
  bring(parent, FAMILIES)
  addInvitation(parent, newFriend('小宇爸爸', 1), daysAgo(15))
  addInvitation(parent, newFriend('萌萌妈妈', 2), daysAgo(3))
  addInvitation(parent, newFriend('悦悦妈妈', 7))
}
