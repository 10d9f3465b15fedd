import { httpPost } from '@/http/http'

/** What admits a page to the speech service. The page completes it with the fields that may be missing here. */
export interface EvalSignature {
  sig: string
  timestamp: string
  applicationId?: string
  alg?: string
  /** The user's id as JSON text. */
  userId?: string
}

export const getVerificationJson = () => httpPost<EvalSignature>('/sig/getVerificationJson')
