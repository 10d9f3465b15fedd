import { getOssImageUrl, getStaticFileUrl } from '@/http/hosts'

/** Returns the address of a person's picture, or of the default one if there is no `imagePath`. */
export const getAvatarUrl = (imagePath?: string | null) =>
  imagePath ? getStaticFileUrl(imagePath) : getOssImageUrl('images/default-avatar.png')
