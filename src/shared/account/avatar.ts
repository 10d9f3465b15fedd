import { getOssImageUrl, getStaticFileUrl } from '@/http/hosts'

/** The picture of a person as records name it; the default one for a person without. */
export const getAvatarUrl = (imagePath?: string | null) =>
  imagePath ? getStaticFileUrl(imagePath) : getOssImageUrl('images/default-avatar.png')
