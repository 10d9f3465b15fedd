/*
 * Checks how a meeting number is found in the title or link of a lesson, and what the three open
 * functions copy and report. The clipboard is mocked, so its recorded calls show the copied text,
 * while the message is read from the real `screen`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { copyText } from '@/phone/clipboard'
import { hideToast, screen } from '@/phone/screen'
import { openTencentMeetingLink, openTencentMeetingReplay, openTencentMeetingTitle, parseTencentMeetingCode } from './classroom'

vi.mock('@/phone/clipboard', () => ({ copyText: vi.fn() }))

// The recorded calls and the message outlive a test, and would otherwise show up in the next one.
beforeEach(() => {
  vi.mocked(copyText).mockReset()
  hideToast()
})

// The title goes before the link. Sixteen digits in a title give their first twelve, but thirteen
// in the path of a link give nothing.
test.each([
  ['会议 123-456-789 数学', '/987654321', '123456789'],
  ['1234567890123456', '', '123456789012'],
  ['12345678', 'https://class.example/a', ''],
  ['数学', 'https://class.example/a?x=1&CODE=1234567890', '1234567890'],
  ['', 'https://class.example/123456789#top', '123456789'],
  ['', 'https://class.example/1234567890123', ''],
])('title "%s" and link "%s" hold the number "%s"', (classroomTitle, classroomLink, code) => {
  expect(parseTencentMeetingCode({ classroomTitle, classroomLink })).toBe(code)
})

const TITLE = '会议 123-456-789'

test.each([
  [openTencentMeetingTitle, { classroomTitle: ` ${TITLE} ` }, [[TITLE]], '链接已复制'],
  [
    openTencentMeetingLink,
    { classroomTitle: TITLE, classroomLink: 'https://class.example/a' },
    [['https://class.example/a']],
    '链接已复制',
  ],
  [openTencentMeetingReplay, { courseReplay: ' https://class.example/r ' }, [['https://class.example/r']], '链接已复制'],
  [openTencentMeetingTitle, { classroomTitle: ' ' }, [], '暂无上课会议号'],
  [openTencentMeetingLink, { classroomTitle: TITLE }, [], '暂无上课链接'],
  [openTencentMeetingReplay, {}, [], '暂无课程回放'],
])('%o with %j copies %j', async (open, lesson, copied, message) => {
  await open(lesson)
  expect(vi.mocked(copyText).mock.calls).toEqual(copied)
  expect(screen.toast?.text).toBe(message)
})

test('shows no success message if copying fails', async () => {
  // The rejection is caught inside the function, so the awaited call below doesn't throw.
  vi.mocked(copyText).mockRejectedValue(new Error('denied'))
  await openTencentMeetingTitle({ classroomTitle: TITLE })
  expect(screen.toast).toBeUndefined()
})
