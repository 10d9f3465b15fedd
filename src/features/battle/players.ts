import { getAvatarUrl } from '@/shared/account/avatar'

export const getPlayerAvatar = (player?: { imagePath?: string } | null) => getAvatarUrl(player?.imagePath)

/** A name of more than `longest` characters is cut to `kept` of them and "...". */
export function truncateNickname(name: string | undefined, longest: number, kept = longest - 1) {
  const characters = [...(name ?? '')]
  return characters.length > longest ? `${characters.slice(0, kept).join('')}...` : characters.join('')
}
