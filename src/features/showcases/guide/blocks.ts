import { getOssImageUrl } from '@/http/hosts'

export interface GuideBlock {
  id: number
  title: string
  lines: string[]
}

/** The numbers of words, coins and tries must match the rules of the study pages and the server. */
const BLOCKS: [title: string, ...lines: string[]][] = [
  ['选择课程进行学习'],
  ['单词学习模块', '在地图上选择关卡开始闯关。每关大约 6 个单词，完成后解锁下一关。'],
  ['单词听写', '第一次闯关要完成单词听写：拼写正确进入下一个单词，拼写错误可以查看解析。'],
  [
    '闯关完成得学币，依据默写情况评星级',
    '每个一次就拼对的单词得 1 学币，同一个关卡每天奖励一次，每天最多 500 学币。星级由听写的成绩决定。',
  ],
  ['闯关成功，获得额外福利', '过关后解锁消消乐小游戏，玩游戏、做AI阅读也能得学币。再玩已通过的关卡时可以选择模式，星级仍以单词听写为准。'],
  ['AI阅读', '文章用本单元的单词写成。先点击“查看全文”完整读一遍，再点击“阅读练习”开始答题。'],
  ['阅读结束开始作答', '答题时想再看看文章，点击底部的“查看原文”就能重新打开。'],
  ['答题完毕点击 [提交]', '认真读题，答完点击“完成答题”就能提交。有题目没有作答时会提醒你。'],
  ['完成作答得学币', '每答对 1 题得 1 学币，同一套题每天奖励一次，每天最多 500 学币。完成后可以查看答案和解析，也可以返回阅读训练。'],
  ['查看题目解析', '在解析里可以重新查看文章全文、译文和句子成分分析。'],
  ['趣味消消乐', '把英文单词和它的中文意思配成一对。全部配对完成得 6 学币，再玩一局还能再得，每天最多 500 学币。'],
  ['语音消消乐', '大声读出单词，达到 90 分就能消除，每个单词有 3 次机会。读完一关得 6 学币，每个关卡每天奖励一次。'],
  ['句子学习模块', '选择一个句子关卡。每关学习一篇课文，完成后解锁下一关。'],
  ['趣味连词成句', '按顺序点击单词，连成句子。查看答案会清空还没完成的作答，重新作答时答案会再次隐藏。'],
  ['答案清除', '选错了也没关系：点击已经放上去的单词，就能把它们逐个撤回。'],
  ['作答完成系统自动批改', '连好句子立刻批改：答错可以再试一次，答对进入下一句。'],
  ['闯关完成得学币，依据完成情况评星级', '每答对 1 个句子得 1 学币，同一个句子每天最多得 1 学币，每天最多 500 学币。'],
]

export const items = BLOCKS.map(([title, ...lines], index): GuideBlock => ({ id: index + 1, title, lines }))

/** The headings of groups, by the id of the first block in the group. */
export const GROUP_LABELS: Record<number, string> = { 2: '单词学习', 13: '句子学习' }

/** Heights of pictures by the id of their block, at a width of 621. The others have a height of 540. */
const PICTURE_HEIGHTS: Record<number, number> = { 6: 562, 7: 542, 10: 542, 12: 543 }

export const pictureRatioOf = (id: number) => `621 / ${PICTURE_HEIGHTS[id] ?? 540}`

export const introImage = (file: string) => getOssImageUrl(`images/Introduction/${file}`)
