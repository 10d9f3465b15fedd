/** A level of the scale, from primary school to the word lists of IELTS and TOEFL. */
export interface Stage {
  /**
   * Three rows share each stage, so a row is identified only by `stage` and `level` together.
   */
  stage: string
  /**
   * The step within the stage. The lowest step is "初级", except for "雅思/托福", where it is "低级", so a
   * comparison with one fixed name would miss a row.
   */
  level: string
  /** The grades and word lists of this level, without separators: "五年级上五年级下". */
  grades: string
  /** The range of the number of words that a student of this level knows. */
  min: number
  /**
   * Within a stage, this equals the `min` of the next row. Between stages, ranges can coincide:
   * the last row of "高中" and the first of "四级" both go from 3800 to 4500. A number of words
   * therefore does not determine a row, and `resultOf` searches by `grades` instead.
   */
  max: number
  language_ability: string
  analysis: string
  suggestion: string
}

export interface TestResult {
  /**
   * Present even for an unknown level, which gets the lowest row. Only the estimate tells the two
   * apart: "三年级上" gives 300, an unknown level 0.
   */
  row: Stage
  /** The lowest number of words that fits the child's level. */
  estimate: number
}

/** Returns the result for a grade or word list, such as "五年级上". If it is unknown, the result is the lowest level with 0 words. */
export function resultOf(resultLevel: unknown): TestResult {
  // The empty string must be kept out of the search: `includes('')` is true for every row, so
  // `at(-1)` would return the highest level instead of the lowest.
  const isGiven = typeof resultLevel === 'string' && resultLevel !== ''
  // A substring search: "五年级下" is found in "五年级上五年级下". The name must occur there character for
  // character, including the full-width brackets in "英语四级词汇（下）". If several rows match, the last
  // and thus highest one wins: a bare "必修" would fit two rows and give the one with "必修3必修4".
  const row = isGiven ? stages.filter(({ grades }) => grades.includes(resultLevel)).at(-1) : undefined
  // For "必修2", the row is "高中" "初级" and the estimate its `min`, 2500. The fallback needs `stages`
  // to have at least one row.
  return row ? { row, estimate: row.min } : { row: stages[0]!, estimate: 0 }
}

/**
 * The order matters: `resultOf` falls back to the first row and prefers the last match, and the
 * test compares the rows one by one with the backend's level names. A new row belongs at the place
 * of its level, and its `grades` should contain no name that another row already has, or the later
 * row would take over that name. As a constant below the function that reads it, the list is
 * available once the module has been evaluated.
 */
export const stages: readonly Stage[] = [
  {
    stage: '小学',
    level: '初级',
    grades: '三年级上三年级下四年级上四年级下',
    min: 300,
    max: 500,
    language_ability: '掌握基础日常词汇，能认读简单单词，可进行短句跟读与基础问答，语法与拼写较弱。',
    analysis: '词汇覆盖不足，认读为主，主动运用与拼写能力薄弱，句子理解依赖图片或语境提示。',
    suggestion: '以高频基础词、自然拼读、跟读模仿为主，强化单词认读、发音与简单拼写，每日少量高频重复。',
  },
  {
    stage: '小学',
    level: '中级',
    grades: '五年级上五年级下',
    min: 500,
    max: 800,
    language_ability: '能认读常用词汇，理解简单对话与短文，可完成基础句型表达，具备初步拼写与朗读能力。',
    analysis: '核心词汇掌握较完整，能应对课内基础题型，但长句理解、词汇灵活运用仍不足。',
    suggestion: '巩固课内核心词，加入短句朗读、情景对话练习，强化单词在句子中的运用与简单听写。',
  },
  {
    stage: '小学',
    level: '高级',
    grades: '六年级上六年级下',
    min: 800,
    max: 1000,
    language_ability: '熟练掌握小学核心词汇，能流畅朗读短文，理解简单篇章，可完成基础写作与日常交流。',
    analysis: '词汇量与运用能力达标，语法与篇章理解较稳定，可向初中衔接词汇与句式做过渡。',
    suggestion: '适当拓展衔接词汇，加强阅读理解与简单书面表达，培养语感与自主阅读习惯。',
  },
  {
    stage: '初中',
    level: '初级',
    grades: '七年级上七年级下',
    min: 1000,
    max: 1500,
    language_ability: '掌握基础词汇，能理解简单课文，但生词量大、阅读卡顿明显，语法与完形填空失分较多。',
    analysis: '核心词汇覆盖率不足，词义辨析、固定搭配薄弱，影响阅读速度与答题准确性。',
    suggestion: '优先攻克教材核心词与高频短语，强化词义、词性与搭配，配合课文精读与错题复盘。',
  },
  {
    stage: '初中',
    level: '中级',
    grades: '八年级上八年级下',
    min: 1500,
    max: 2000,
    language_ability: '能完成课内阅读、完形、写作基础题型，理解常见话题篇章，表达较通顺但词汇较单一。',
    analysis: '基础词汇较扎实，短语与句型掌握尚可，但高级表达、同义替换、长难句分析仍需提升。',
    suggestion: '强化高频短语、句型与语法结构，增加篇章精读，训练同义替换与段落概括能力。',
  },
  {
    stage: '初中',
    level: '高级',
    grades: '九年级上九年级下',
    min: 2000,
    max: 2500,
    language_ability: '词汇覆盖全面，阅读速度稳定，能准确理解篇章逻辑，写作句式丰富、表达较地道。',
    analysis: '词汇量与运用能力达到优秀水平，可应对中考难度及高中入门内容，具备较好自学能力。',
    suggestion: '拓展高中衔接词汇，加强长难句分析与书面表达逻辑，提升阅读速度与信息定位能力。',
  },
  {
    stage: '高中',
    level: '初级',
    grades: '必修1必修2',
    min: 2500,
    max: 3000,
    language_ability: '基础词汇不足，阅读速度慢、生词多，完形与语法填空易错，写作依赖简单句。',
    analysis: '核心词掌握不牢，熟词生义、一词多义、固定搭配薄弱，直接影响理解与得分。',
    suggestion: '系统梳理高考核心词，重点突破高频词、短语与搭配，结合真题语境记忆，强化精读。',
  },
  {
    stage: '高中',
    level: '中级',
    grades: '必修3必修4',
    min: 3000,
    max: 3800,
    language_ability: '能应对高考主流题型，阅读较流畅，完形与语法填空稳定，写作结构完整但表达偏基础。',
    analysis: '词汇量基本达标，篇章理解较好，但高级词汇、同义替换、逻辑连接词使用不足。',
    suggestion: '强化高频核心词的深度掌握（词义、搭配、变形），提升句式多样性与书面表达精度。',
  },
  {
    stage: '高中',
    level: '高级',
    grades: '选修一选修二',
    min: 3800,
    max: 4500,
    language_ability: '词汇覆盖完整，阅读速度快、理解精准，写作句式丰富、逻辑清晰，可应对高考高分要求。',
    analysis: '词汇量与语言运用能力优秀，熟词生义、语境理解、逻辑推理能力较强。',
    suggestion: '拓展大学四级衔接词汇，强化速读、主旨与细节定位，提升写作地道性与文采。',
  },
  {
    stage: '四级',
    level: '初级',
    grades: '英语四级词汇（上）',
    min: 3800,
    max: 4500,
    language_ability: '阅读卡顿明显，听力依赖简单词，写作词汇贫乏，长难句理解困难。',
    analysis: '核心词汇覆盖率不足，听力与快速阅读能力薄弱。',
    suggestion: '优先四级高频核心词，强化听力精听、阅读定位与基础写作句型。',
  },
  {
    stage: '四级',
    level: '中级',
    grades: '英语四级词汇（中）',
    min: 4500,
    max: 5500,
    language_ability: '能通过大部分题型，阅读较顺畅，听力可抓住大意，写作结构完整。',
    analysis: '基础词汇够用，但同义替换、短语、逻辑词不足，影响高分。',
    suggestion: '重点突破高频短语、同义替换、长难句拆解，加强真题限时训练。',
  },
  {
    stage: '四级',
    level: '高级',
    grades: '英语四级词汇（下）',
    min: 5500,
    max: 6000,
    language_ability: '阅读速度快、听力稳定，写作表达丰富，可冲击高分/优秀。',
    analysis: '词汇量与运用达标，语境理解与信息筛选能力强。',
    suggestion: '向六级过渡，提升学术词汇、速读精度与写作表达地道性。',
  },
  {
    stage: '六级',
    level: '初级',
    grades: '英语六级词汇（上）',
    min: 5500,
    max: 6000,
    language_ability: '生词多、阅读吃力，听力语速快易失分，写作表达简单、错误较多。',
    analysis: '词汇深度与广度不足，学术词汇、抽象词薄弱。',
    suggestion: '系统学习六级核心词与学术高频词，强化精读、精听与段落逻辑分析。',
  },
  {
    stage: '六级',
    level: '中级',
    grades: '英语六级词汇（中）',
    min: 6000,
    max: 7000,
    language_ability: '能完成大部分题目，阅读与听力整体可控，写作结构清晰但词汇偏基础。',
    analysis: '词汇量基本达标，但高级表达、同义替换、逻辑连接使用不足。',
    suggestion: '强化高频学术词、固定搭配与同义替换，提升篇章逻辑与写作句式复杂度。',
  },
  {
    stage: '六级',
    level: '高级',
    grades: '英语六级词汇（下）',
    min: 7000,
    max: 8000,
    language_ability: '阅读高效、听力稳定，写作句式多样、用词精准，具备冲击高分能力。',
    analysis: '词汇量与语言运用成熟，适应学术类篇章与复杂语境。',
    suggestion: '拓展雅思/托福入门词汇，强化批判性阅读与正式书面表达。',
  },
  {
    stage: '雅思/托福',
    level: '低级',
    grades: '雅思词汇上',
    min: 7000,
    max: 8000,
    language_ability: '学术词汇不足，长难句理解困难，听力与阅读速度跟不上，口语/写作表达受限。',
    analysis: '词汇广度与深度均不足，学术场景词汇、逻辑词、同义替换薄弱，无法适应考试节奏。',
    suggestion: '系统搭建学术核心词汇体系，重点突破听读高频词、学科基础词，配合精读精听。',
  },
  {
    stage: '雅思/托福',
    level: '中级',
    grades: '雅思词汇中',
    min: 8000,
    max: 10000,
    language_ability: '能基本适应雅思/托福篇章难度，阅读与听力可获取大意，口语/写作可完成任务但表述一般。',
    analysis: '词汇量够用，但学术搭配、同义替换、逻辑连接、正式表达仍需提升。',
    suggestion: '强化学术搭配、同义替换、逻辑连接词，提升信息筛选、概括与结构表达能力。',
  },
  {
    stage: '雅思/托福',
    level: '高级',
    grades: '雅思词汇下',
    min: 10000,
    max: 12000,
    language_ability: '词汇覆盖全面，阅读速度快、听力捕捉细节准确，口语写作表达地道、逻辑严谨。',
    analysis: '具备较强学术语言能力，能稳定应对高分段要求，词汇深度与运用成熟。',
    suggestion: '聚焦高频难题题型，提升逻辑深度、表达地道性与答题策略，冲刺目标分数。',
  },
]
