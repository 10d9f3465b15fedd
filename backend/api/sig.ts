/*
 * Signs the parent's id and the current time in milliseconds with a secret drawn at start-up, so a
 * restart changes the signatures.
 */
import { createHash, randomBytes } from 'node:crypto'
import type { EvalSignature } from '@/api/sig'
import { EndpointGroup } from '../endpointGroup'

const secret = randomBytes(16).toString('hex')

export const sig = new EndpointGroup('/sig')

sig.post('/getVerificationJson', ({ parent }): EvalSignature => {
  const timestamp = String(Date.now())
  return { sig: createHash('sha256').update(`${parent.id}${timestamp}${secret}`).digest('hex'), timestamp }
})
