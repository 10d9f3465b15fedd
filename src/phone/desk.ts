/* A wide window shows the phone drawn on a desk; the app runs in its screen. */

const WIDTH = 390
const HEIGHT = 844
const BEZEL = 12

/** A mouse and a wide window: no phone and no tablet. `?device=` shows the app as on that device. */
export function isDesk() {
  return (
    window.parent === window &&
    innerWidth > 600 &&
    matchMedia('(pointer: fine)').matches &&
    !new URLSearchParams(location.search).has('device')
  )
}

export function drawPhone() {
  const phone = document.createElement('iframe')
  phone.title = document.title
  phone.src = location.href
  phone.allow = 'microphone; camera; autoplay; clipboard-write; fullscreen'
  phone.style.cssText = `width:${WIDTH}px;height:${HEIGHT}px;border:${BEZEL}px solid #14161c;border-radius:54px;background:#fff;box-shadow:0 30px 80px #0b2a5a55,0 0 0 2px #3a3f4b;box-sizing:content-box;flex:none`
  document.body.style.cssText =
    'display:flex;align-items:center;justify-content:center;height:100vh;margin:0;overflow:hidden;background:linear-gradient(160deg,#dcebff,#f6f9ff 60%,#e6f0ff)'
  document.body.replaceChildren(phone)

  const fit = () => (phone.style.scale = String(Math.min(1, innerHeight / (HEIGHT + 4 * BEZEL))))
  addEventListener('resize', fit)
  fit()
  // An address that is typed in starts the phone there.
  addEventListener('hashchange', () => location.reload())
}
