/*
 * Builds the schools, coaches and students from compact tables, and renders one of them as an HTML
 * article. `groupsOf` turns each shelf of a table into a group and each tuple on it into a
 * showcase, splitting the packed strings on the way; this happens once, when the module loads.
 * `articleOf` works from a finished showcase and leaves out its title, setting and drawings. Ids
 * come from positions in the tables, so the order of shelves and entries matters.
 */
import type { Article } from './articles'

/* The coaches, schools and students of the companion tab. All are made up, and each article says so. */

export interface Showcase {
  /**
   * The id of the group followed by the place in it: 231 is the first showcase of group 23.
   */
  id: number
  title: string
  setting: Article['cover']['scene']
  drawings: string[]
  lead: string
  facts: [name: string, value: string][]
  /** The heading of a list, followed by the entries of the list. */
  points: string[]
  /**
   * Without quotation marks, because `articleOf` adds them.
   */
  saying: string
}

interface ShowcaseGroup {
  id: number
  /** 1 school, 2 coach, 3 student. */
  type: number
  title: string
  items: Showcase[]
}

/**
 * `cover` is the setting and the drawings of a showcase, separated by spaces. `facts` and `points` are lists, separated by "|". The first
 * entry of `points` is their heading.
 */
type Entry = [title: string, cover: string, lead: string, facts: string, points: string, saying: string]

const COACHES: Record<string, Entry[]> = {
  单词教练: [
    ['星星老师：让单词自己开口', 'room woman-teacher books abacus', '她从不让孩子抄十遍单词，而是先问一句：“你猜它怎么读？”', '自然拼读、音标入门|三至四年级', '她的课堂|每个新词先听、再拆、最后拼|用五分钟小游戏复习昨天的单词|下课前请孩子当一回小老师', '会读，就已经记住一半了。'],
    ['大树老师：和遗忘赛跑', 'meadow man-teacher alarm-clock seedling', '他给每个孩子画一棵单词树，复习一次，就添一片叶子。', '复习规划、词汇积累|五至六年级', '他的办法|新词当天回顾，隔天再见一面|错过的单词单独成册|每周和孩子一起数一数新叶子', '忘记很正常，再见一面就好。'],
    ['橙子老师：单词里有故事', 'town woman-artist artist-palette tangerine', '一支画笔、三个单词，她就能讲出一个让全班笑起来的故事。', '图像记忆、词根词缀|小学至初一', '她的课堂|把难记的单词画成小漫画|从 sun 和 flower 猜出 sunflower|请孩子用新词编自己的故事', '记得住的，都是有意思的。'],
  ],
  阅读教练: [
    ['月亮老师：睡前十分钟', 'night woman-curly-hair open-book owl', '她相信，每天一个小故事，胜过周末一整套练习题。', '绘本共读、分级阅读|一至四年级', '给家长的建议|选孩子能读懂九成的书|遇到生词先看图猜一猜|读完聊一聊，不必考一考', '喜欢读，比读得多更重要。'],
    ['海豚老师：带着问题去读', 'sea man-detective dolphin magnifying-glass-tilted-left', '在他的课上，每篇文章都是一桩等着孩子破解的小案件。', '阅读理解、长句分析|五年级至初中', '三步读文章|先看标题，猜猜会讲什么|找出每句话的主语和谓语|回到原文，为答案找证据', '答案都藏在文章里。'],
  ],
  口语教练: [
    ['云朵老师：先敢说，再说好', 'meadow woman-singer microphone parrot', '再害羞的孩子，也会跟着她的小鹦鹉说出第一句 Hello。', '情景对话、英文儿歌|一至三年级', '她的课堂|从跟唱一首儿歌开始|孩子说完之前不打断|每次只纠正一个发音', '声音小一点没关系，我听得见。'],
    ['雪人老师：把课文演出来', 'snow man-curly-hair snowman-without-snow performing-arts', '他把每篇课文排成小短剧，人人都有一句台词。', '语音语调、课本剧|四至六年级', '排一出短剧|听录音，标出重读的词|两人一组，交换角色|录下来，自己当评委', '语言是用来交朋友的。'],
  ],
}

const SCHOOLS: Record<string, Entry[]> = {
  小学: [
    ['彩虹桥小学', 'meadow school rainbow bus', '每天早上八点，彩虹桥小学的走廊里都是读英语的声音。', '晨读十分钟|三至六年级', '学校的做法|晨读跟着课本进度走|每班设一位“单词小队长”|月末把闯关地图贴上墙', '每天一小步，一学期就是一大步。'],
    ['小海螺实验小学', 'town school spiral-shell sailboat', '这所海边的小学，把英语课搬到了码头和集市上。', '生活里的英语|一至六年级', '学校的做法|给校园里的东西挂上英文名牌|每学期办一次英语小集市|高年级给低年级读绘本', '用得上的英语，才学得进去。'],
    ['松果山小学', 'snow house evergreen-tree chipmunk', '山里的冬天很长，孩子们围着火炉读完了一整架英文故事。', '冬日阅读角|二至五年级', '学校的做法|图书按难度贴上颜色|读完一本，画一张推荐卡|每周五是故事分享会', '书里有山外面的世界。'],
  ],
  初中: [
    ['启明星中学', 'night school telescope glowing-star', '天文社的同学为了读懂一张英文星图，自己办起了词汇小组。', '兴趣主题阅读|七至九年级', '学校的做法|从感兴趣的话题选文章|小组共建一本生词本|期末用英语做三分钟介绍', '好奇心是最好的老师。'],
    ['银杏湾中学', 'town classical-building trophy fallen-leaf', '一年一度的单词擂台赛，是银杏湾最热闹的日子。', '单词擂台赛|七至八年级', '比赛怎么比|全班参加，按进步多少计分|赛前两周一起复习|输了的队伍出下一轮的题', '和昨天的自己比。'],
  ],
}

const STUDENTS: Record<string, Entry[]> = {
  进步之星: [
    ['小豆苗：不再害怕听写', 'room boy pencil hundred-points', '以前一听写就肚子疼的小豆苗，现在会主动说：“再来一组！”', '四年级|单词听写', '他是怎么做的|每天只闯一关，不贪多|拼错的词第二天先复习|把得到的星星记在日历上', '原来我不是记不住，只是没复习。'],
    ['小草莓：读完第一本英文书', 'meadow girl open-book strawberry', '从一页只有一句话的绘本开始，她读完了自己的第一本章节书。', '五年级|AI阅读', '她是怎么做的|先听一遍，再自己读|每篇只查三个生词|把故事讲给弟弟听', '我想知道后来怎么样了。'],
  ],
  坚持之星: [
    ['小火箭：一百天打卡', 'night child rocket spiral-calendar', '连去外婆家过年，他也没有忘记每天的十分钟。', '三年级|打卡日历', '他的小习惯|晚饭后固定时间学习|先复习，再学新词|满十天，和爸爸庆祝一次', '十分钟很短，一百个十分钟很长。'],
    ['小雪花：和妈妈一起学', 'snow girl woman snowman-without-snow', '妈妈说自己也忘了不少单词，于是她们成了同桌。', '六年级|21天抗遗忘', '母女俩的约定|互相听写，互相批改|谁错得少，谁选周末的电影|不会的一起查', '教妈妈的时候，我记得最牢。'],
  ],
  口语之星: [
    ['小浪花：给动画配音', 'sea child whale microphone', '一只大蓝鲸的四句台词，他练到全家人都会背。', '二年级|原版动画', '他是怎么练的|听一句，停一下，学一句|连语气和表情一起模仿|录下来和原声比一比', '我现在会说鲸鱼的英语了。'],
    ['小铃铛：第一次上台', 'town girl studio-microphone bell', '从不敢举手，到在全校面前介绍自己的小猫，她用了一个学期。', '五年级|分句朗读', '她是怎么练的|先读给小猫听|再读给家人听|上台前深呼吸三次', '紧张也没关系，我准备好了。'],
  ],
}

/**
 * `factNames` are matched to the facts of an entry by position, so each entry has to list its
 * facts in that order. A fact beyond the last name would get an undefined one.
 */
function groupsOf(type: number, factNames: string[], shelves: Record<string, Entry[]>) {
  return Object.entries(shelves).map(([name, entries], shelf): ShowcaseGroup => {
    // The second shelf of type 1 gets 12. Ten shelves fit in a type and ten entries on a shelf; an
    // eleventh would take the first id of the next type or shelf. Inserting one before others
    // renumbers those after it, so new ones belong at the end.
    const id = type * 10 + shelf + 1
    const items = entries.map(([title, cover, lead, facts, points, saying], index): Showcase => {
      // The first word is the setting and the rest are drawings: "sea child whale microphone"
      // gives `sea` and three drawings. Words need exactly one space between them, or an empty
      // drawing name appears. The setting has to be spelled with care, as the cast below keeps the
      // compiler from checking it.
      const [setting, ...drawings] = cover.split(' ')
      return {
        ...{ id: id * 10 + index + 1, title, drawings, lead, saying },
        setting: setting as Showcase['setting'],
        facts: facts.split('|').map((fact, row) => [factNames[row]!, fact]),
        points: points.split('|'),
      }
    })
    return { id, type, title: name, items }
  })
}

/**
 * Each list of names follows the order of the facts in its table: students give their grade first,
 * schools and coaches give theirs second.
 */
export const showcaseGroups = [
  ...groupsOf(1, ['特色', '参加年级'], SCHOOLS),
  ...groupsOf(2, ['擅长', '带班年级'], COACHES),
  ...groupsOf(3, ['年级', '最爱用'], STUDENTS),
]

/**
 * Takes the heading off `points`, where `groupsOf` leaves it in first place. The texts go into the
 * HTML as they stand, so a literal less-than sign or ampersand in the tables has to be written as
 * an entity. The closing paragraph is what tells readers that the people and schools are invented.
 */
export const articleOf = ({ lead, facts, points: [heading, ...points], saying }: Showcase) =>
  [
    `<p>${lead}</p>`,
    `<table style="width:100%">${facts.map(([name, value]) => `<tr><th>${name}</th><td>${value}</td></tr>`).join('')}</table>`,
    `<h3>${heading}</h3><ul>${points.map((point) => `<li>${point}</li>`).join('')}</ul>`,
    `<blockquote><strong>“${saying}”</strong></blockquote>`,
    '<p style="color:#5f6775;font-size:0.85em">本文为示例，其中的人物与学校均属虚构。</p>',
  ].join(' ')
