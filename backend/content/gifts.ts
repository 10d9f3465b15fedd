/** What coins buy. A gift without a `drawing` is shown with the app's default picture. */
export interface Gift {
  /**
   * Unique in the list, and so far equal to the gift's position, beginning with 1.
   */
  id: number
  /**
   * A name, not a path. The type accepts any text, so a misspelt name is not noticed by the
   * compiler.
   */
  drawing?: string
  title: string
  /**
   * In coins, not in cents as the prices of courses are. It ranges from 30 to 2600.
   */
  price: number
  /** Pieces in stock when the server first starts. */
  stock: number
  /** Pieces ordered before the server first starts. */
  exchangedBefore: number
  /** The maximum of pieces for one family; missing if there is none. */
  limit?: number
  /**
   * Fixed text that is not derived from the other fields. The three gifts with a limit of 1 also
   * state this limit here, so a change of the limit needs a change of the text.
   */
  desc: string
  /** Short texts on the detail picture. */
  facts: string[]
}

/**
 * Stock and earlier orders are separate counts, and the first does not include the second: the
 * plush toy starts with 300 pieces although 486 were ordered before. The headphones start with
 * only 2 pieces and have no limit, so nothing in their entry keeps one family from taking both.
 * Facts may be empty, as for the last gift, which also has no drawing; the other gifts have three
 * each.
 */
export const gifts: Gift[] = [
  {
    id: 1,
    drawing: 'stickers',
    title: 'Lumi 奖励贴纸 给努力的自己一颗星',
    price: 30,
    stock: 5000,
    exchangedBefore: 2318,
    desc: '学会一关，就给自己贴一颗小星星。贴在课本、水杯和作业本上都好看，撕下来也不留胶。',
    facts: ['6 张共 96 枚', '防水覆膜', '撕下不留胶'],
  },
  {
    id: 2,
    drawing: 'plush',
    title: 'Lumi 毛绒玩偶 陪你背单词的好伙伴',
    price: 600,
    stock: 300,
    exchangedBefore: 486,
    limit: 1,
    desc: '把 Lumi 抱回家！软软的身体，系着蓝色小围巾，坐在书桌上陪你读完每一个单词。每个家庭限兑 1 件。',
    facts: ['高 25 厘米', '亲肤短绒', '可以水洗'],
  },
  {
    id: 3,
    drawing: 'notebook',
    title: '英语抄写本 3 本装',
    price: 50,
    stock: 3000,
    exchangedBefore: 1742,
    desc: '和听写页面一样的四线三格，字母该占哪一格一看就懂。米白纸张，写久了眼睛也不累。',
    facts: ['每本 40 页', '米白护眼纸', '可以平摊'],
  },
  {
    id: 4,
    drawing: 'bottle',
    title: '儿童吸管保温杯',
    price: 320,
    stock: 500,
    exchangedBefore: 653,
    desc: '一按就开，倒过来也不漏。早上装的温水，到下午放学还是暖的。',
    facts: ['容量 400 毫升', '保温 8 小时', '一键开盖'],
  },
  {
    id: 5,
    drawing: 'cards',
    title: '看图识词闪卡',
    price: 80,
    stock: 2000,
    exchangedBefore: 1265,
    desc: '正面是图画和单词，背面是音标和例句。和爸爸妈妈比一比，看谁先说出来。',
    facts: ['60 个常用词', '双面印刷', '圆角不划手'],
  },
  {
    id: 6,
    drawing: 'backpack',
    title: '轻便护脊双肩书包',
    price: 1500,
    stock: 120,
    exchangedBefore: 97,
    limit: 1,
    desc: '宽肩带加透气背垫，课本、水杯和文具各有各的位置。每个家庭限兑 1 件。',
    facts: ['仅重 650 克', '透气背垫', '夜间反光条'],
  },
  {
    id: 7,
    drawing: 'pencils',
    title: '三角杆 HB 铅笔',
    price: 40,
    stock: 4000,
    exchangedBefore: 2056,
    desc: '三角笔杆帮小手找到正确的握笔位置，笔芯顺滑，不容易断。',
    facts: ['每盒 6 支', '三角笔杆', '自带橡皮头'],
  },
  {
    id: 8,
    drawing: 'books',
    title: '英文启蒙绘本 3 册',
    price: 280,
    stock: 600,
    exchangedBefore: 538,
    desc: '小狐狸、大鲸鱼和月亮火箭的三个故事，用的都是孩子学过的单词。睡前读一本刚刚好。',
    facts: ['每册 32 页', '大字全彩', '附中文译文'],
  },
  {
    id: 9,
    drawing: 'case',
    title: '星空大容量笔袋',
    price: 150,
    stock: 1000,
    exchangedBefore: 874,
    desc: '铅笔、橡皮、直尺都装得下。大开口一眼看到底，找文具不用翻。',
    facts: ['长 21 厘米', '耐磨帆布', '顺滑拉链'],
  },
  {
    id: 10,
    drawing: 'clock',
    title: '早读静音小闹钟',
    price: 450,
    stock: 400,
    exchangedBefore: 312,
    desc: '走起来没有滴答声，到点叫你起床早读。大大的数字，还能学着用英语说时间。',
    facts: ['静音机芯', '柔和夜灯', '附送电池'],
  },
  {
    id: 11,
    drawing: 'crayons',
    title: '12 色可水洗蜡笔',
    price: 120,
    stock: 1500,
    exchangedBefore: 921,
    desc: '每支蜡笔上都印着颜色的英文名字，一边画画一边认。弄到手上，清水一冲就掉。',
    facts: ['12 种颜色', '印有英文色名', '清水可洗'],
  },
  {
    id: 12,
    drawing: 'lamp',
    title: '学习护眼台灯',
    price: 2000,
    stock: 60,
    exchangedBefore: 45,
    limit: 1,
    desc: '光线柔和均匀，照亮整张书桌。学满 40 分钟会提醒你望望远处。每个家庭限兑 1 件。',
    facts: ['三档亮度', '灯臂可调', '休息提醒'],
  },
  {
    id: 13,
    drawing: 'headphones',
    title: '儿童头戴式跟读耳机（限量）',
    price: 2600,
    stock: 2,
    exchangedBefore: 28,
    desc: '听得清，也录得清，跟读评分的好帮手。音量有上限，保护小耳朵。数量很少，兑完为止。',
    facts: ['音量上限 85 分贝', '自带麦克风', '柔软耳罩'],
  },
  {
    id: 14,
    title: '惊喜图书盲盒',
    price: 200,
    stock: 800,
    exchangedBefore: 407,
    desc: '盒子里有三本英文小书，讲的是什么，打开才知道。',
    facts: [],
  },
]
