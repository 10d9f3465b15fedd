/*
 * Builds addresses of battle pictures, PNG unless `kind` says otherwise.
 */
import { getOssImageUrl } from '@/http/hosts'

export const battlePicture = (name: string, kind = 'png') => getOssImageUrl(`images/pk/${name}.${kind}`)
