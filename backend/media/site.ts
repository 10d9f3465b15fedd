/* The pages of the web site: the user agreement, the privacy policy, and the online classroom of the demo students. */

interface Page {
  /**
   * Appears twice: in the browser's tab and as the heading in the blue header.
   */
  title: string
  /**
   * A single paragraph, shown above the first section.
   */
  intro: string
  /** Paragraphs by heading. */
  sections: Record<string, string[]>
}

/**
 * The keys are the exact names that `webPage` accepts. The texts go into the HTML as they stand,
 * so a literal "<" or "&" in them would have to be written as an entity.
 */
const pages: Record<string, Page> = {
  'user.html': {
    title: '用户服务协议',
    intro: '欢迎使用 Lumetta。本协议说明您和孩子使用 Lumetta 学习英语时，双方各自的权利和责任。注册或使用即表示您已阅读并同意本协议。',
    sections: {
      '一、服务内容': [
        'Lumetta 提供单词学习、听写、复习、阅读、游戏和词汇量测试等英语学习功能，并让家长选择教材、查看学习进度、购买课程。',
        '学习内容和功能会不断更新。重要变化会在应用内提前告知。',
      ],
      '二、账号': [
        '账号由家长用手机号注册。孩子应在家长的同意和陪同下使用。',
        '请妥善保管验证码和密码，不要告诉他人。同一账号在另一台设备登录后，原设备会退出登录。',
        '您可以随时在设置中修改资料、密码和手机号。设置中的“注销账号”会退出登录并清除本机的登录信息，账号和学习记录仍保存在服务器上。',
      ],
      '三、使用规范': [
        '请不要上传违法、侵权或不适合未成年人的文字、图片和录音。',
        '请不要用程序代替孩子学习、刷取学币，或干扰服务的正常运行。',
      ],
      '四、学币与课程': [
        '学币是对学习的奖励，可以在学币商城兑换礼品，不能兑换现金。',
        '课程的价格、课时和退款办法，以购买时页面上的说明为准。购买须由家长完成。',
      ],
      '五、学习内容的权利': [
        '应用中的教材、图片和声音仅供您和孩子个人学习使用，未经许可请勿复制或出售。',
        '您发现内容有误时，可以点击页面上的“反馈”告诉我们。',
      ],
      '六、责任': [
        '发音评分和词汇量测试的结果供学习参考，不能代替学校或考试机构的评价。',
        '因网络故障或设备问题造成服务中断时，我们会尽快恢复。',
      ],
      '七、协议的修改': ['本协议修改后会在应用内公布。您继续使用，即表示同意修改后的协议；如不同意，可以停止使用。'],
    },
  },
  'privacy.html': {
    title: '隐私政策',
    intro: '我们重视您和孩子的个人信息。本政策说明 Lumetta 收集哪些信息、为什么需要，以及您可以怎样管理。',
    sections: {
      '一、我们收集的信息': [
        '账号信息：手机号、您选择的身份、昵称和头像，用于登录和显示您的资料。',
        '学习信息：所选教材、学过的单词、成绩、学习时长和错题，用于安排学习和复习、生成学习报告。',
        '录音：孩子跟读时的录音会发送给语音评测服务，仅用于给这次朗读打分。',
        '图片：您主动选择的头像或反馈截图。',
        '实名信息：充值或提现前，您填写的姓名、证件号码、证件照片、住址和银行卡，用于核对身份和打款，并会提供给支付服务方。',
        '地区和收货信息：您填写的城市、收货人、电话和地址，用于地区排行和寄送礼品。',
        '运行记录：失败的网络请求会记在您的手机上，其中的手机号和密码已隐去。只有您主动导出时才会发给他人。',
      ],
      '二、应用申请的权限': [
        '麦克风：用于跟读单词、音标和句子。不允许时，其他功能仍可使用。',
        '存储和相册：用于保存海报、选择图片。',
        '位置：用于按地区推荐学习内容。您也可以自己选择城市。',
        '这些权限只在用到相应功能时申请，您可以随时在系统设置中关闭。',
      ],
      '三、信息的共享': [
        '我们不出售您和孩子的个人信息。',
        '只有在语音评测、支付、寄送礼品等功能需要时，才会向提供该服务的一方发送必要的信息。',
        '您分享海报或邀请好友时，海报上会显示昵称、头像和学习成绩。',
      ],
      '四、保存与保护': [
        '账号信息和学习信息保存在服务器上。“注销账号”只清除本机的登录信息，不会删除这些信息。',
        '密码不以明文传送或保存。',
      ],
      '五、儿童的个人信息': ['未满十四周岁的孩子应由监护人同意后使用。监护人可以查看和更正孩子的信息。'],
      '六、您的权利': ['您可以在“我的”和“设置”中查看、修改资料。', '您可以撤回同意；撤回后，相应的功能将无法使用。'],
      '七、政策的更新': ['本政策更新后会在应用内公布。涉及信息用途的重要变化，会再次征得您的同意。'],
    },
  },
  'classroom.html': {
    title: '演示课堂',
    intro: '这里是演示学员的在线课堂。正式学员上课时，会在这个页面见到老师和同学。',
    sections: { 上课前: ['请准备好课本和铅笔，坐在安静明亮的地方。', '请让家长帮忙检查网络和麦克风。'] },
  },
}

/**
 * The header's bottom padding of 60px makes room for the white card, which its negative margin
 * pulls up by 36px; 24px of blue remain between title and card. The media rule must follow the one
 * for `main` to override its side margins, and it leaves the top margin alone.
 */
const STYLE = `body{margin:0;background:#f2f6fc;color:#2b3342;font:16px/1.8 "PingFang SC","Microsoft YaHei","Noto Sans SC",sans-serif}
header{background:linear-gradient(135deg,#3fa2ff,#017af6);color:#fff;padding:36px 20px 60px;text-align:center}
header small{opacity:.85;letter-spacing:1px}h1{margin:4px 0 0;font-size:26px}
main{max-width:720px;margin:-36px auto 32px;padding:8px 22px 24px;background:#fff;border-radius:20px;box-shadow:0 8px 30px rgb(1 60 130/.08)}
@media(max-width:760px){main{margin-left:14px;margin-right:14px}}
h2{font-size:18px;margin:26px 0 6px;color:#017af6}p{margin:8px 0}ul{margin:0;padding-left:1.2em}li{margin:4px 0}li::marker{color:#8fc4ff}`

/** Returns the HTML of a page, such as "user.html". */
export function webPage(name: string): string | undefined {
  // A plain lookup would also find inherited members: "toString" would give a function, which
  // passes the check below and then fails for lack of `sections`. With `hasOwn`, such a name gives
  // false, like any unknown one.
  const page = Object.hasOwn(pages, name) && pages[name]
  if (!page) return undefined
  // Sections appear in the order in which they are written above. This holds because no heading is
  // a bare whole number: a key such as "1" would move to the front. Joining with an empty string
  // keeps commas from appearing between the list items.
  const sections = Object.entries(page.sections).map(
    ([heading, points]) => `<h2>${heading}</h2><ul>${points.map((point) => `<li>${point}</li>`).join('')}</ul>`,
  )
  // The tags for head and body are left out, as HTML allows; the browser adds them. The charset
  // comes before any Chinese text so that the title is decoded correctly. Without the viewport
  // setting, phones would lay the page out at desktop width and the rule for narrow screens would
  // not apply.
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width,initial-scale=1">
<title>${page.title}</title><style>${STYLE}</style>
<header><small>Lumetta</small><h1>${page.title}</h1></header><main><p>${page.intro}</p>${sections.join('')}</main></html>`
}
