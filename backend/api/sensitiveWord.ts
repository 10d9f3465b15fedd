import { EndpointGroup } from '../endpointGroup'

export const sensitiveWord = new EndpointGroup('/sensitiveWord')

/** Words that the app refuses in names: they pretend to be official, or insult. */
const words = ['官方', '客服', '管理员', '笨蛋', '傻瓜', '白痴', '混蛋', '去死']

sensitiveWord.guest.get('/list', () => words)
