/*
 * Plays through the album page in a browser: watching, collecting, touch gestures, the poster and
 * shared links. The `app` fixture gives each test its own phone number and finds pages by route,
 * while dialogs and sheets are looked up in `app.layer`. Network failures, mouse moves and raw
 * touches go through `page`. Tests that play a story call `prepareMedia` before the app opens, so
 * that the video is ready when the page asks for it.
 */
import { expect, test } from './app'
import { prepareMedia } from './network'

const ALBUM = 'pkg-extra/original-animation/detail'

test('a child watches a story, which pauses in the background, collects its album and finds the story again', async ({ app, page }) => {
  // Triples the time limit, as the story plays in real time.
  test.slow()
  const letterW = 'videos/stories/123.mp4'
  await prepareMedia(page, letterW)
  await app.signIn()
  const list = await app.open('pkg-extra/original-animation/index')
  await list.getByRole('tab', { name: '入门' }).click()
  await expect(list.getByText('Mimi 小猫咪咪')).toBeVisible()
  await list.getByRole('tab', { name: '启蒙' }).click()
  await list.getByText('ABC 字母乐园').click()

  // The locator is evaluated anew at each use, so it can be made before the page has opened.
  const album = app.page(ALBUM)
  await album.getByText('查看全部').click()
  await app.layer.getByRole('button', { name: 'The Letter W' }).click()
  const video = album.locator('video')
  const time = () => video.evaluate((element: HTMLVideoElement) => element.currentTime)
  // A time that moves on proves that the video plays and hasn't merely loaded.
  await expect.poll(time).toBeGreaterThan(0.2)
  await app.setHidden(true)
  // Long before the end of the story, where it would pause by itself.
  await expect(video).toHaveJSProperty('paused', true, { timeout: 3000 })
  await app.setHidden(false)
  await album.getByRole('button', { name: '播放', exact: true }).click()
  await video.evaluate((element: HTMLVideoElement) => (element.currentTime = 6))
  // Passing 6.2 shows that the story plays on from the new position, and doesn't just stand at 6.
  await expect.poll(time).toBeGreaterThan(6.2)

  // Only the first request fails. The second tap, on a button that must still be called "收藏",
  // reaches the back-end.
  await page.route('**/updateCollect*', (route) => route.abort(), { times: 1 })
  await album.getByRole('button', { name: '收藏', exact: true }).click()
  await expect(app.toast('操作失败，请重试')).toBeVisible()
  await album.getByRole('button', { name: '收藏', exact: true }).click()
  await expect(app.toast('已收藏')).toBeVisible()

  await album.getByRole('button', { name: '返回' }).click()
  await list.getByRole('button', { name: '我的 收藏' }).click()
  await app.page('pkg-extra/original-animation/favorites').getByText('ABC 字母乐园').click()
  // Opened from the favorites, the album must show the story watched last, without a video id in
  // the route.
  await expect(app.page(ALBUM).getByRole('heading', { name: 'The Letter W' })).toBeVisible()
  await app.page(ALBUM).getByText('查看全部').click()
  // Being in the viewport is more than being visible: the list must have scrolled to the story.
  await expect(app.layer.getByRole('button', { name: 'The Letter W' })).toBeInViewport()
})

test('touch gestures on the video play, pause and seek, and only playing counts as a view', async ({ app, page }) => {
  test.slow()
  await prepareMedia(page, 'videos/stories/123.mp4')
  await app.signIn()
  const album = await app.open(`${ALBUM}?albumId=1&videoId=123`)
  const video = album.locator('video')
  await expect(video).toHaveJSProperty('readyState', 4)
  const time = () => video.evaluate((element: HTMLVideoElement) => element.currentTime)
  const { y, height } = (await video.boundingBox())!
  const views: string[] = []
  page.on('request', (request) => request.url().includes('addVideoView') && views.push(request.url()))

  // Playwright's own touchscreen can only tap, so swipes are sent through Chromium's DevTools
  // protocol.
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints })
  // Sends both taps at once: on a busy machine, they would be too far apart for a double tap.
  const doubleTap = () => Promise.all([1, 2].flatMap(() => [touch('touchStart', { x: 330, y: y + 60 }), touch('touchEnd')]))

  await doubleTap()
  await expect.poll(time).toBeGreaterThan(0.7)
  // Drags the progress bar. The browser shows it only while the mouse is over the video.
  const bar = y + height - 22
  await page.mouse.move(60, bar)
  await page.mouse.down()
  await page.mouse.move(100, bar, { steps: 5 })
  // Dragging pauses the video, and letting go resumes it.
  await expect(video).toHaveJSProperty('paused', true)
  await page.mouse.up()
  await expect(video).toHaveJSProperty('paused', false)
  // Pauses, so that the time stands still and the effect of the swipe can be measured.
  await doubleTap()
  await expect(video).toHaveJSProperty('paused', true)

  const before = await time()
  expect(before).toBeGreaterThan(2)
  await touch('touchStart', { x: 120, y: y + 60 })
  for (const x of [140, 180, 220]) await touch('touchMove', { x, y: y + 65 })
  await expect(album.getByText(/^00:0\d \/ 00:09$/)).toBeVisible()
  await touch('touchEnd')
  // The full width of 390 pixels stands for the whole 9.024 seconds. The finger moved from 120 to
  // 220, so the video must advance by 100 / 390 × 9.024, about 2.3 seconds.
  await expect.poll(time).toBeCloseTo(before + (100 / 390) * 9.024, 1)

  // The first double tap counted. Resuming after the drag, pausing and seeking did not.
  expect(views).toHaveLength(1)
  await doubleTap()
  await expect.poll(() => views.length).toBe(2)

  await touch('touchStart', { x: 200, y: y + 120 })
  // An upward swipe must scroll the page instead of seeking: the finger moves 100 pixels, and the
  // video must rise by more than 50.
  for (const moved of [20, 60, 100]) await touch('touchMove', { x: 200, y: y + 120 - moved })
  await touch('touchEnd')
  await expect.poll(async () => (await video.boundingBox())!.y).toBeLessThan(y - 50)
})

test('the poster is not shown if its QR code fails to load, and is saved otherwise', async ({ app, page }) => {
  await app.signIn()
  const album = await app.open(`${ALBUM}?albumId=4`)
  const poster = app.layer.getByRole('dialog', { name: '海报' })
  await page.route('**/default_inviter.jpg', (route) => route.fulfill({ status: 404 }))
  await album.getByRole('button', { name: '分享好友' }).click()
  await expect(app.toast('海报生成失败')).toBeVisible()
  await expect(poster).toBeHidden()

  // Lifts the 404 answer, so that the same button now succeeds.
  await page.unrouteAll()
  await album.getByRole('button', { name: '分享好友' }).click()
  await expect(poster).toBeVisible()
  await expect(poster.getByText('海报生成中...')).toBeHidden()
  // The video must be gone from the document while the poster is open, not just covered.
  await expect(album.locator('video')).toHaveCount(0)
  await poster.getByRole('button', { name: '长按保存海报' }).click()
  // Without `exact`, the name would also match the poster's button "长按保存海报", which contains it.
  await page.getByRole('button', { name: '保存', exact: true }).click()
  await expect(app.toast('已保存到相册')).toBeVisible()
  await expect(poster).toBeHidden()
})

test('a guest who opens the link of a shared video signs in, sees the video and opens the reading camp', async ({ app, page }) => {
  // Creates the parent but stores no token in the browser, unlike `app.signIn`, so the link is
  // opened by a guest. The login page later uses the same phone number.
  await page.request.post('/test/parent', { data: { phone: app.phone, profile: { roleInfoVOList: [{ id: 1, name: '家长' }] } } })
  await app.open(`${ALBUM}?albumId=1&videoId=102`)
  await app.signInOnLoginPage()

  // Signing in must lead back to the link with its video id.
  await expect(app.page(ALBUM).getByRole('heading', { name: 'The Letter B' })).toBeVisible()
  await app.page(ALBUM).getByRole('button', { name: '加入阅读陪跑营' }).click()
  await expect(app.page('pkg-extra/reading-camp/index').getByRole('heading', { name: '阅读陪跑营' })).toBeVisible()
  // Going back must reach the album, not the login page.
  await page.goBack()
  await expect(app.page(ALBUM)).toBeVisible()
})
