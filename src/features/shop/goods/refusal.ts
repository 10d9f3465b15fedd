import { fieldsOf } from '@/http/fields'

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

/**
 * Returns why an exchange failed. `rejection` is the server's answer `{ data, msg }`, an HTTP response whose `data` is that answer, or a
 * network error.
 */
export function failureMessageOf(rejection: unknown) {
  const { data, msg, message } = fieldsOf(rejection)
  const inner = fieldsOf(data).msg
  if (typeof inner === 'string') return inner || '兑换失败，请稍后重试~'
  return textOf(data) || textOf(msg) || textOf(message) || '兑换失败，请稍后重试'
}
