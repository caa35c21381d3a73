/*
 * Fills the views of this feature with made-up states, so that each can be looked at without
 * playing up to it. Every entry is keyed by the path of its view and prepares playerData or a
 * running activity before the view is filled, because the views read both while drawing.
 */
import { runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import { showInContainer } from '#debug/show-in-container';
import type { ActivityEnvisageView } from '#features/passes/activity-envisage-view';
import type { ActivityFundView } from '#features/passes/activity-fund-view';
import type { ActivitySFRewardPreview, ActivitySignFundView } from '#features/passes/activity-sign-fund-view';
import type { ActivityWarOrderView } from '#features/passes/activity-war-order-view';
import type { ActivityMonthSignView } from '#features/passes/month-sign-view';
import type { ActivityEnvisagePreview } from '#features/passes/reward-preview';
import type { WarOrderPage } from '#features/passes/war-order-page';
import { playerData } from '#state/player-data';
import { markForToday } from '#state/utils/local-storage';
import { summedUp } from '#ui/common/rewards/summed-up';

const [WAR_ORDER, SIGN_FUND] = [500_001, 1_700_001];
/**
 * Serves as the id of a war order and, further down, of a fund; the two live in separate tables.
 */
const WEEKLY = 10_001;

/**
 * Amounts grow tenfold from 12 to 12,000,000, which shows how short and long numbers fit.
 */
const won = () =>
  summedUp(
    [1006, 1003, 1005, 1008, 1009, 3011, 19_001].map((itemId, i) => ({ itemId, amount: 12 * 10 ** i })),
  );

/** No preview opens over what is to be seen. */
const keepQuiet = () => markForToday('envisage_preview');

export default {
  'view/activityWarOrder': (view: ActivityWarOrderView) => {
    keepQuiet();
    // All 30 levels have 3, the value that stands for both tiers taken.
    const rewardGets = Object.fromEntries(Array.from({ length: 30 }, (_, i) => [i + 1, 3]));
    // The points exceed the 3000 of the last level by 250, which earns two boxes; one is opened
    // and one waits.
    const record = { exp: 3250, stage: 2, rewardGets, taskGets: [45_101], boxGetNum: 1 };
    // Has to be in place before init, which refreshes the page at once.
    playerData.actAlchemyData[WAR_ORDER] = record;
    view.init(WEEKLY);
    view.show();
  },
  'view/passes/war_order': (page: WarOrderPage) => {
    keepQuiet();
    // The tasks differ in progress. Task 45201 is complete but meant for buyers, and stage 0 below
    // means that nothing has been bought.
    playerData.role.setTaskStatus({ 45101: -1, 45102: 60, 45103: 75, 45201: 100, 45202: 100 });
    const record = { exp: 60, stage: 0, rewardGets: {}, taskGets: [45_101], boxGetNum: 0 };
    showInContainer(page.node, WAR_ORDER, record);
  },
  'view/activityFund': (view: ActivityFundView) => {
    keepQuiet();
    view.show();
    void view.init(WEEKLY);
  },
  'view/activityEnvisagePreview': (view: ActivityEnvisagePreview) => {
    const texts = { title: '冒险战令奖励预览', rewardTitle1: '高级战令奖励汇总', priceStr1: '解锁高级战令' };
    // The final true says that the player asked for the preview, so init does not mark the day.
    view.init({ ...texts, reward1: won(), price1: 30, rebate1: '送5级', buyCallback1: () => {} }, true);
    view.show();
  },
  'view/activityEnvisage': (view: ActivityEnvisageView) => {
    view.init(won(), won(), '高级战令', 30, 1000);
    view.show();
  },
  'view/passes/sign_fund': (page: ActivitySignFundView) => {
    // The page reads the activity's opening time, so the activity has to run first.
    runActivity(SIGN_FUND);
    showInContainer(page.node, SIGN_FUND, { buy: 0, getDays: [] });
  },
  'view/passes/sign_fund_preview': (view: ActivitySFRewardPreview) => {
    runActivity(SIGN_FUND);
    // No page is passed, so buying merely closes the preview.
    view.init(SIGN_FUND, { buy: 0, getDays: [] });
    view.show();
  },
  'view/activityMonthSignView': (view: ActivityMonthSignView) => {
    // Sixteen days are signed and today is not, so day 17 can be claimed; with isRecharge 0 the
    // button for paying shows too.
    playerData.activityRechargeData.monthSignInfo = { isRecharge: 0, days: 16, isSigned: 0, extras: 0 };
    view.show();
  },
} satisfies Samples;
