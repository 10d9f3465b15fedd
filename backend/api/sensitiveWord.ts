import { Group } from '../group'

export const sensitiveWord = new Group('/sensitiveWord')

/** Names that pretend to be the maker's, and those that hurt. */
const words = ['官方', '客服', '管理员', '笨蛋', '傻瓜', '白痴', '混蛋', '去死']

sensitiveWord.guest.get('/list', () => words)
