import { isCancelled } from '@/http/fields'
import { DEFAULT_WX_MP_ID, getOssImageUrl } from '@/http/hosts'
import { isInstalled } from '@/phone/app'
import { toast } from '@/phone/screen'
import { shareToChat } from '@/phone/wechat'

const WECHAT = 'com.tencent.mm'
const REQUIRED = ['sharePath', 'shareHref', 'title', 'imagePath'] as const

interface ShareToAppOptions {
  /** The page of the mini-program that the card opens. */
  sharePath: string
  /** The web page of the link that is shared if the card fails. */
  shareHref: string
  title: string
  imagePath: string
  fallbackImagePath?: string
  miniProgramId?: string
  miniProgramType?: number
  webUrl?: string
  scene?: string
  onSuccess?: () => void
  onFail?: (error: unknown) => void
  /** Shows no toast if sharing fails. */
  silent?: boolean
}

/**
 * Shares a mini-program card to WeChat. If that fails, shares a link, unless the user has cancelled. Never rejects: the callbacks report
 * the outcome.
 */
export async function shareToApp(options: ShareToAppOptions) {
  if (!options || typeof options !== 'object') return toast('分享参数错误，请检查调用方式')
  const { sharePath, shareHref, title, imagePath, fallbackImagePath, scene = 'WXSceneSession', silent, onSuccess, onFail } = options
  const fail = (text: string, error: unknown) => {
    if (!silent) toast(text)
    onFail?.(error)
  }

  const missing = REQUIRED.filter((name) => !options[name])
  if (missing.length) return fail('分享参数不完整', { message: 'missing required fields', missing })
  if (!isInstalled(WECHAT)) return fail('请先安装微信客户端', { message: 'wechat not installed' })
  const picture = getOssImageUrl(imagePath)
  const fallbackPicture = getOssImageUrl(fallbackImagePath || imagePath)
  if (!picture) return fail('分享图片地址无效', { message: 'invalid imagePath' })
  if (!fallbackPicture) return fail('分享图片地址无效', { message: 'invalid fallbackImagePath' })

  const { miniProgramId: id = DEFAULT_WX_MP_ID, miniProgramType: type = 0 } = options
  const webUrl = options.webUrl || shareHref
  try {
    await shareToChat({ title, picture, scene, miniProgram: { id, path: sharePath, type, webUrl } }).catch((error: unknown) => {
      if (isCancelled(error)) throw error
      return shareToChat({ title, picture: fallbackPicture, scene, href: shareHref })
    })
  } catch (error) {
    return isCancelled(error) ? onFail?.(error) : fail('分享失败，请重试', error)
  }
  onSuccess?.()
}
