/* On a desktop the app runs in an iframe that looks like a phone. */

const WIDTH = 390
const HEIGHT = 844
const BEZEL = 12

/** Whether this is a desktop: a wide window and a mouse. With `?device=` in the address the app fills the window anyway. */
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
  // The user has typed an address with another page: open that one in the iframe.
  addEventListener('hashchange', () => location.reload())
}
