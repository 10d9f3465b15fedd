export interface ModalOptions {
  title?: string
  content?: string
  confirmText?: string
  /** `false` hides the cancel button. */
  cancelText?: string | false
  confirmColor?: string
  cancelColor?: string
}

export type ModalAnswer = 'confirm' | 'cancel' | 'dismissed'
