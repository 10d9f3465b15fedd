import { Group } from '../group'
import { BATTLE, clearMistakes, mistakesOf } from '../rules/mistakes'

export const pk = new Group('/pk')

pk.get('/getPkUserWordMistake', ({ parent, query }) => mistakesOf(parent, BATTLE, query))
pk.post('/clearPkUserWordMistake', ({ parent, body }) => clearMistakes(parent, BATTLE, body))
