/*
 * Draws a war order as a page with two tabs, one for levels and one for tasks, and sends the
 * requests to claim, buy and preview. `init` sets what is fixed for the order, and `refresh` then
 * reads the activity's record and redraws progress, levels, tasks and the buy row from it. The tab
 * comes last, because that choice depends on the red dots which the redraw has just set. Purchases
 * go through `#pay`, which ends by asking for the levels reached. A missing order or record makes
 * the drawing methods stop early.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import { takeReward } from '#features/activities/records';
import { ownedTiers, Tier, type WarOrderRecord } from '#features/recharge/records';
import type { WarOrderLevelRow, WarOrderRow } from '#features/recharge/rows';
import type { WarOrderTask } from '#features/recharge/sys-activity-recharge-gift';
import { BOX_POINTS, hasBoxes, levelsReached, MOST_BOXES } from '#features/recharge/war-order-rules';
import { hasBox, hasLevelReward, hasTaskReward } from '#features/recharge/war-orders';
import { showYuan } from '#features/shop/goods/price-tag';
import { finishTask } from '#features/tasks/finish-task';
import { showWay } from '#features/tasks/show-way';
import { MsgCode } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { activityRecord, renewActivity, secondsLeftIn } from '#state/activities';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { BuyShareType } from '#state/public-def/chat';
import { rechargeType } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { TaskState, taskProgress } from '#state/task-progress';
import {
  getItemDataByRewardConfig,
  getTimeDate,
  setSprite,
  showCommonReward,
  showRedPoint,
  unionSameItem,
} from '#state/utils';
import { ActivityEveryDaySVItem1, inOrder } from '#ui/activities/every-day-item';
import { TimedPage } from '#ui/activities/timed-page';
import { summedUp } from '#ui/common/rewards/summed-up';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { setItemIcon } from '#ui/widgets/item-icon';
import { mayOpenItself, openPreview } from './reward-preview';
import { showTiers } from './tier-row';

/** The buttons of the tabs hand these over. */
export const WarOrderTab = { NONE: 0, AWARD: 1, TASK: 2 } as const;
type Tab = (typeof WarOrderTab)[keyof typeof WarOrderTab];

/**
 * What `getWarOrderAward` sends as its `operType`. These are not tab numbers, although `LEVELS`
 * and `WarOrderTab.AWARD` are both 1.
 */
const LEVELS = 1;
const BOX = 0;

/** Beyond the last level: how far it is to the next box, and how many the player has had. */
export class ActivityWOMaxLvExpItem extends Component {
  box = ref(Node);
  icon = ref(Sprite);
  bar = ref(ProgressBar);
  barLb = ref(Label);
  takenLb = ref(Label);
  /**
   * Both are set by `init`, which has to run before the box can be tapped.
   */
  #page!: WarOrderPage;
  #record!: WarOrderRecord;

  init(record: WarOrderRecord, page: WarOrderPage): void {
    this.#page = page;
    this.#record = record;
    // Points count towards boxes only past the goal of the last level. If that goal is 1000 and a
    // box takes 300, 1700 points leave 700 beyond, and the bar stands at 100/300. Below the last
    // goal the result is held at 0, as a negative remainder would give a negative bar.
    const beyond = Math.max(0, record.exp - (page.levels.at(-1)?.effectConfig ?? 0));
    this.bar.progress = (beyond % BOX_POINTS) / BOX_POINTS;
    this.barLb.text = `${beyond % BOX_POINTS}/${BOX_POINTS}`;
    this.takenLb.text = `（${record.boxGetNum}/${MOST_BOXES}）`;
    setItemIcon(this.icon, page.order!.experience);
    showRedPoint(this.box, hasBox(page.warOrderId, record));
  }

  /** The server knows whether one has been earned. */
  onclickBox(): unknown {
    // Once `MOST_BOXES` have been taken, the tap sends nothing.
    return this.#record.boxGetNum < MOST_BOXES ? this.#page.getWarOrderAward(BOX) : undefined;
  }
}

/** A war order: its levels, its tasks, and the purchase of the tier that brings more. */
export class WarOrderPage extends TimedPage {
  pictures = refs(Sprite);
  /** What stands below the title inside a panel. */
  theme = ref(Node);
  themeNum = ref(Label);
  themeDesc = ref(Label);
  levelLb = ref(Label);
  expIcon = ref(Sprite);
  expBar = ref(ProgressBar);
  expLb = ref(Label);
  /** Levels, then tasks. */
  tabs = refs(Toggle);
  tabRow = ref(Node);
  levelRed = ref(Node);
  taskRed = ref(Node);
  levelScroll = ref(ScrollView);
  levelRow = ref(Prefab);
  boxRow = ref(Prefab);
  taskList = ref(RowList);
  freeLb = ref(Label);
  firstLb = ref(Label);
  /** While there is something to buy. */
  buyRow = ref(Node);
  buyLb = ref(Label);
  priceLb = ref(Label);
  priceIcon = ref(Sprite);
  rebate = ref(Node);
  rebateLb = ref(Label);
  /**
   * Made when the levels are first drawn and kept from then on, since `showTiers` remembers the
   * scroll position by list object. A new list for each refresh would lose the player's place.
   */
  #list: XScrollView | null = null;
  /**
   * `NONE` marks that no tab has been chosen since the page was opened or shown anew; the next
   * complete `refresh` takes that as its sign to choose one.
   */
  #tab: Tab = WarOrderTab.NONE;

  override onLoad(): void {
    super.onLoad();
    // Either event can change the state of tasks without a full `refresh`, so the task list is
    // redrawn alone.
    for (const event of ['TaskUpdate', 'updateDayAlarmClock'] as const)
      overallEventTarget.on(event, this.#showTasks, this);
  }

  override onDestroy(): void {
    this.#list?.destroy();
  }

  get warOrderId(): number {
    return this.group;
  }

  /**
   * Looked up anew at each use from the group number. It is undefined when the configuration has
   * no such war order, which `init`, `refresh` and the purchase check for.
   */
  get order(): WarOrderRow | undefined {
    return sysData.sysActRechargeGift.battleConfigs.get(this.warOrderId);
  }

  /**
   * Sorted lookups rely on places here: the entry at index i is level i + 1. Without configuration
   * the list is empty, so callers need no check.
   */
  get levels(): readonly WarOrderLevelRow[] {
    return sysData.sysActRechargeGift.battleAwardConfigs.get(this.warOrderId) ?? [];
  }

  get #tasks(): WarOrderTask[] {
    return sysData.sysActRechargeGift.getWarOrderTask(this.order?.task ?? []);
  }

  get #record(): WarOrderRecord | undefined {
    return activityRecord(ACTIVITY_MODE_TYPE.ZHANLING, this._actId);
  }

  /**
   * Without an order only the three nodes below are hidden, and the texts stay as they were.
   */
  override init(parentActId: number, actId: number): void {
    super.init(parentActId, actId);
    if (!this.order) {
      for (const node of [this.theme, this.tabRow, this.buyRow]) node.active = false;
      return;
    }
    const { name1, name2, banner, experience, price, rechargeIcon } = this.order;
    this.title.text = name1;
    // Pictures and banners are matched by index, and a picture with no banner of its own is
    // hidden.
    for (const [i, picture] of this.pictures.entries()) {
      picture.node.active = !!banner[i];
      if (banner[i]) void setSprite(picture, DRD.icon.activityRecharge + banner[i]);
    }
    this.freeLb.text = name1;
    this.firstLb.text = name2;
    this.buyLb.text = `解锁${name2}`;
    // `price[0]` is the id of an entry in the shop, not an amount. The amount comes from that
    // entry, or is 0 if there is none.
    showYuan(sysData.sysShop.findById(price[0])?.price ?? 0, this.priceLb, this.priceIcon);
    // The first number is how many levels the purchase gives on top. At 0 the badge is hidden, so
    // its text does not matter then.
    this.rebate.active = rechargeIcon[0] > 0;
    this.rebateLb.text = `送${rechargeIcon[0]}级`;
    setItemIcon(this.expIcon, experience);
    this.tabRow.active = this.#tasks.length > 0;
  }

  /** Inside a panel the activity has texts of its own. */
  showTheme(): void {
    // Has to come after `init`, which would otherwise put `name1` back as the title. The first
    // entry of `clientData` is passed over: the second is the number and the third the
    // description, and the theme shows only if there are at least two entries.
    if (!this.order) return;
    const { iconText, clientData = [] } = sysData.sysActivity.activityConfigs.get(this._actId) ?? {};
    const [, num = '', desc = ''] = clientData;
    this.title.text = iconText ?? this.order.name1;
    this.themeNum.text = String(num);
    this.themeDesc.text = String(desc);
    this.theme.active = clientData.length > 1;
  }

  get #timeLeft(): number {
    return secondsLeftIn(this._actId);
  }

  /** After its end rewards can still be taken for a while. */
  override refreshTimeTxt(): void {
    const words = (left: number) => {
      const { dayTimeStr: day, hourTimeStr: hour } = getTimeDate(left);
      return `剩余时间：${day}天${hour}时`;
    };
    // The time left is handed over as a function, so that it can be read afresh instead of being
    // fixed at the start. At the end the buy row goes too, because nothing else redraws it at that
    // moment.
    countDown(
      this.timeTxt,
      () => this.#timeLeft,
      words,
      () => {
        this.timeTxt.text = '活动已结束';
        this.buyRow.active = false;
      },
    );
  }

  override refresh(): void {
    const record = this.#record;
    const { order } = this;
    if (!record || !order) return;
    // Read before the tab is set below. Later refreshes find a tab here and leave the player where
    // he is.
    const isFirst = this.#tab === WarOrderTab.NONE;
    this.#showProgress(record, order);
    this.#showLevels(record);
    this.#showTasks();
    this.buyRow.active = this.#isForSale && this.#timeLeft > 0;
    if (!isFirst) return;
    // Reads the dots that `#showLevels` and `#showTasks` have just set, so both must run first.
    // Tasks come to the front only if they alone have a dot; with two dots or none, the levels do.
    const isTaskFirst = this.taskRed.active && !this.levelRed.active;
    this.controlWarOrderView(isTaskFirst ? WarOrderTab.TASK : WarOrderTab.AWARD);
    // Only the first refresh gets this far, so the preview does not open again with each change of
    // the record.
    if (this.#isForSale && order.isPush && mayOpenItself()) this.showRewarPreview(false);
  }

  /** The player has turned to it, with the tab in front where something waits. */
  showAnew(): void {
    // Resetting the tab makes `refresh` behave as on first opening, which includes the preview
    // that may open by itself.
    this.#tab = WarOrderTab.NONE;
    this.refresh();
  }

  /**
   * `stage` is a set of bits, so the test looks at the first tier alone. A missing record counts
   * as nothing bought.
   */
  get #isForSale(): boolean {
    return ((this.#record?.stage ?? 0) & Tier.first) === 0 && this.#timeLeft > 0;
  }

  #showProgress({ exp }: WarOrderRecord, { levelMax }: WarOrderRow): void {
    const { levels } = this;
    // A count of levels, which also serves as the index of the next one; the level reached last
    // stands one place before it.
    const reached = levelsReached(levels, exp);
    this.levelLb.text = `${Math.min(reached + 1, levelMax)}级`;
    const isFull = reached + 1 >= levels.length;
    // The bar covers the stretch between two goals, not the whole sum. With goals 100, 250, 450
    // and 700 and 160 points, one level is reached, so `from` is 100, `to` is 250 and the bar
    // shows 60/150. Before the first goal `from` is 0.
    const from = levels[reached - 1]?.effectConfig ?? 0;
    const to = levels[reached]?.effectConfig ?? 0;
    this.expBar.progress = isFull ? 1 : (exp - from) / (to - from);
    this.expLb.text = isFull ? '100/100' : `${exp - from}/${to - from}`;
  }

  #showLevels(record: WarOrderRecord): void {
    const { levels, warOrderId } = this;
    const reached = levelsReached(levels, record.exp);
    this.#list ??= new XScrollView(this.levelScroll);
    // Levels are numbered from 1 and the array from 0: the row at index 2 is goal 3 and looks up
    // `rewardGets[3]`. A level without an entry there has had nothing taken.
    const rows = levels.map(({ rewards, buyRewards1, buyRewards2 }, i) => ({
      goal: String(i + 1),
      unit: '级',
      free: rewards,
      first: buyRewards1,
      second: buyRewards2,
      isReached: i < reached,
      bought: record.stage,
      taken: record.rewardGets?.[i + 1] ?? 0,
      // The request names no level, so the button of one row claims for all levels reached.
      claim: () => this.getWarOrderAward(LEVELS),
    }));
    // Handed over as a callback because the box has to be added after the level rows to stand
    // below them.
    const addLast = () => hasBoxes(this.order) && this.#addBoxes(record);
    showTiers(this.#list, this.levelRow, warOrderId, rows, addLast);
    this.levelRed.active = hasLevelReward(warOrderId, record);
  }

  #addBoxes(record: WarOrderRecord): void {
    const slot = this.#list!.add(this.boxRow);
    // The row is filled through the slot's callback, where its `scrollItem` can be used. The
    // callback keeps the record of this refresh.
    slot.initCallback = () => slot.scrollItem!.getComponent(ActivityWOMaxLvExpItem)!.init(record, this);
  }

  /**
   * Called by `refresh` and also directly by events, so it fetches the record itself and renews
   * the dot of the tab at its end.
   */
  #showTasks = (): void => {
    const record = this.#record;
    if (!record) return;
    const isBuyer = ownedTiers(record.stage) !== Tier.free;
    // The list of claimed tasks is asked first, since progress alone would still show a finished
    // task as claimable.
    const stateOf = (task: WarOrderTask) =>
      record.taskGets?.includes(task.taskid)
        ? TaskState.claimed
        : taskProgress(task, playerData.role.getTaskStatus(task.taskid)).state;
    // Sorting uses the real state, while a locked row below shows `running`. A finished task that
    // is still locked is therefore placed as claimable.
    this.taskList.showRows(inOrder(this.#tasks, stateOf), ActivityEveryDaySVItem1, (row, task) => {
      const { done, target } = taskProgress(task, playerData.role.getTaskStatus(task.taskid));
      // Tasks of type 2 belong to buyers. For others they keep counting, but offer the unlock in
      // place of the reward.
      const isLocked = task.type === 2 && !isBuyer;
      const state = stateOf(task);
      const canTake = state === TaskState.claimable && !isLocked;
      row.setData({
        title: task.type === 2 ? `【${this.order?.name2}】${task.name}` : task.name,
        tips: `${done}/${target}`,
        rewards: task.rewards,
        state: isLocked ? TaskState.running : state,
        way: isLocked ? '解锁' : task.gobuttonListid || task.guide ? '前往' : '',
        // `canTake` already rules out locked tasks, so a locked one leads to the preview even when
        // it is done.
        tapped: () => {
          if (canTake) return this.warOrderTaskFinish(task.taskid);
          if (isLocked) return this.showRewarPreview();
          return showWay(task, () => viewManage.closeAllView());
        },
      });
    });
    this.taskRed.active = hasTaskReward(this.warOrderId, record);
  };

  controlWarOrderView(tab: Tab): void {
    this.#tab = tab;
    // Tabs count from 1 and the toggles from 0, so `TASK` (2) checks `tabs[1]`. `NONE` must not be
    // passed: there is no toggle at -1.
    this.tabs[tab - 1]!.checked = true;
  }

  onclickChangeWarOrderType(_event: unknown, tab: string): void {
    // The button hands its tab over as text, such as "2" for `TASK`.
    this.controlWarOrderView(Number(tab) as Tab);
  }

  /** All levels that the player has reached, or one box. */
  async getWarOrderAward(operType: number): Promise<void> {
    const rewards = await takeReward(this._actId, operType);
    // The page may have been closed while the reply was on its way, and its toggles must not be
    // touched then.
    if (rewards && this.valid) this.controlWarOrderView(WarOrderTab.AWARD);
  }

  async warOrderTaskFinish(taskId: number): Promise<void> {
    const reply = await finishTask(taskId);
    // After a refusal, too: the page may have shown what was no longer so.
    renewActivity(this._actId);
    if (reply) showCommonReward(reply.rewards ?? []);
  }

  /** With tasks to be done for it, the player first sees what he gets now and what only later. */
  onclickBuuyWarOrder(): void {
    const { order } = this;
    if (!order) return;
    // Without tasks there is no second step, and payment starts at once.
    if (this.#tasks.length === 0) {
      this.#pay(order);
      return;
    }
    const { name2, price, rechargeIcon, openRewards1 } = order;
    const points = this.#record?.exp ?? 0;
    // The comparison with `points` is made first and its result is then matched with `isNow`. With
    // goals 100, 300 and 500 and 300 points, `true` picks the first two and `false` the third.
    const rewardsWhere = (isNow: boolean) =>
      this.levels
        .filter(row => row.effectConfig <= points === isNow)
        .flatMap(row => getItemDataByRewardConfig(row.buyRewards1));
    viewManage.open(DRD.viewObject.activityEnvisage, view => {
      view.onclickBuyCallback = () => this.#pay(order);
      // The rewards for opening the tier do not depend on points, so they are counted with what
      // comes now.
      view.init(
        unionSameItem([...rewardsWhere(true), ...getItemDataByRewardConfig(openRewards1)]),
        unionSameItem(rewardsWhere(false)),
        name2,
        sysData.sysShop.findById(price[0])?.price ?? 0,
        rechargeIcon[2],
      );
    });
  }

  #pay({ price: [rechargeId] }: WarOrderRow): void {
    // Taken before payment starts, so that the message in the callback names the activity that was
    // paid for.
    const { _actId: actId } = this;
    const productName = sysData.sysShop.findById(rechargeId)?.name ?? '';
    // The purchase is for the first tier, the same one that `#isForSale` tests.
    const order = { type: rechargeType.zhanling, typeId: actId, typeIdEx: Tier.first };
    payMgr.pay({ ...order, rechargeId, productName }, ({ code }) => {
      if (code === MsgCode.OK) sysData.sysChat.sendBuyMsg({ type: BuyShareType.WAR_ORDER, id: actId });
      // What has been reached already comes at once, also by the levels that were bought.
      void this.getWarOrderAward(LEVELS);
    });
  }

  onclickRewradPrevew(): void {
    this.showRewarPreview();
  }

  showRewarPreview(isAskedFor = true): void {
    if (!this.order) return;
    const { name1, name2, price, rechargeIcon, openRewards1 } = this.order;
    // Sums up the free and the first tier over all levels, reached or not. The second tier is left
    // out, as it cannot be bought here.
    const ofLevels = this.levels.flatMap(row =>
      getItemDataByRewardConfig([...row.rewards, ...row.buyRewards1]),
    );
    const preview = {
      title: `${name1}奖励预览`,
      rewardTitle1: `${name2}奖励汇总`,
      reward1: unionSameItem([...summedUp(ofLevels), ...getItemDataByRewardConfig(openRewards1)]),
      price1: sysData.sysShop.findById(price[0])?.price ?? 0,
      priceStr1: `解锁${name2}`,
      rebate1: rechargeIcon[0] > 0 ? `送${rechargeIcon[0]}级` : '',
      // Goes by way of the buy button's handler, so an order with tasks still shows what comes now
      // and what later before payment.
      buyCallback1: () => this.onclickBuuyWarOrder(),
    };
    openPreview(preview, isAskedFor, this.#isForSale);
  }
}
