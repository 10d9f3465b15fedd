import { getAvatarUrl } from '@/shared/account/avatar'

export const getPlayerAvatar = (player?: { imagePath?: string } | null) => getAvatarUrl(player?.imagePath)

/** Shortens a name of more than `maxLength` characters to its first `kept` ones and "...". */
export function truncateNickname(name: string | undefined, maxLength: number, kept = maxLength - 1) {
  const characters = [...(name ?? '')]
  return characters.length > maxLength ? `${characters.slice(0, kept).join('')}...` : characters.join('')
}
