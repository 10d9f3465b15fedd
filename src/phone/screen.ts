import { markRaw, shallowReactive, type Component } from 'vue'
import { takeBackPress } from './pages'
// Imported at once, not when first needed: a second quick tap must hit the dialog, not the button below it.
import ActionSheet from './sheets/ActionSheet.vue'
import ActSheet from './sheets/ActSheet.vue'
import type { ModalAnswer, ModalOptions } from './sheets/modal'
import ModalSheet from './sheets/ModalSheet.vue'

export interface Toast {
  text: string
  icon: 'none' | 'success' | 'error'
  /** The toast shows in the middle of the screen if this is left out. */
  place?: 'bottom'
  /** While this toast shows, others are ignored, except those of a success: pages report the same failure in their own words. */
  prevails?: boolean
}

/** A dialog over the pages that waits for the user's answer. */
interface Sheet {
  id: number
  component: Component
  props: object
  answer: (value: never) => void
  /** Called by the back button. Undefined if that must not close the dialog. */
  dismiss?: () => void
}

/** What the phone draws over the pages. */
export const screen = shallowReactive({
  toast: undefined as Toast | undefined,
  loading: undefined as { text: string; mask: boolean } | undefined,
  sheets: [] as Sheet[],
})

let toastTimer: ReturnType<typeof setTimeout> | undefined

/** Shows a short message. It replaces the previous one, unless that one `prevails`. */
export function toast(
  text: string,
  { icon = 'none', duration = 1500, place, prevails }: Partial<Omit<Toast, 'text'>> & { duration?: number } = {},
) {
  if (screen.toast?.prevails && icon !== 'success') return
  clearTimeout(toastTimer)
  screen.toast = { text, icon, place, prevails }
  toastTimer = setTimeout(hideToast, duration)
}

export function hideToast() {
  clearTimeout(toastTimer)
  screen.toast = undefined
}

/** Shows a loading sign until `hideLoading`. With `mask` the user can't touch anything meanwhile. */
export function showLoading(text = '', mask = false) {
  screen.loading = { text, mask }
}

export function hideLoading() {
  screen.loading = undefined
}

let sheetCount = 0

/** Shows `component` over everything until it emits `answer`, and resolves with it. The back button answers `dismissed`, if it is given. */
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

/* While a dialog is open, the back button never reaches the page below. */
takeBackPress(() => {
  const sheet = screen.sheets.at(-1)
  sheet?.dismiss?.()
  return !!sheet
})

export function modal(options: ModalOptions) {
  return ask<ModalAnswer>(ModalSheet, options, 'dismissed')
}

/** Resolves with the index of the chosen entry, or with -1 if the user closes the sheet. */
export function actionSheet(items: string[]) {
  return ask<number>(ActionSheet, { items }, -1)
}

/**
 * Simulates what only a real phone can do, such as a payment by WeChat: a sheet says what would happen now, and the user chooses the
 * outcome. Resolves with its index.
 */
export function actOut(act: { title: string; text?: string; picture?: string; outcomes: string[] }) {
  return ask<number>(ActSheet, act)
}
