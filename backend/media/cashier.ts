import { html, raw } from 'hono/html'

const STYLE = `body{margin:0;background:#f2f6fc;color:#23272f;font:16px/1.6 "PingFang SC","Microsoft YaHei","Noto Sans CJK SC",sans-serif;text-align:center}
header{padding:36px 20px 72px;background:linear-gradient(135deg,#0f74e6,#0055b8);color:#fff}h1{margin:0;font-size:22px}
main{max-width:380px;margin:-44px auto 0;padding:28px 24px;border-radius:20px;background:#fff;box-shadow:0 8px 30px rgb(1 60 130/.08)}
@media(max-width:460px){main{margin-inline:16px}}p{margin:0}strong{display:block;font-size:40px}small{display:block;color:#5f6775;font-size:13px}
button,[role=status]{box-sizing:border-box;width:100%;margin:24px 0 16px;padding:12px;border:0;border-radius:26px;font:inherit;font-weight:600}
button{background:#0066d6;color:#fff;cursor:pointer}[role=status]{background:#e3f1ff;color:#0a2e5c}`

interface Bill {
  title: string
  price: string
  orderId: number
  /** Shown in place of the payment button once the order is paid or closed. */
  outcome?: string
}

/** Returns the page on which a parent pays an order in the browser. It stands in for the payment provider's page. */
export const cashierPage = ({ title, price, orderId, outcome }: Bill) => html`
  <!doctype html>
  <html lang="zh-CN">
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width,initial-scale=1" />
    <title>收银台</title>
    <style>
      ${raw(STYLE)}
    </style>
    <header><h1>收银台</h1></header>
    <main>
      <p>${title}</p>
      <strong>${price}</strong>
      <small>订单号 ${orderId}</small>
      ${
        outcome
          ? html`
              <p role="status">${outcome}</p>
            `
          : html`
              <form method="post"><button>确认支付</button></form>
            `
      }
      <small>演示收银台，不会产生真实扣款</small>
    </main>
  </html>
`
