import { expect, test } from 'vitest'
import { usePullDown } from './pull-down'

const touch = (clientY: number, other: Partial<PointerEvent> = {}) =>
  ({ clientX: 0, clientY, pointerId: 1, isPrimary: true, buttons: 1, ...other }) as PointerEvent

test.each([
  ['a finger', {}, 30],
  ['the second finger beside one that rests', { pointerId: 2, isPrimary: false }, 0],
  ['a mouse that was let go outside', { buttons: 0 }, 0],
])('pulled by %s', (_, pointer, pulled) => {
  const area = { scrollTop: 0, setPointerCapture() {} } as unknown as HTMLElement
  const { pull, on } = usePullDown(() => area, Promise.resolve)
  on.pointerdown(touch(100))
  on.pointermove(touch(160, pointer))
  expect(pull.value).toBe(pulled)
})
