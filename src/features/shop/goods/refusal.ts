import { fieldsOf } from '@/http/fields'

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

/** Why an exchange failed. The client rejects with the envelope, with the whole reply around it, or with the network's failure. */
export function failureMessageOf(rejection: unknown) {
  const { data, msg, message } = fieldsOf(rejection)
  const inner = fieldsOf(data).msg
  if (typeof inner === 'string') return inner || '兑换失败，请稍后重试~'
  return textOf(data) || textOf(msg) || textOf(message) || '兑换失败，请稍后重试'
}
