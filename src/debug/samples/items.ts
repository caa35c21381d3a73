/*
 * Fills the common views for items, quantities and rewards, along with a buff icon and the tip for
 * changed power. Samples that depend on a count in the bag set it with own before they call the
 * view's init. The others pass fixed values or the shared rewards, whose counts range from 1 to
 * over 12 million. Callbacks are empty, so confirming leads to nothing further.
 */
import { BuffItem } from '#battle/ui/buff-item';
import type { Node } from '#engine/node';
import { CycleOperType } from '#state/public-def/counters';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { placesFor } from '#state/utils';
import type { CommonChooseView } from '#ui/common/items/common-choose-view';
import type { CommonGetTopPropItemView } from '#ui/common/items/common-get-top-prop-item-view';
import type { CommonPropInfoChooseView } from '#ui/common/items/common-prop-info-choose-view';
import type { CommonPropInfoView } from '#ui/common/items/common-prop-info-view';
import type { CommonPropSynthesisView } from '#ui/common/items/common-prop-synthesis-view';
import type { ItemSourceView } from '#ui/common/items/item-source-view';
import type { CommonAddItem } from '#ui/common/quantity/common-add-item';
import type { CommonSpeedUp } from '#ui/common/quantity/common-speed-up';
import type { CommonTransformItem } from '#ui/common/quantity/common-transform-item';
import type { CommonUseItem } from '#ui/common/quantity/common-use-item';
import type { AwardShowPop } from '#ui/common/rewards/award-show-pop';
import type { CommonPassSuccess } from '#ui/common/rewards/common-pass-success';
import type { CommonRewardPreview } from '#ui/common/rewards/common-reward-preview';
import type { RewardView } from '#ui/common/rewards/reward-view';
import { ZdlTips } from '#ui/tips/zdl-tips';
import type { RewardPreview } from '#ui/widgets/reward-views';
import { own, pairs, rewards } from '../sample-data';
import type { Samples } from '../samples';

/** A buff. */
const POISON = 10_005;

/**
 * A pair of item and amount: price(50) gives [1006, 50]. It takes one parameter, so the index that
 * map also passes is ignored.
 */
const price = (amount: number): [number, number] => [1006, amount];

/**
 * Ten steps from 50 to 500 with rewards of differing length: i = 5 takes slice(2, 3), a single
 * pair, and i = 9 takes slice(0, 7), all seven. Steps 3, 6 and 9 have showReward set.
 */
const steps = Array.from({ length: 10 }, (_, i) => ({
  id: i + 1,
  condit: (i + 1) * 50,
  reward: pairs.slice(i % 3, 3 + (i % 5)),
  showReward: i % 3 === 2 ? 1 : 0,
}));

/**
 * Two prefabs share this filling, since both carry the same view class.
 */
const showSources = (view: ItemSourceView) => view.setData(1002, placesFor(1002), '获取途径');

export default {
  'view/home/battle/buff_item': (node: Node) =>
    node.getComponent(BuffItem)!.show({ __skillBuff: sysData.sysSkill.findBuffById(POISON)! }, 12, null),
  'view/commonPropInfoView': (view: CommonPropInfoView) => view.init({ itemId: 1006, amount: 1280 }),
  'view/home/common/common_prop_info_choose': (view: CommonPropInfoChooseView) =>
    view.init({ itemId: 3001, amount: 12 }),
  'view/home/common/common_prop_synthesis': (view: CommonPropSynthesisView) =>
    view.init({ itemId: 4101, amount: 250 }),
  'view/commonChooseView': (view: CommonChooseView) => {
    own({ 190031: 12 });
    view.initView(190031, ItemType.ItemTypeChoiceGift);
  },
  'view/commonGetTopProp': (view: CommonGetTopPropItemView) => view.initView(3002),
  'view/home/common/common_Access_methods': showSources,
  'view/home/common/common_Access_methods_small': showSources,
  'view/commonAddItem': (view: CommonAddItem) => {
    // Enough of the cost item for all five prices, which add up to 380.
    own({ 1006: 4820 });
    // One price for each of the five purchases in quotaNumber.
    view.init({
      itemId: 1005,
      costItemId: 1006,
      price: [10, 20, 50, 100, 200].map(price),
      quota: 1,
      quotaNumber: 5,
    });
  },
  'view/common_SpeedUp': (view: CommonSpeedUp) => {
    own({ 1005: 1200 });
    view.init(86_000, CycleOperType.BoxUpgradeEnd, () => {});
  },
  'view/home/common/common_use_item': (view: CommonUseItem) => {
    // The bag holds far more than the 100 passed to initData.
    own({ 1057: 12_345 });
    view.initData(1057, 100, () => {});
  },
  'view/commonTransformItem': (view: CommonTransformItem) => {
    // The same item as 21_112 below, only written without the separator.
    own({ 21112: 15 });
    view.initData(21_112);
  },
  'view/rewardView': (view: RewardView) => {
    // These two lead the list, and the shared rewards follow twice: 2 + 7 + 7 makes 16 entries,
    // enough to fill several rows.
    const great = [28025, 50908].map(itemId => ({ itemId, amount: 1 }));
    view.setData([...great, ...rewards, ...rewards], true, '精灵庄园大丰收', true);
    view.setDesc('活动期间收获庄稼有机会获得额外奖励');
  },
  'view/awardShowView': (view: AwardShowPop) => view.init(pairs),
  'view/rewardPreview': (view: RewardPreview) => view.initView(pairs),
  'view/commonRewardPreview': (view: CommonRewardPreview) =>
    view.init(steps, { 1: 1, 2: 1, 3: 1 }, '累计消耗#{1}个技能召唤券', null, '#{1}个'),
  'view/commonPassSuccess': (view: CommonPassSuccess) =>
    view.init({ rewards, totalTime: 5, maxLevel: 128 }, () => {}),
  'view/sys/zdlChange': (node: Node) =>
    node.getComponent(ZdlTips)!.showMsg(12_345_678, 23_456_789, '+1111.11万', true, [
      { attrId: 1, oldVal: 12_345, newVal: 23_456 },
      { attrId: 2, oldVal: 123_456, newVal: 234_567 },
    ]),
} satisfies Samples;
