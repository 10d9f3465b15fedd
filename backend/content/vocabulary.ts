/* The words of the vocabulary test, in stages from the first school years to the hardest word lists. */

export interface TestWord {
  /**
   * The English word. It can't contain a space, because an entry is cut at its spaces and the
   * first piece becomes the name.
   */
  name: string
  /**
   * The Chinese meaning, the second piece of an entry. It can't contain a space either: a third
   * piece would be dropped without an error.
   */
  paraphrase: string
  /** Index in `stageNames`. */
  stage: number
}

/**
 * A stage has no number of its own: its position here is the `stage` of its words, so inserting or
 * moving a stage renumbers those after it. Within a text, a comma and a space separate the
 * entries, and one space separates a word from its meaning. A missing space after a comma would
 * merge two entries, and the second word would be lost.
 */
const stages: [name: string, words: string][] = [
  [
    '四年级上',
    'apple 苹果, school 学校, water 水, seven 七, window 窗户, father 父亲, happy 高兴的, yellow 黄色的, milk 牛奶, teacher 教师, rabbit 兔子, pencil 铅笔',
  ],
  [
    '五年级上',
    'kitchen 厨房, weather 天气, library 图书馆, strong 强壮的, Sunday 星期日, breakfast 早餐, healthy 健康的, often 经常, mountain 山, clever 聪明的, river 河流, borrow 借入',
  ],
  [
    '六年级上',
    'hospital 医院, museum 博物馆, holiday 假期, dream 梦想, heavy 重的, travel 旅行, address 地址, quickly 迅速地, ticket 票, worried 担心的, bridge 桥, scientist 科学家',
  ],
  [
    '七年级上',
    'uniform 制服, difficult 困难的, exercise 锻炼, remember 记住, vegetable 蔬菜, village 村庄, bright 明亮的, minute 分钟, customer 顾客, explain 解释, weekend 周末, dangerous 危险的',
  ],
  [
    '八年级上',
    'pollution 污染, suggest 建议, although 虽然, experience 经历, customs 风俗, success 成功, create 创造, patient 耐心的, million 百万, discover 发现, silence 沉默, education 教育',
  ],
  [
    '九年级上',
    'ancient 古老的, influence 影响, purpose 目的, require 需要, solution 解决办法, embarrassed 尴尬的, responsible 有责任的, disappoint 使失望, generation 一代人, express 表达, avoid 避免, confident 自信的',
  ],
  [
    '必修1',
    'survey 调查, ignore 忽视, journey 旅程, attitude 态度, reliable 可靠的, rescue 营救, vocabulary 词汇, frequently 频繁地, earthquake 地震, determine 决定, selfish 自私的, command 命令',
  ],
  [
    '必修3',
    'energetic 精力充沛的, custom 习俗, starve 挨饿, balance 平衡, permit 允许, admire 钦佩, apologize 道歉, steady 稳定的, digest 消化, hesitate 犹豫, mineral 矿物, gradual 逐渐的',
  ],
  [
    '选修一',
    'abstract 抽象的, anticipate 预期, consequence 后果, distinct 明显的, evaluate 评价, accumulate 积累, preserve 保存, reluctant 不情愿的, shelter 庇护所, tendency 趋势, resist 抵抗, artificial 人造的',
  ],
  [
    '英语四级词汇（上）',
    'abandon 放弃, adequate 足够的, capacity 容量, component 组成部分, decline 下降, emphasize 强调, facility 设施, genuine 真正的, illustrate 说明, moderate 适度的, negotiate 谈判, obstacle 障碍',
  ],
  [
    '英语四级词汇（中）',
    'allocate 分配, coherent 连贯的, compensate 补偿, deteriorate 恶化, eliminate 消除, fluctuate 波动, inherent 固有的, legislation 立法, preliminary 初步的, subsequent 随后的, trigger 触发, versatile 多才多艺的',
  ],
  [
    '英语四级词汇（下）',
    'ambiguous 模棱两可的, commodity 商品, contaminate 弄脏, dedicate 奉献, feasible 可行的, hostile 敌对的, incentive 激励, notorious 臭名昭著的, persistent 坚持不懈的, spectacular 壮观的, vulnerable 脆弱的, withdraw 撤回',
  ],
  [
    '英语六级词汇（上）',
    'adverse 不利的, conceive 构想, discrepancy 差异, elicit 引出, fragile 易碎的, impair 损害, lucrative 赚钱的, mediate 调解, obsolete 过时的, plausible 似乎合理的, reconcile 使和解, staple 主要产品',
  ],
  [
    '英语六级词汇（中）',
    'alleviate 减轻, benevolent 仁慈的, clandestine 秘密的, deplete 耗尽, entail 牵涉, formidable 令人敬畏的, hamper 妨碍, incur 招致, pervasive 普遍的, redundant 多余的, scrutiny 仔细审查, tentative 试探性的',
  ],
  [
    '英语六级词汇（下）',
    'aggravate 加重, coerce 强迫, detrimental 有害的, exquisite 精美的, futile 徒劳的, impeccable 无可挑剔的, meticulous 一丝不苟的, ominous 不祥的, precarious 不稳固的, refute 反驳, sporadic 零星的, unanimous 一致同意的',
  ],
  [
    '雅思词汇上',
    'ameliorate 改善, cognitive 认知的, empirical 以实验为依据的, hypothesis 假说, indigenous 本土的, juxtapose 并列, metabolism 新陈代谢, paradigm 范式, proliferate 激增, sediment 沉积物, taxonomy 分类学, viable 切实可行的',
  ],
  [
    '雅思词汇中',
    'anomaly 异常现象, catalyst 催化剂, dichotomy 一分为二, exacerbate 使加剧, germinate 发芽, inadvertent 无意的, mitigate 缓和, nomadic 游牧的, ostensible 表面上的, relinquish 放手, stratum 地层, ubiquitous 无处不在的',
  ],
  [
    '雅思词汇下',
    'abstruse 深奥的, capricious 反复无常的, ephemeral 短暂的, equivocal 含糊其辞的, fastidious 挑剔的, idiosyncrasy 癖好, laconic 言简意赅的, obfuscate 使混乱, perfunctory 敷衍的, recalcitrant 桀骜不驯的, soporific 催眠的, vicissitude 变迁',
  ],
]

/**
 * Keeps the order of `stages`, so that the `stage` of a word finds its name here: 0 is '四年级上' and
 * 17 is '雅思词汇下'.
 */
export const stageNames = stages.map(([name]) => name)

/**
 * Flattens the stages into one list in which the words of a stage stay together, in rising order
 * of `stage`. For example, 'kitchen 厨房' in the second text becomes { name: 'kitchen', paraphrase:
 * '厨房', stage: 1 }.
 */
export const testWords: TestWord[] = stages.flatMap(([, words], stage) =>
  words.split(', ').map((entry) => {
    // The defaults satisfy the type checker, for which a piece may be undefined. An entry without
    // a space would get an empty paraphrase instead of failing.
    const [name = '', paraphrase = ''] = entry.split(' ')
    return { name, paraphrase, stage }
  }),
)
