import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { Functions } from '#state/public-def/functions';
import { rechargeType } from '#state/public-def/recharge';
import type { PaidGoods } from '#state/slots/paid-goods';
import { roleData } from '#ui/home/role-data';
import { viewManage } from '#ui/views/view-manage';

/** Once all are sold the offer is over. */
function takeGift({ typeId }: PaidGoods): void {
  const role = roleData();
  const { dianfeng = {} } = role;
  if (!(typeId in dianfeng)) return;
  dianfeng[typeId] = 1;
  if (Object.values(dianfeng).includes(0)) return;
  role.dianfeng = {};
  overallEventTarget.emit('DianFengHaoLiUpdate');
}

export default feature({
  opens: {
    [Functions.PEAK_GIFTS]: () =>
      viewManage.shortLoad('view/peak_gifts/peak_gifts', view => {
        void view.show();
      }),
  },
  goods: { [rechargeType.shopGift]: takeGift },
});
