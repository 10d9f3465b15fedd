import { blanks, choice, choices, composite, fixed, GAP, judgment, point, textBlank, type BookPlan } from './questions'
import { calculation, DIVIDED_BY, frac, numberBlank, numberChoice, root, system, TIMES } from './sums'

/* Maths and Chinese for all grades but the third and fourth, whose questions are in `maths.ts` and `chinese.ts`. */

// One line for each question is easier to read.
// prettier-ignore
export const youngerMaths: BookPlan = {
  加与减: {
    '20以内的加法': point(1,
      (n) => calculation(`9+${n}`, 9 + n),
      (n) => numberChoice(`树上有 $8$ 只鸟，又飞来 $${n}$ 只，现在有${GAP}只。`, 8 + n, `8+${n}`)),
    '100以内的减法': point(2,
      (n) => calculation(`${n * 10 + 2}-7`, n * 10 - 5),
      (n) => numberChoice(`妈妈买了 $60$ 颗糖，吃了 $${n * 4}$ 颗，还剩${GAP}颗。`, 60 - n * 4, `60-${n * 4}`)),
  },
  乘与除: {
    乘法口诀: point(2,
      (n) => calculation(`${n}${TIMES}6`, n * 6),
      (n) => numberChoice(`每盘有 $5$ 个苹果，$${n}$ 盘共有${GAP}个。`, n * 5, `5${TIMES}${n}`, 5)),
    平均分: point(2,
      (n) => calculation(`${n * 4}${DIVIDED_BY}4`, n),
      (n) => numberChoice(`把 $${n * 3}$ 支铅笔平均分给 $3$ 个小朋友，每人得${GAP}支。`, n, `${n * 3}${DIVIDED_BY}3`)),
  },
}

// prettier-ignore
export const olderMaths: BookPlan = {
  小数与分数: {
    小数乘法: point(2,
      (n) => calculation(`0.5${TIMES}${n}`, n / 2),
      (n) => numberChoice(`每千克苹果 $7.5$ 元，买 $${n * 2}$ 千克要${GAP}元。`, n * 15, `7.5${TIMES}${n * 2}`, 5)),
    小数除法: point(3,
      (n) => calculation(`${(n * 12) / 10}${DIVIDED_BY}0.4`, n * 3),
      (n) => numberChoice(`一根绳子长 $${(n * 15) / 10}$ 米，每 $0.3$ 米剪一段，可以剪${GAP}段。`, n * 5, `${(n * 15) / 10}${DIVIDED_BY}0.3`)),
    分数乘法: point(3,
      (n) => numberBlank(`一本书有 $${n * 20}$ 页，小明看了 $${frac(3, 4)}$，看了${GAP}页。`, n * 15, `${n * 20}${TIMES}${frac(3, 4)}`),
      (n) => choice(`$${frac(1, n)}${TIMES}${frac(1, 3)}=$${GAP}。`, `$${frac(1, n * 3)}$`, [frac(1, n + 3), frac(2, n * 3), frac(2, n + 3)].map((other) => `$${other}$`), '分子乘分子，分母乘分母。')),
    百分数: point(3,
      (n) => numberChoice(`$${n * 50}$ 的 20% 是${GAP}。`, n * 10, `${n * 50}${TIMES}0.2`, 5),
      (n) => judgment(`$${n * 4}$ 人中有 $${n}$ 人戴眼镜，占 25%。`, true, `$${n}${DIVIDED_BY}${n * 4}=0.25$，也就是 25%。`)),
  },
}

// prettier-ignore
export const juniorMaths: BookPlan = {
  有理数: {
    有理数的加减: point(3,
      (n) => calculation(`-${n}-5`, -n - 5),
      (n) => numberChoice(`早上气温是 $-${n}$℃，中午上升了 $12$℃，中午是${GAP}℃。`, 12 - n, `-${n}+12`)),
  },
  方程与方根: {
    方程组初步: point(5,
      (n) => blanks(`方程组 ${system(`x+y=${n * 2 + 3}`, 'x-y=3')} 的解是 $x=$${GAP}，$y=$${GAP}。`, [n + 3, n], [n + 2, n + 1], `①＋②，得 $2x=${n * 2 + 6}$，所以 $x=${n + 3}$；代入①，得 $y=${n}$。`),
      (n) => composite(`已知 ${system('y=2x', `x+y=${n * 3}`)}`,
        numberBlank(`把①代入②，得 $x=$${GAP}。`, n, `x=${frac(n * 3, 3)}`, `由 $3x=${n * 3}$ 得 `),
        numberBlank(`$y=$${GAP}。`, n * 2, `y=2${TIMES}${n}`))),
    平方与平方根: point(4,
      (n) => numberChoice(`$${root(n * n)}+3^{2}=$${GAP}。`, n + 9, `${root(n * n)}+3^{2}=${n}+9`, 3),
      (n) => blanks(`化简：$${root(n * n * 2)}=$${GAP}。`, `${n}${root(2)}`, `${n * n}${root(2)}`, `$${root(n * n * 2)}=${root(`${n}^{2}${TIMES}2`)}=${n}${root(2)}$。`),
      (n) => choices(`下面各式中，结果等于 $${n}$ 的有${GAP}。`, [`$${root(n * n)}$`, `$${frac(root(n * n * 4), 2)}$`], [`$${root(n)}$`, `$${root(frac(n * n, 4))}$`], `$${root(n * n)}=${n}$，$${frac(root(n * n * 4), 2)}=${frac(n * 2, 2)}=${n}$。`)),
  },
}

// prettier-ignore
export const youngerChinese: BookPlan = {
  字与词: {
    拼音: fixed(1,
      choice(`“花”的声母是${GAP}。`, 'h', ['f', 'u', 'k'], '“花”读 huā。'),
      judgment('ü 和 j、q、x 相拼时，上面的两点要去掉。', true, '例如“去”写作 qù。')),
    量词: fixed(1,
      choice(`一${GAP}小河`, '条', ['只', '个', '本'], '又细又长的东西常用“条”。'),
      textBlank(`草地上有一${GAP}马。`, '匹', '只', '马用“匹”来数。')),
    反义词: fixed(1,
      textBlank(`“大”的反义词是“${GAP}”。`, '小', '少', '“少”的反义词是“多”。'),
      choice(`“高兴”的反义词是${GAP}。`, '难过', ['快乐', '开心', '高大'], '“快乐”和“开心”是“高兴”的近义词。')),
  },
  古诗: {
    古诗: fixed(2,
      textBlank(`举头望明月，低头思${GAP}。`, '故乡', '古乡', '出自李白的《静夜思》。'),
      choice(`“白毛浮绿水，红掌拨清波”写的是${GAP}。`, '鹅', ['鸭', '鱼', '鸟'], '出自骆宾王的《咏鹅》。')),
  },
}

// prettier-ignore
export const olderChinese: BookPlan = {
  词语与阅读: {
    关联词语: fixed(3,
      choice(`${GAP}天气不好，比赛照常进行。`, '尽管', ['因为', '如果', '只要'], '前后意思相反，是转折关系。'),
      textBlank(`只有多读书，${GAP}能写出好文章。`, '才', '就', '“只有”和“才”搭配，“只要”和“就”搭配。')),
    说明方法: fixed(3,
      choice(`“鲸最大的约有十六万公斤重”用的说明方法是${GAP}。`, '列数字', ['打比方', '作比较', '举例子'], '句中有准确的数字。'),
      judgment('说明文可以用打比方的方法，让事物更容易懂。', true, '例如把太阳比作大火球。')),
  },
  古诗文: {
    古诗默写: fixed(3,
      textBlank(`粉骨碎身浑不怕，要留${GAP}在人间。`, '清白', '青白', '出自于谦的《石灰吟》。'),
      choice(`“王师北定中原日，家祭无忘告乃翁”的作者是${GAP}。`, '陆游', ['李白', '杜牧', '孟浩然'], '出自《示儿》，写诗人盼望国家统一。')),
    文言文入门: fixed(4,
      choice(`“学而时习之”的“之”指${GAP}。`, '学过的知识', ['老师', '时间', '去'], '这句话的意思是：学了知识，按时温习。'),
      judgment('“弈秋，通国之善弈者也”的意思是弈秋是全国最会下棋的人。', true, '“弈”就是下棋。')),
  },
}
