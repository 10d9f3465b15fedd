/*
 * Checks the calculations of the team pages without rendering them: poster sizes and positions,
 * referral counters, the study address, and the places and header of a team.
 */
import { expect, test } from 'vitest'
import type { TeamMember } from '@/api/group'
import { headerMemberOf, slotsOf } from './group/members'
import { drawInvitation, posterGeometry } from './invite/poster'
import { countersOf, studyRecordUrl } from './stats/referrals'

// A phone of 375 px gives 375 * 640 / 750 = 320, and a height of 320 * 1141 / 640 = 570.5, rounded
// to 571. On a tablet of 1200 px, 58 % would be 696, so the limit of 580 applies.
test.each([
  [375, false, { width: 320, height: 571, qrSize: 100, cardWidth: 340, buttonWidth: 240 }],
  [800, true, { width: 464, height: 827 }],
  [1200, true, { width: 580, height: 1034, cardWidth: 620, buttonWidth: 440 }],
])('the poster in a window of %i px', (width, isTablet, geometry) => expect(posterGeometry(width, isTablet)).toMatchObject(geometry))

function posterWith(code: string) {
  const drawn: unknown[][] = []
  // Leaves out the style objects, so the steps compare only texts and numbers.
  const note = (...step: unknown[]) => void drawn.push(step.filter((part) => typeof part !== 'object'))
  // Ten pixels per character make the centring predictable in any environment.
  const pen = { picture: note, box: note, text: note, textWidth: (text: string | number) => String(text).length * 10 }
  drawInvitation(pen, posterGeometry(375, false), 'qr', code)
  return drawn
}

test('the referral code is centred on a band under the QR code; without a code there is no band', () => {
  // Left is (320 - 100) / 2 = 110, and top is 571 - 33 - 100 = 438, where 33 is the scaled height
  // of the band.
  const qr = ['qr', 110, 438, 100, 100]
  expect(posterWith('')).toEqual([qr])
  // The label takes 40 px and the code 20 px, so the line starts at (320 - 60) / 2 = 130 and the
  // code at 170. The upper line is at 566 - 11 - 5 = 550.
  expect(posterWith('AB')).toEqual([
    qr,
    [0, 538, 320, 33],
    ['扫一扫加入Lumetta', 160, 550],
    ['推荐码：', 130, 566],
    ['AB', 170, 566],
    ['AB', 170.6, 566],
  ])
})

test('indirect referrals are the total minus the direct ones, and never below 0', () => {
  expect(countersOf({ coFounder: 3, directRecommendationCoFounder: 5, vip: 12, directRecommendationVip: 4 })).toMatchObject({
    ...{ directCoFounder: 5, indirectCoFounder: 0 },
    ...{ directVip: 4, indirectVip: 8 },
  })
  expect(Object.values(countersOf(null))).toEqual([0, 0, 0, 0, 0, 0])
})

test("a member's name is encoded in the address of their study record", () => {
  // An unencoded "&" would end the name parameter early. The pattern for the avatar allows no
  // slash, so its address must be encoded as well.
  expect(studyRecordUrl({ id: 7, name: 'Li &Ma' })).toMatch(/\?userId=7&name=Li%20%26Ma&phone=&avatar=[^/]+default-avatar\.png$/)
})

const team = (size: number) => Array.from({ length: size }, (_, index) => ({ id: index + 1 }) as TeamMember)

// A 0 stands for a free place. Of nine members, the last two get no place.
test.each([
  [0, undefined, [0, 0, 0, 0, 0, 0]],
  [3, 1, [2, 3, 0, 0, 0, 0]],
  [9, 1, [2, 3, 4, 5, 6, 7]],
])('a team of %i members has seven places', (size, leader, others) => {
  const slots = slotsOf(team(size))
  expect([slots.leader?.id, slots.others.map((member) => member?.id ?? 0)]).toEqual([leader, others])
})

// An id of 0 falls through to `userId`. As -1 matches no member, the leader is shown.
test.each([
  [{ id: 2, userId: 3 }, 2],
  [{ id: 0, userId: 3 }, 3],
  [{ userId: -1 }, 1],
])('for the parent %j the header shows member %i', (parent, id) => expect(headerMemberOf(team(3), parent)?.id).toBe(id))
