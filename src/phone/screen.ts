import { markRaw, shallowReactive, type Component } from 'vue'
import { takeBackPress } from './pages'
// These two stand at once: a second tap meets the question, not the button below it.
import ActionSheet from './sheets/ActionSheet.vue'
import type { ModalAnswer, ModalOptions } from './sheets/modal'
import ModalSheet from './sheets/ModalSheet.vue'

export interface Toast {
  text: string
  icon: 'none' | 'success' | 'error'
  /** In the middle, unless that would hide what the user looks at. */
  place?: 'bottom'
}

/** A question that waits on the screen for its answer. */
interface Sheet {
  id: number
  component: Component
  props: object
  answer: (value: never) => void
  /** The back press closes it without an answer. */
  dismiss?: () => void
}

/** What the phone draws over the pages. */
export const screen = shallowReactive({
  toast: undefined as Toast | undefined,
  loading: undefined as { text: string; mask: boolean } | undefined,
  sheets: [] as Sheet[],
})

let toastTimer: ReturnType<typeof setTimeout> | undefined

/** A short message; a new one takes the place of the old. */
export function toast(text: string, { icon = 'none' as Toast['icon'], duration = 1500, place = undefined as Toast['place'] } = {}) {
  clearTimeout(toastTimer)
  screen.toast = { text, icon, place }
  toastTimer = setTimeout(hideToast, duration)
}

export function hideToast() {
  clearTimeout(toastTimer)
  screen.toast = undefined
}

/** Stays until `hideLoading`, whatever toasts come and go. With `mask` it takes all touches. */
export function showLoading(text = '', mask = false) {
  screen.loading = { text, mask }
}

export function hideLoading() {
  screen.loading = undefined
}

let sheetCount = 0

/** Shows `component` over everything until it emits `answer`; the back press answers `dismissed`, if there is such an answer. */
export function ask<T>(component: Component, props: object, dismissed?: T) {
  return new Promise<T>((resolve) => {
    const id = ++sheetCount
    const answer = (value: T) => {
      screen.sheets = screen.sheets.filter((sheet) => sheet.id !== id)
      resolve(value)
    }
    const dismiss = dismissed === undefined ? undefined : () => answer(dismissed)
    screen.sheets = [...screen.sheets, { id, component: markRaw(component), props, answer, dismiss }]
  })
}

/* While something waits for an answer, the back press never reaches the page below. */
takeBackPress(() => {
  const sheet = screen.sheets.at(-1)
  sheet?.dismiss?.()
  return !!sheet
})

export function modal(options: ModalOptions) {
  return ask<ModalAnswer>(ModalSheet, options, 'dismissed')
}

/** Resolves with the index of the chosen entry, -1 when none was chosen. */
export function actionSheet(items: string[]) {
  return ask<number>(ActionSheet, { items }, -1)
}

/**
 * What only a real phone can do is acted out: a sheet tells what would happen and lets the user
 * choose how it ends. Resolves with the index of the chosen outcome.
 */
export async function actOut(act: { title: string; text?: string; picture?: string; outcomes: string[] }) {
  const { default: ActSheet } = await import('./sheets/ActSheet.vue')
  return ask<number>(ActSheet, act)
}
