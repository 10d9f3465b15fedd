import { onWindowResize } from '@/phone/device'
import { modal, toast } from '@/phone/screen'
import { getDeviceType, getSystemInfoCompat } from '@/shared/screen/system'

/** Asks the holder of a tablet that lies sideways to turn it upright. */
const TAG = '[竖屏引导]'
const RECHECK = 500

let hasShownGuide = false
let guideTimer: ReturnType<typeof setTimeout> | undefined

function cancelRecheck() {
  clearTimeout(guideTimer)
  guideTimer = undefined
}

const isLandscape = () => {
  const { screenWidth, screenHeight } = getSystemInfoCompat()
  console.info(TAG, screenWidth > screenHeight ? 'landscape' : 'portrait', screenWidth, screenHeight)
  return screenWidth > screenHeight
}

function recheck() {
  cancelRecheck()
  guideTimer = setTimeout(() => {
    if (isLandscape()) toast('请手动旋转设备至竖屏', { duration: 2000 })
    else toast('已切换竖屏，体验更佳', { icon: 'success' })
    hasShownGuide = false
    guideTimer = undefined
  }, RECHECK)
}

async function checkPortrait() {
  try {
    if (getDeviceType() !== 'app-tablet') return console.info(TAG, 'no tablet')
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
    console.error(TAG, error)
  }
}

export function guardPortrait() {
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
