import { getOssImageUrl } from '@/http/hosts'

/** A picture of the battle's own folder in the asset store. */
export const battlePicture = (name: string, kind = 'png') => getOssImageUrl(`images/pk/${name}.${kind}`)
