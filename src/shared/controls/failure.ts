import { toast } from '@/phone/screen'

/** What a failed load does beside its retry line. The network's or the server's reason has been told to the user. */
export interface FailureOptions {
  /** Goes to the console, with the error. */
  log?: string
  toast?: string
  onError?: (error: unknown) => void
}

export function tellFailure(error: unknown, options: FailureOptions) {
  if (options.log) console.error(options.log, error)
  if (options.toast) toast(options.toast)
  options.onError?.(error)
}
