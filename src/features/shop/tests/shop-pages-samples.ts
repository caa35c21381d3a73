/*
 * Maps view names to functions that bring each shop view into a fixed state with sample data. They
 * only call the views' own public methods, with hard-coded ids, so an id that leaves the tables
 * has to be replaced here too.
 */
import { afterMainLine, own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ShopIsVideo } from '#features/shop/draws/shop-is-video';
import type { ShoplvTpis } from '#features/shop/draws/shop-lv-tpis';
import type { ShopReward } from '#features/shop/draws/shop-reward';
import type { PackItemNew } from '#features/shop/goods/pack-item-new';
import type { ShopLimitbuyView } from '#features/shop/goods/shop-limitbuy-view';
import type { ShopSelectProps } from '#features/shop/select/shop-select-props';
import { ShopTab, type ShopView } from '#features/shop/shop-view';
import { _ShopType } from '#state/public-def/shops';

const skills = [21_101, 21_102, 21_107, 21_103, 21_109, 21_112, 21_104, 21_105];
/**
 * Goes round the eight skills: of 15 rewards the last seven repeat the first seven, so duplicates
 * are on show too.
 */
const won = (count: number) =>
  Array.from({ length: count }, (_, i) => ({ itemId: skills[i % skills.length]!, amount: 1 }));

export default {
  'view/shop/shop_view': (view: ShopView) => {
    own({ 1006: 1_234_567, 1008: 12, 1009: 40 });
    afterMainLine(() => {
      view.init(ShopTab.draws);
      view.show();
    });
  },
  'view/shop/select_props': (view: ShopSelectProps) => {
    view.init(206);
    // Leaves the first place with a choice made and the second one open.
    view.switch(0);
    view.onSelectItem(1);
    view.switch(1);
  },
  'view/shop/pack_offer': (view: PackItemNew) => view.refresh(204),
  'view/shopLimitbuyView': (view: ShopLimitbuyView) => {
    // The type goes in through the field, as init takes no arguments.
    view.type = _ShopType.LB;
    view.init();
  },
  'view/shopReward': (view: ShopReward) => view.init(1, won(15)),
  'view/shop_isVideo': (view: ShopIsVideo) => view.init(1, 35),
  'view/shop_lvtpis': (view: ShoplvTpis) => view.init(1, 3),
} satisfies Samples;
