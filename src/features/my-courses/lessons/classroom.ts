/*
 * Finds the meeting number of a lesson, and copies its title, link or replay link. Each of the
 * three open functions trims its text first and shows a message if nothing is left. Otherwise it
 * ends in `copyClassroomText`, which reports the success.
 */
import { copyText } from '@/phone/clipboard'
import { toast } from '@/phone/screen'
import { trimmed, type Lesson } from './lesson'

/* Lessons are held in Tencent Meeting. The app can't open it, but copies the link or the meeting number to the clipboard. */

const MEETING_HOST = String(import.meta.env.VITE_MEETING_HOST || 'meeting.tencent.com').toLowerCase()

const isTencentMeetingUrl = (text: string) => text.toLowerCase().includes(MEETING_HOST)

export function parseTencentMeetingCode({ classroomTitle, classroomLink }: Lesson) {
  // Finds "123-456-789" or 9 to 12 digits in a row. The digits needn't end there, so a longer row
  // gives its first twelve.
  const inTitle = /\d{3}-\d{3}-\d{3}|\d{9,12}/.exec(trimmed(classroomTitle))
  if (inTitle) return inTitle[0].replaceAll('-', '')
  const link = trimmed(classroomLink)
  // A `code` parameter goes before a part of the path. That part must consist of 9 to 12 digits up
  // to the next `/`, `?`, `#` or the end, so 13 digits don't match.
  return (/[?&]code=(\d{9,12})/i.exec(link) ?? /\/(\d{9,12})(?:[/?#]|$)/.exec(link))?.[1] ?? ''
}

async function copyClassroomText(text: string) {
  try {
    await copyText(text)
    toast('链接已复制', { icon: 'success' })
  } catch {
    // Copying failed. Shows no message: the parent can still read the text on the card.
  }
}

const openTencentMeetingByCode = (code: string, fallback = '') =>
  trimmed(code) ? copyClassroomText(fallback || trimmed(code)) : toast('暂无会议号')

const openTencentMeetingUrl = (link: string) => (trimmed(link) ? copyClassroomText(trimmed(link)) : toast('链接无效'))

const openLink = (link: string) => (isTencentMeetingUrl(link) ? openTencentMeetingUrl(link) : copyClassroomText(link))

export function openTencentMeetingTitle({ classroomTitle }: Lesson) {
  const title = trimmed(classroomTitle)
  if (!title) return toast('暂无上课会议号')
  const code = parseTencentMeetingCode({ classroomTitle })
  // The number only selects the branch. What is copied is the whole title, passed as `fallback`.
  return code ? openTencentMeetingByCode(code, title) : copyClassroomText(title)
}

export function openTencentMeetingLink(lesson: Lesson) {
  const link = trimmed(lesson.classroomLink)
  if (!link) return toast('暂无上课链接')
  const code = parseTencentMeetingCode(lesson)
  return code ? openTencentMeetingByCode(code, link) : openLink(link)
}

export function openTencentMeetingReplay({ courseReplay }: Lesson) {
  const link = trimmed(courseReplay)
  return link ? openLink(link) : toast('暂无课程回放')
}
