// Gifts at a special price, new each day. On the screen: 每日特惠.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { isLeftInShop } from '#ui/common/shop/shop-rules';
import { toFunction } from '#ui/home/side/to-function';
import { viewManage } from '#ui/views/view-manage';
import { fetchDeals, getDailyDealRed, goodsOfToday, noteDeal, takeBundle } from './deals';
import { SysDailyRecharge } from './sys-daily-recharge';

declare module '#state/player-data' {
  interface PlayerData {
    /**
     * Declared here and supplied by `lends` below, so that it can be called on playerData.
     */
    getDailyDealRed(): boolean;
  }
}

/** The row of the shop that the flash sale ends with. */
const FLASH_SALE = 10_008;

const isOpen = (id: FunctionOpenId) => sysData.sysFuncOpen.IsOpenFunction(id);

/** The shop's counts of yesterday go first. */
async function beginDay(): Promise<void> {
  // Awaited, because fetchDeals ends by emitting HomeEnterUpdate. An open view would otherwise
  // redraw with the counts of yesterday and show paid goods as sold out.
  await playerData.shop.getShopInfo();
  await fetchDeals();
}

export default feature({
  lends: { getDailyDealRed },
  tables: { sysDailyRecharge: SysDailyRecharge },
  dots: {
    // A record fetched earlier may still hold a free item, so the function's being open is checked
    // as well.
    [Functions.DAILY_DEAL]: () => isOpen(Functions.DAILY_DEAL) && getDailyDealRed(),
    [Functions.SECOND_DAILY_DEAL]: () => isOpen(Functions.SEQUENCE_GIFTS) && getDailyDealRed(),
  },
  entrances: { [Functions.FLASH_SALE]: { isShown: () => isLeftInShop(FLASH_SALE) } },
  sideButtons: {
    31: toFunction(Functions.DAILY_DEAL, {
      dot: () =>
        isOpen(Functions.DAILY_DEAL) && playerData.redData.getRedDataByType(RedPointType.dailyDeal) === 1,
    }),
  },
  atHome: { [Functions.DAILY_DEAL]: fetchDeals, [Functions.SECOND_DAILY_DEAL]: fetchDeals },
  opens: {
    [Functions.DAILY_DEAL]: 'activityDailyDeal',
    [Functions.SECOND_DAILY_DEAL]: 'activityDailyDeal',
    // The view draws nothing by itself, so init fills it here.
    [Functions.FLASH_SALE]: () => viewManage.open('view/daily_deals/bargain', view => view.init()),
  },
  goods: {
    // Any gift of the shop comes through here. noteDeal passes over ids that are not in today's
    // cargo, and the server is asked again only for those that are, which also fills a record that
    // was still null.
    [rechargeType.shopGift]: ({ typeId }) => {
      noteDeal(typeId);
      if (goodsOfToday().some(({ id }) => id === typeId)) void fetchDeals();
    },
    [rechargeType.dailyDeal]: takeBundle,
  },
  pushes: { onDailyClear: () => void beginDay() },
  // Answers may have been lost in the meantime. fetchDeals keeps the old record when no reply
  // comes.
  returned: () => fetchDeals(),
});
