import { feature } from '#state/feature';
import { getDailyDealRed } from '#state/player/offers';
import { playerData } from '#state/player-data';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { fetchDeals, noteDeal, takeBundle } from './deals';
import { SysDailyRecharge } from './sys-daily-recharge';

const isOpen = (id: FunctionOpenId) => sysData.sysFuncOpen.IsOpenFunction(id);

/** The shop's counts of yesterday go first. */
async function beginDay(): Promise<void> {
  await playerData.shop.getShopInfo();
  await fetchDeals();
}

export default feature({
  tables: { sysDailyRecharge: SysDailyRecharge },
  dots: {
    [Functions.DAILY_DEAL]: () => isOpen(Functions.DAILY_DEAL) && getDailyDealRed(),
    [Functions.SECOND_DAILY_DEAL]: () => isOpen(Functions.SEQUENCE_GIFTS) && getDailyDealRed(),
  },
  opens: {
    [Functions.FLASH_SALE]: () =>
      viewManage.shortLoad('view/daily_deals/bargain', view => {
        view.init();
        view.show();
      }),
  },
  goods: {
    [rechargeType.shopGift]: ({ typeId }) => noteDeal(typeId),
    [rechargeType.dailyDeal]: takeBundle,
  },
  pushes: { onDailyClear: () => void beginDay() },
  returned: () => void fetchDeals(),
});
