import { blanks, choice, choices, composite, fixed, GAP, judgment, point, written, type BookPlan } from './questions'
import { calculate, fill, frac, OVER, pick, root, system, TIMES } from './sums'

/* What children learn from the fifth year on. A line for each question reads best. */

// prettier-ignore
export const maths: BookPlan = {
  小数与分数: {
    小数乘法: point(2,
      (n) => calculate(`0.5${TIMES}${n}`, n / 2),
      (n) => pick(`每千克苹果 $7.5$ 元，买 $${n * 2}$ 千克要${GAP}元。`, n * 15, `7.5${TIMES}${n * 2}`, 5)),
    小数除法: point(3,
      (n) => calculate(`${(n * 12) / 10}${OVER}0.4`, n * 3),
      (n) => pick(`一根绳子长 $${(n * 15) / 10}$ 米，每 $0.3$ 米剪一段，可以剪${GAP}段。`, n * 5, `${(n * 15) / 10}${OVER}0.3`)),
    分数乘法: point(3,
      (n) => fill(`一本书有 $${n * 20}$ 页，小明看了 $${frac(3, 4)}$，看了${GAP}页。`, n * 15, `${n * 20}${TIMES}${frac(3, 4)}`),
      (n) => choice(`$${frac(1, n)}${TIMES}${frac(1, 3)}=$${GAP}。`, `$${frac(1, n * 3)}$`, [frac(1, n + 3), frac(2, n * 3), frac(2, n + 3)].map((other) => `$${other}$`), '分子乘分子，分母乘分母。')),
    百分数: point(3,
      (n) => pick(`$${n * 50}$ 的 20% 是${GAP}。`, n * 10, `${n * 50}${TIMES}0.2`, 5),
      (n) => judgment(`$${n * 4}$ 人中有 $${n}$ 人戴眼镜，占 25%。`, true, `$${n}${OVER}${n * 4}=0.25$，也就是 25%。`)),
  },
  方程与比: {
    简易方程: point(3,
      (n) => fill(`方程 $3x+5=${n * 3 + 5}$ 的解是 $x=$${GAP}。`, n, `${n * 3}${OVER}3`, '两边先减去 5，'),
      (n) => judgment(`$x=${n}$ 是方程 $4x=${n * 4 + 4}$ 的解。`, false, `$4${TIMES}${n}=${n * 4}$，左右两边不相等。`)),
    按比分配: point(4,
      (n) => pick(`把 $${n * 5}$ 颗糖按 $2:3$ 分给弟弟和姐姐，弟弟得${GAP}颗。`, n * 2, `${n * 5}${OVER}5${TIMES}2`),
      (n) => fill(`糖和水按 $1:${n + 4}$ 配成糖水，$10$ 克糖要加水${GAP}克。`, (n + 4) * 10, `10${TIMES}${n + 4}`)),
  },
  图形: {
    圆的周长: point(3,
      (n) => fill(`直径 $${n}$ 厘米的圆，周长约${GAP}厘米。`, (n * 314) / 100, `3.14${TIMES}${n}`, 'π 取 3.14，'),
      () => judgment('圆的半径扩大到原来的 2 倍，周长也扩大到原来的 2 倍。', true, '周长是半径的 2π 倍。')),
    长方体的体积: point(3,
      (n) => pick(`长 $${n}$ 分米、宽 $3$ 分米、高 $4$ 分米的长方体，体积是${GAP}立方分米。`, n * 12, `${n}${TIMES}3${TIMES}4`, 4),
      (n) => fill(`棱长 $${n}$ 厘米的正方体，体积是${GAP}立方厘米。`, n ** 3, `${n}^{3}`)),
  },
}

// prettier-ignore
export const juniorMaths: BookPlan = {
  有理数: {
    有理数的加减: point(3,
      (n) => calculate(`-${n}-5`, -n - 5),
      (n) => pick(`早上气温是 $-${n}$℃，中午上升了 $12$℃，中午是${GAP}℃。`, 12 - n, `-${n}+12`)),
  },
  方程与方根: {
    方程组初步: point(5,
      (n) => blanks(`方程组 ${system(`x+y=${n * 2 + 3}`, 'x-y=3')} 的解是 $x=$${GAP}，$y=$${GAP}。`, [n + 3, n], [n + 2, n + 1], `①＋②，得 $2x=${n * 2 + 6}$，所以 $x=${n + 3}$；代入①，得 $y=${n}$。`),
      (n) => composite(`已知 ${system('y=2x', `x+y=${n * 3}`)}`,
        fill(`把①代入②，得 $x=$${GAP}。`, n, `x=${frac(n * 3, 3)}`, `由 $3x=${n * 3}$ 得 `),
        fill(`$y=$${GAP}。`, n * 2, `y=2${TIMES}${n}`))),
    平方与平方根: point(4,
      (n) => pick(`$${root(n * n)}+3^{2}=$${GAP}。`, n + 9, `${root(n * n)}+3^{2}=${n}+9`, 3),
      (n) => blanks(`化简：$${root(n * n * 2)}=$${GAP}。`, `${n}${root(2)}`, `${n * n}${root(2)}`, `$${root(n * n * 2)}=${root(`${n}^{2}${TIMES}2`)}=${n}${root(2)}$。`),
      (n) => choices(`下面各式中，结果等于 $${n}$ 的有${GAP}。`, [`$${root(n * n)}$`, `$${frac(root(n * n * 4), 2)}$`], [`$${root(n)}$`, `$${root(frac(n * n, 4))}$`], `$${root(n * n)}=${n}$，$${frac(root(n * n * 4), 2)}=${frac(n * 2, 2)}=${n}$。`)),
  },
}

// prettier-ignore
export const chinese: BookPlan = {
  词语与句子: {
    关联词语: fixed(3,
      choice(`${GAP}天气不好，比赛照常进行。`, '尽管', ['因为', '如果', '只要'], '前后意思相反，是转折关系。'),
      written(`只有多读书，${GAP}能写出好文章。`, '才', '就', '“只有”和“才”搭配，“只要”和“就”搭配。')),
    排比与反问: fixed(3,
      choice(`“难道我们能忘记老师吗？”的意思是${GAP}。`, '我们不能忘记老师。', ['我们能忘记老师。', '我们忘记了老师。', '老师忘记了我们。'], '反问句用问的语气表达肯定的意思。'),
      judgment('排比至少要有三个结构相似的句子或短语。', true, '三个或更多，读起来才有气势。')),
  },
  古诗文: {
    古诗默写: fixed(3,
      written(`粉骨碎身浑不怕，要留${GAP}在人间。`, '清白', '青白', '出自于谦的《石灰吟》。'),
      choice(`“王师北定中原日，家祭无忘告乃翁”的作者是${GAP}。`, '陆游', ['李白', '杜牧', '孟浩然'], '出自《示儿》，写诗人盼望国家统一。')),
    文言文入门: fixed(4,
      choice(`“学而时习之”的“之”指${GAP}。`, '学过的知识', ['老师', '时间', '去'], '这句话的意思是：学了知识，按时温习。'),
      judgment('“弈秋，通国之善弈者也”的意思是弈秋是全国最会下棋的人。', true, '“弈”就是下棋。')),
  },
  阅读与习作: {
    说明方法: fixed(3,
      choice(`“鲸最大的约有十六万公斤重”用的说明方法是${GAP}。`, '列数字', ['打比方', '作比较', '举例子'], '句中有准确的数字。'),
      judgment('说明文可以用打比方的方法，让事物更容易懂。', true, '例如把太阳比作大火球。')),
    详写与略写: fixed(4,
      choice(`写《难忘的一次比赛》，最应该详写的是${GAP}。`, '比赛的经过', ['去赛场的路上', '比赛后的午饭', '自己的名字'], '和中心关系最密切的内容要详写。'),
      judgment('一篇作文里，每件事都要写得一样详细。', false, '有详有略，重点才突出。')),
  },
}
