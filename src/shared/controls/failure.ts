import { toast } from '@/phone/screen'

/** What happens when a list or a record can't be loaded, besides the button to retry. The HTTP client has already shown the reason. */
export interface FailureOptions {
  /** Logged to the console, with the error. */
  log?: string
  /** Shown to the user. */
  toast?: string
  onError?: (error: unknown) => void
}

export function reportFailure(error: unknown, options: FailureOptions) {
  if (options.log) console.error(options.log, error)
  if (options.toast) toast(options.toast)
  options.onError?.(error)
}
