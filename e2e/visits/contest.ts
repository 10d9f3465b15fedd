/*
 * Matching needs a lobby prepared for this parent before the page opens, while the game page needs
 * only parameters.
 */
import type { Visits } from '../visit'

export const visits: Visits = {
  'pk/match': async ({ app, id }) => {
    await app.browser.request.post('/test/battle/lobby', { data: { userIds: [id], robotAfter: 60000 } })
    return { model: 1 }
  },
  'pk/game': () => ({ pkModal: 'pk', model: 1 }),
}
