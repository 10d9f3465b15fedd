/*
 * Mounts the rows of keys and checks which presses reach the `onPress` listener.
 */
import { createApp } from 'vue'
import { expect, test, vi } from 'vitest'
import { dropSecondTap } from '@/phone/secondTap'
import KeyRows from './KeyRows.vue'

test('a key is emitted, but not if it was hit by the second tap of a double tap on the button that opened the keyboard', () => {
  const keyboard = document.createElement('div')
  const onPress = vi.fn()
  createApp(KeyRows, { onPress }).mount(keyboard)
  const key = keyboard.querySelector('[data-code="n"]')!
  const press = () => key.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))

  press()
  expect(onPress.mock.calls).toEqual([['n']])

  const start = document.createElement('button')
  start.addEventListener('click', dropSecondTap)
  // `detail: 1` marks the first click, after which a second tap could follow.
  start.dispatchEvent(new MouseEvent('click', { detail: 1 }))
  // The key now counts as the element at every point, as if the keyboard had opened under the
  // finger.
  document.elementFromPoint = () => key
  press()
  // Still one call in total: the one from before the button was tapped.
  expect(onPress).toHaveBeenCalledOnce()
})
