/*
 * Mounts the dialog with different coin counts and compares its text, then clicks the last card
 * drawn to see which events it emits. The event handlers are shared by all the cards, but only
 * that last one is clicked.
 */
import { createPinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { createApp, nextTick } from 'vue'
import { pageKey, relaunch, startPages, topPage } from '@/phone/pages'
import { store } from '@/phone/storage'
import { emptyPage } from '@/phone/testing'
import LerndoneDialog from './LerndoneDialog.vue'

test('the card shows the coins, or why there are none; only its button emits an event, and only once', async () => {
  await startPages([emptyPage('sentences')], 'sentences')
  await relaunch('/sentences')
  store('wordrecall', { unitName: '' })
  document.body.innerHTML = '<div id="phone-layer"></div>'
  const layer = document.querySelector<HTMLElement>('#phone-layer')!
  const [onSignin, onClose] = [vi.fn(), vi.fn()]
  const draw = (props: object) => {
    layer.replaceChildren()
    createApp(LerndoneDialog, { type: 1, title: '第三关', onSignin, onClose, ...props })
      .provide(pageKey, topPage()!)
      .use(createPinia())
      .mount(document.createElement('div'))
    // Without whitespace, the expected texts don't depend on the template's line breaks, and `.*`
    // can span the whole card.
    return layer.textContent.replace(/\s/g, '')
  }

  expect(draw({ rightnub: 5 })).toMatch(/同学恭喜你在本单元连词成句关卡中获得5学币.*当前关卡：第三关/)
  expect(draw({ rightnub: 0 })).toContain('同学，恭喜你闯关成功本模式每个句子每天仅可获得1次学币')
  expect(draw({})).toContain('同学闯关成功教材名称')

  // A click on the layer around the card must emit nothing.
  layer.querySelector<HTMLElement>('.popup-layer')!.click()
  const button = layer.querySelector('button')!
  button.click()
  await nextTick()
  // The same button element is clicked again after an update, and must not emit a second event.
  button.click()
  expect(onClose).not.toHaveBeenCalled()
  expect(onSignin).toHaveBeenCalledTimes(1)
})
