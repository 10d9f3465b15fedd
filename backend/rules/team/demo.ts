import dayjs from 'dayjs'
import type { MemberRole } from '@/api/parent'
import { avatarOf } from '../../media/pictures/content'
import { newParent, nextId, state, type Parent } from '../../state'
import { getClassmates, madeUpPhone, shareDoneBy } from '../classmates'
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
  joinedDaysAgo: number
  /** Class hours bought; a single one is a trial lesson. */
  hours: number
  invited?: Family[]
}

/** Ten invited friends: six make a complete team, and four have joined the next one. */
const FAMILIES: Family[] = [
  {
    ...{ child: '晨晨', role: 3, joinedDaysAgo: 68, hours: 24 },
    invited: [
      { child: '阿哲', role: 3, joinedDaysAgo: 50, hours: 12 },
      { child: '圆圆', role: 2, joinedDaysAgo: 33, hours: 8 },
      { child: '天天', role: 1, joinedDaysAgo: 9, hours: 1 },
    ],
  },
  { child: '小鹿', role: 2, joinedDaysAgo: 61, hours: 16 },
  { child: '多多', role: 2, joinedDaysAgo: 47, hours: 8 },
  { child: '米米', role: 1, joinedDaysAgo: 38, hours: 1 },
  { child: '航航', role: 2, joinedDaysAgo: 29, hours: 12 },
  { child: '小葵', role: 1, joinedDaysAgo: 20, hours: 1 },
  { child: '言言', role: 3, joinedDaysAgo: 17, hours: 16, invited: [{ child: '布丁', role: 2, joinedDaysAgo: 6, hours: 4 }] },
  { child: '跳跳', role: 2, joinedDaysAgo: 13, hours: 8 },
  { child: '苗苗', role: 1, joinedDaysAgo: 10, hours: 1 },
  { child: '橙橙', role: 2, joinedDaysAgo: 5, hours: 4 },
]

const ENGLISH_TRIAL = 11
const ENGLISH = 21
const DAYS_OF_STUDY = 5

/** Adds friends who were invited by `inviter` and have paid for a course. They have some days of study, which the inviter can look at. */
function addFriends(inviter: Parent, families: Family[]) {
  for (const [index, { child, role, joinedDaysAgo, hours, invited = [] }] of families.entries()) {
    const friend = newFriend(`${child}${index % 3 === 2 ? '爸爸' : '妈妈'}`, joinedDaysAgo, role)
    const student = { id: nextId(), name: child, phone: friend.phone, formal: true, isDefault: true }
    friend.students.push(student)
    const variantId = hours === 1 ? ENGLISH_TRIAL : ENGLISH
    addPastCourseOrder(friend, daysAgo(joinedDaysAgo), { variantId, num: hours, student, inviterId: inviter.id })
    for (let ago = 1; ago <= DAYS_OF_STUDY; ago++) {
      const newWords = 2 + ((joinedDaysAgo + ago * 3) % 7)
      addStudy(friend, { newWords, seconds: newWords * 70 }, daysAgo(ago))
    }
    demoSignIns(friend)
    addFriends(friend, invited)
  }
}

/** How many friends the most active classmates invite in a month. The first friend comes on the first day of the month. */
const FRIENDS_PER_MONTH = [9, 8, 6, 5, 5, 4, 3, 3, 2, 2, 1, 1]
/** Invitations are added for this month and the two before it, if the server has not been used for so long. */
const MAX_MONTHS = 3

/** Simulates that classmates invite friends: adds the invitations that they should have made since the last call. */
export function addClassmateInvitations() {
  if (!state.classmateIds.length) return
  const people = getClassmates()
  for (const [rank, count] of FRIENDS_PER_MONTH.entries()) {
    const inviter = people[(rank * 7) % people.length]!
    const made = invitationsBy(inviter.id)
    for (let ago = MAX_MONTHS - 1; ago >= 0; ago--) {
      const month = dayjs().startOf('month').subtract(ago, 'month')
      const invited = made.filter(({ time }) => month.isSame(time, 'month')).length
      const days = Array.from({ length: count }, (_, index) => month.date(1 + Math.floor((index * 28) / count)).format(DAY))
      for (const day of days.slice(invited)) if (shareDoneBy(inviter, day)) rewardInviter(newFriend('', rank), inviter.id, day)
    }
  }
}

/** Adds ten friends who have paid, which has earned the parent 18.80 yuan in all. Adds two expired invitations and an open one, too. */
export function demoTeam(parent: Parent) {
  addFriends(parent, FAMILIES)
  addInvitation(parent, newFriend('小宇爸爸', 1), daysAgo(15))
  addInvitation(parent, newFriend('萌萌妈妈', 2), daysAgo(3))
  addInvitation(parent, newFriend('悦悦妈妈', 7))
}
