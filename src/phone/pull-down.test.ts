/*
 * Drives `usePullDown` with made-up pointer events instead of a rendered area, and checks both the
 * height of the sign and whether the browser may scroll.
 */
import { expect, test, vi } from 'vitest'
import { usePullDown } from './pull-down'

const touch = (clientY: number, other: Partial<PointerEvent> = {}) =>
  ({ clientX: 0, clientY, pointerId: 1, isPrimary: true, buttons: 1, ...other }) as PointerEvent

test.each([
  ['a finger', 0, {}, 30],
  ['a finger that scrolls back up', 600, {}, 0],
  ['the second finger beside one that rests', 0, { pointerId: 2, isPrimary: false }, 0],
  ['a mouse that was let go outside', 0, { buttons: 0 }, 0],
])('pulled by %s: only a pull at the top keeps the browser from scrolling', (_, scrollTop, pointer, pulled) => {
  const area = { scrollTop, setPointerCapture() {} } as unknown as HTMLElement
  const { pull, on } = usePullDown(() => area, Promise.resolve)
  on.pointerdown(touch(100))
  // The finger has moved 60 pixels and the sign grows by half of that, to 30. In the other rows no
  // pull starts, the move is ignored, or it ends the pull.
  on.pointermove(touch(160, pointer))
  const preventDefault = vi.fn()
  on.touchmove({ cancelable: true, preventDefault } as unknown as TouchEvent)
  expect([pull.value, preventDefault.mock.calls.length]).toEqual([pulled, pulled ? 1 : 0])
})
