import { onWindowResize } from '@/phone/device'
import { modal, toast } from '@/phone/screen'
import { getDeviceType, getSystemInfoCompat } from '@/shared/screen/system'

const LOG_TAG = '[竖屏引导]'
/** Time between the tap on "我已旋转" and the check whether the tablet was turned. */
const RECHECK_DELAY = 500

let hasShownGuide = false
let recheckTimer: ReturnType<typeof setTimeout> | undefined

function cancelRecheck() {
  clearTimeout(recheckTimer)
  recheckTimer = undefined
}

const isLandscape = () => {
  const { screenWidth, screenHeight } = getSystemInfoCompat()
  console.info(LOG_TAG, screenWidth > screenHeight ? 'landscape' : 'portrait', screenWidth, screenHeight)
  return screenWidth > screenHeight
}

function recheck() {
  cancelRecheck()
  recheckTimer = setTimeout(() => {
    if (isLandscape()) toast('请手动旋转设备至竖屏', { duration: 2000 })
    else toast('已切换竖屏，体验更佳', { icon: 'success' })
    hasShownGuide = false
    recheckTimer = undefined
  }, RECHECK_DELAY)
}

async function checkPortrait() {
  try {
    if (getDeviceType() !== 'app-tablet') return console.info(LOG_TAG, 'no tablet')
    if (!isLandscape()) {
      hasShownGuide = false
      return
    }
    if (hasShownGuide) return
    hasShownGuide = true
    const answer = await modal({
      title: '提示',
      content: '为了更好的使用体验，请将设备旋转为竖屏',
      cancelText: false,
      confirmText: '我已旋转',
    })
    if (answer === 'confirm') recheck()
  } catch (error) {
    hasShownGuide = false
    console.error(LOG_TAG, error)
  }
}

/**
 * Asks the user to turn a tablet upright if it is in landscape orientation. Checks this twice after the start, and again when the window's
 * size changes or when the app comes back from the background.
 */
export function watchOrientation() {
  setTimeout(checkPortrait, 1000)
  setTimeout(checkPortrait, 300)
  onWindowResize(({ windowWidth, windowHeight }) => {
    if (windowWidth > windowHeight) return void checkPortrait()
    hasShownGuide = false
    cancelRecheck()
  })
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) cancelRecheck()
    else setTimeout(checkPortrait, 300)
  })
}
