/*
 * Plans the maths questions of a school book: its chapters, the points of knowledge in each, and
 * for each point a difficulty and patterns that turn a number n into a question. A pattern puts n
 * into the title, the answer and the explanation; helpers such as `numberChoice` derive the wrong
 * answers, while `blanks` and `choice` are given them. Nothing evaluates the formula shown as
 * working, so it has to agree with the result written beside it. n starts at 2, and subtractions
 * limit it upwards: 1000-87n stays positive only through n = 11.
 */
import { blanks, choice, choices, composite, GAP, judgment, point, type BookPlan, type Pattern } from './questions'
import { calculation, DIVIDED_BY, frac, numberBlank, numberChoice, TIMES } from './sums'

/** Adds or subtracts two fractions. The denominators are primes, so that no result can be reduced. */
const fractionSum: Pattern = (n) => {
  // `n % 5` picks the prime, so five neighbouring values of n get five different denominators: n =
  // 2 takes 17 and n = 3 takes 19. A prime rules out reducing only while the numerator is above 0
  // and below it, so this list has to suit the numerators made in the next lines. Up to n = 59 it
  // does; the tightest case is 10/11 at n = 50.
  const denominator = [11, 13, 17, 19, 23][n % 5]!
  // The first numerator grows by 1 with every ten steps of n, and the second alternates between 1
  // and 2. Starting at 4 keeps the first one larger, so a difference is at least 2. For n = 7 the
  // two are 4 and 2; for n = 12 they are 5 and 1.
  const [first, second] = [Math.floor(n / 10) + 4, (n % 2) + 1]
  // The last digit of n decides: 0 to 4 add, 5 to 9 subtract. Together with the prime and the
  // first numerator, this gives each n a sum of its own. n = 2 and n = 7 share the denominator 17,
  // but become 4/17+1/17 = 5/17 and 4/17-2/17 = 2/17.
  const [sign, result] = Math.floor(n / 5) % 2 ? ['-', first - second] : ['+', first + second]
  // Has no dollar signs of its own, because the title puts one pair around the sum and the equals
  // sign.
  const sum = `${frac(first, denominator)}${sign}${frac(second, denominator)}`
  const analysis = `分母不变，分子 $${first}${sign}${second}=${result}$，结果是 $${frac(result, denominator)}$。`
  // The wrong answer has the right numerator over a doubled denominator, as if the denominators
  // had been added too: 5/34 instead of 5/17 for n = 2. It can't be the same text as the right
  // one. This function is both an ordinary pattern and the `drill` of 分数加减法, so a change here
  // reaches both.
  return blanks(`$${sum}=$${GAP}`, frac(result, denominator), frac(result, denominator * 2), analysis)
}

// One line for each pattern is easier to read.
// prettier-ignore
export const maths: BookPlan = {
  认识时间: {
    '时、分、秒': point(1,
      (n) => numberChoice(`$${n}$ 分等于${GAP}秒。`, n * 60, `${n}${TIMES}60`, 20),
      (n) => numberBlank(`$1$ 时 $${n * 5}$ 分等于${GAP}分。`, 60 + n * 5, `60+${n * 5}`, '1 时是 60 分，'),
      (n) => judgment(`秒针走 $${n}$ 圈，经过了 $${n}$ 分钟。`, true, '秒针走一圈是 60 秒，也就是 1 分钟。')),
  },
  万以内加减法: {
    万以内的加法: point(2,
      (n) => calculation(`${n * 111 + 58}+367`, n * 111 + 425),
      (n) => numberChoice(`图书角原有 $${n * 45}$ 本书，又买来 $178$ 本，现在有${GAP}本。`, n * 45 + 178, `${n * 45}+178`, 10)),
    万以内的减法: point(2,
      (n) => calculation(`1000-${n * 87}`, 1000 - n * 87),
      (n) => numberChoice(`一本书有 $500$ 页，已经看了 $${n * 34}$ 页，还剩${GAP}页。`, 500 - n * 34, `500-${n * 34}`, 10)),
  },
  测量: {
    长度与质量: point(2,
      (n) => blanks(`$${n}$ 千米是${GAP}米，$${n}$ 分米是${GAP}厘米。`, [n * 1000, n * 10], [n * 100, n * 100], '1 千米是 1000 米，1 分米是 10 厘米。'),
      (n) => judgment(`$${n}$ 吨铁比 $${n * 1000}$ 千克棉花重。`, false, `$${n}$ 吨就是 $${n * 1000}$ 千克，两者一样重。`)),
  },
  倍与乘法: {
    倍的认识: point(2,
      (n) => numberChoice(`白兔有 $6$ 只，灰兔有 $${n * 6}$ 只，灰兔的只数是白兔的${GAP}倍。`, n, `${n * 6}${DIVIDED_BY}6`),
      (n) => numberBlank(`$${n}$ 的 $7$ 倍是${GAP}。`, n * 7, `${n}${TIMES}7`)),
    多位数乘一位数: point(3,
      (n) => calculation(`236${TIMES}${n}`, 236 * n),
      (n) => numberChoice(`一盒彩笔 $24$ 支，$${n}$ 盒共有${GAP}支。`, 24 * n, `24${TIMES}${n}`, 10)),
  },
  除法: {
    除法与余数: point(3,
      (n) => blanks(`$${n * 7 + 3}${DIVIDED_BY}7$ 的商是${GAP}，余数是${GAP}。`, [n, 3], [n - 1, 10], `$7${TIMES}${n}+3=${n * 7 + 3}$，余数要比除数小。`),
      (n) => numberChoice(`$${n * 4 + 1}$ 人去划船，每条船最多坐 $4$ 人，至少要租${GAP}条船。`, n + 1, `${n * 4}${DIVIDED_BY}4+1`)),
  },
  图形与周长: {
    长方形和正方形: point(1,
      () => choices(`下面的说法中，正确的有${GAP}。`, ['正方形的四条边都相等', '长方形的对边相等'], ['四边形都有四个直角', '长方形只有两个直角'], '长方形和正方形都有四个直角，一般的四边形不一定有。'),
      (n) => numberBlank(`从长 $${n + 8}$ 厘米、宽 $${n + 2}$ 厘米的长方形纸上剪下最大的正方形，原来的长边还剩${GAP}厘米。`, 6, `${n + 8}-${n + 2}`, '正方形的边长等于长方形的宽，')),
    周长: point(3,
      (n) => numberChoice(`边长 $${n + 3}$ 厘米的正方形，周长是${GAP}厘米。`, (n + 3) * 4, `${n + 3}${TIMES}4`, 4),
      (n) => composite(`一块长方形菜地，长 $${n + 6}$ 米，宽 $${n}$ 米。`,
        numberBlank(`四周围上篱笆，篱笆长${GAP}米。`, n * 4 + 12, `(${n + 6}+${n})${TIMES}2`),
        numberBlank(`如果一条长边靠墙，篱笆长${GAP}米。`, n * 3 + 6, `${n + 6}+${n}${TIMES}2`)),
      () => judgment('两个正方形的边长是 $a$ 和 $b$。如果a<b，那么4×a<4×b，前一个的周长更短。', true, '正方形的周长是边长的 4 倍：a<b，所以4×a<4×b。')),
  },
  分数: {
    认识分数: point(2,
      (n) => choice(`把一个蛋糕平均分成 $${n + 2}$ 份，每份是它的${GAP}。`, `$${frac(1, n + 2)}$`, [frac(1, n + 1), frac(2, n + 2), frac(n + 1, n + 2)].map((other) => `$${other}$`), '平均分成几份，每份就是它的几分之一。'),
      (n) => judgment(`$${frac(1, n + 1)}$ 比 $${frac(1, n)}$ 大。`, false, '分子都是 1 时，分母越大，分数越小。'),
      () => choice(`同样大的蛋糕，平均分成 $a$、$b$、$c$ 份。已知a&lt;b&lt;c，则下列说法正确的是${GAP}。`, 'a&lt;c，分成 a 份时每份最大', ['a&lt;c，分成 a 份时每份最小', 'b&lt;c，分成 c 份时每份最大', 'a&lt;b，分成 b 份时每份最大'], '分的份数越多，每份越小：a&lt;b&lt;c，所以分成 a 份时每份最大。')),
    分数加减法: {
      ...point(3,
        fractionSum,
        (n) => choice(`$1-${frac(1, n + 2)}=$${GAP}。`, `$${frac(n + 1, n + 2)}$`, ['0', frac(1, n + 2), frac(n, n + 2)].map((other) => `$${other}$`), `把 $1$ 看作 $${frac(n + 2, n + 2)}$，再把分子相减。`)),
      drill: fractionSum,
    },
    分数巧算: point(4,
      (n) => choice(`$${frac(1, n)}-${frac(1, n + 1)}=$${GAP}。`, `$${frac(1, n * (n + 1))}$`, [frac(1, 2 * n + 1), frac(2, n * (n + 1)), '1'].map((other) => `$${other}$`), `先通分：$${frac(n + 1, n * (n + 1))}-${frac(n, n * (n + 1))}=${frac(1, n * (n + 1))}$。`),
      (n) => blanks(`$${frac(1, `1${TIMES}2`)}+${frac(1, `2${TIMES}3`)}+\\cdots+${frac(1, `${n + 2}${TIMES}${n + 3}`)}=$${GAP}。`, frac(n + 2, n + 3), frac(1, n + 3), `把每一项拆成两个分数的差，中间各项抵消，剩下 $1-${frac(1, n + 3)}=${frac(n + 2, n + 3)}$。`)),
  },
  巧算与规律: {
    巧算: point(2,
      (n) => calculation(`25${TIMES}${n + 10}${TIMES}4`, (n + 10) * 100, `(25${TIMES}4)${TIMES}${n + 10}`),
      (n) => numberChoice(`$99${TIMES}${n}=$${GAP}。`, 99 * n, `100${TIMES}${n}-${n}`, n)),
    找规律: point(3,
      (n) => numberBlank(`按规律填数：$1, ${1 + n}, ${1 + 2 * n}, ${1 + 3 * n},$${GAP}。`, 1 + 4 * n, `${1 + 3 * n}+${n}`, '相邻两数的差相同，'),
      (n) => numberChoice(`数列 $${n}, ${n * 2}, ${n * 4}, ${n * 8}$ 的下一个数是${GAP}。`, n * 16, `${n * 8}${TIMES}2`, n * 2)),
  },
  典型应用题: {
    和差问题: point(3,
      (n) => numberChoice(`两数的和是 $${n * 2 + 30}$，差是 $10$，较大的数是${GAP}。`, n + 20, `(${n * 2 + 30}+10)${DIVIDED_BY}2`, 5),
      (n) => numberBlank(`两筐苹果共 $${n * 2 + 44}$ 千克，甲筐比乙筐多 $4$ 千克，乙筐有${GAP}千克。`, n + 20, `(${n * 2 + 44}-4)${DIVIDED_BY}2`)),
    和倍问题: point(3,
      (n) => numberChoice(`甲、乙共有 $${n * 12}$ 张卡片，甲的张数是乙的 $3$ 倍，乙有${GAP}张。`, n * 3, `${n * 12}${DIVIDED_BY}(3+1)`, n),
      (n) => numberBlank(`桃树和梨树共 $${n * 15}$ 棵，桃树的棵数是梨树的 $2$ 倍，桃树有${GAP}棵。`, n * 10, `${n * 15}${DIVIDED_BY}(2+1)${TIMES}2`)),
    植树问题: point(3,
      (n) => numberChoice(`在 $${n * 10}$ 米长的小路一侧每隔 $5$ 米栽一棵树，两端都栽，共栽${GAP}棵。`, n * 2 + 1, `${n * 10}${DIVIDED_BY}5+1`),
      (n) => judgment(`把一根木头锯成 $${n + 1}$ 段，要锯 $${n}$ 次。`, true, '锯的次数比段数少 1。')),
    年龄问题: point(4,
      (n) => judgment(`妈妈今年比小明大 $26$ 岁，$${n}$ 年后比他大 $${26 + n}$ 岁。`, false, '两人的年龄差不会变。'),
      (n) => numberBlank(`爸爸比女儿大 $${21 + (n % 4) * 3}$ 岁，今年爸爸的年龄是女儿的 $4$ 倍，女儿今年${GAP}岁。`, 7 + (n % 4), `${21 + (n % 4) * 3}${DIVIDED_BY}(4-1)`)),
    鸡兔同笼: point(4,
      (n) => judgment(`笼中有 $${n}$ 只鸡和 $3$ 只兔，共有 $${n * 2 + 12}$ 只脚。`, true, `$${n}${TIMES}2+3${TIMES}4=${n * 2 + 12}$。`),
      (n) => composite(`鸡和兔关在一个笼子里，共有 $${n + 12}$ 个头、$${n * 4 + 24}$ 只脚。`,
        numberBlank(`假设全是鸡，脚会少${GAP}只。`, n * 2, `${n * 4 + 24}-${n + 12}${TIMES}2`),
        numberChoice(`兔有${GAP}只。`, n, `${n * 2}${DIVIDED_BY}(4-2)`),
        numberBlank(`鸡有${GAP}只。`, 12, `${n + 12}-${n}`))),
    行程问题: point(4,
      (n) => numberChoice(`小明每分钟走 $65$ 米，$${n}$ 分钟走${GAP}米。`, 65 * n, `65${TIMES}${n}`, 65),
      (n) => numberBlank(`两人从相距 $${n * 130}$ 米的两地同时相向而行，每分钟分别走 $60$ 米和 $70$ 米，${GAP}分钟后相遇。`, n, `${n * 130}${DIVIDED_BY}(60+70)`)),
  },
}
