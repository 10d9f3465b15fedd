/*
 * Opens the detail page with the second article of the shop, stored as JSON text and also named by
 * id.
 */
import type { Paged } from '../../src/api/records'
import type { ShopGoods } from '../../src/api/shop'
import type { Visits } from '../visit'

export const visits: Visits = {
  'pkg-extra/shop/detail': async ({ app, ask }) => {
    const goods = (await ask<Paged<ShopGoods>>('/parent/goods/selectGoods', {})).list[1]!
    await app.store({ SHOP_GOODS_DETAIL: JSON.stringify(goods) })
    return { id: goods.id }
  },
}
