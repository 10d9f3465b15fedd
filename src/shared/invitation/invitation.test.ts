/*
 * Checks how the server's answers become what the invitation screens show: the text of a QR code
 * turns into a picture address, and an invitation record turns into a row of the list.
 */
import { expect, test } from 'vitest'
import { parseQrBase64 } from './qrPicture'
import { toInviteRow } from './records'

test.each([
  [' iVBORw0 ', 'data:image/png;base64,iVBORw0'],
  ['/9j/4AAQ', 'data:image/jpeg;base64,/9j/4AAQ'],
  ['R0lGODlh', 'data:image/gif;base64,R0lGODlh'],
  ['other', 'data:image/png;base64,other'],
  ['data:image/webp;base64,AA', 'data:image/webp;base64,AA'],
  ['null', ''],
  [undefined, ''],
])('the answer %j becomes the picture address %j', (answer, picture) => expect(parseQrBase64(answer)).toBe(picture))

// The year 2999 keeps an invitation open whenever the test runs. An end time that is missing or
// can't be read as a date counts as not expired.
test.each([
  ['received', '2001-03-05 10:00:00', '已获得奖励', undefined],
  ['pending', '2001-03-05 10:00:00', '已过了15分钟邀请时效', '邀请失败'],
  ['pending', '2999-03-05T10:00:00', '未到手奖励', undefined],
  ['pending', 'soon', '未到手奖励', undefined],
  ['pending', undefined, '未到手奖励', undefined],
] as const)('an invitation in the tab "%s" that expires at %s is shown as %s', (tab, endTime, statusText, statusTag) => {
  const row = toInviteRow({ nickName: '朵朵妈', createTime: '2001-03-05 09:45:00', endTime }, tab)
  expect(row).toMatchObject({ name: '朵朵妈', date: '03-05', points: 0, statusText })
  expect(row.statusTag).toBe(statusTag)
})
