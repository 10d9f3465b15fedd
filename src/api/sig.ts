import { httpPost } from '@/http/http'

/** The signature with which the speech service accepts a connection. The app adds the fields that are missing. */
export interface EvalSignature {
  sig: string
  timestamp: string
  applicationId?: string
  alg?: string
  /** The user's id as JSON text. */
  userId?: string
}

export const getVerificationJson = () => httpPost<EvalSignature>('/sig/getVerificationJson')
