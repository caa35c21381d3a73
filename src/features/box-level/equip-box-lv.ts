/*
 * Draws the box's level, its odds and the way to the next level, and sends the requests that pay a
 * step, start the level-up or shorten it. `init` draws everything from the shared player data and
 * runs on enabling and whenever a level change is announced; coin changes redraw just the upgrade
 * part. Buttons arrive at `onclickButton` with a number for their kind. Replies are written to the
 * player data first and drawn afterwards, so the data stays right even if the view has closed
 * meanwhile. `clicktype` is the lock that keeps a second payment or start from overlapping the
 * first.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import { CCWarn } from '#startup/cc-log';
import { gameApi, MsgCode, replyOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { BoxUpgradeRed, RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import {
  changeNumToK,
  getSecond,
  getServerOpenDay,
  openHelpWindow,
  setNodeGray,
  showPropSourceView,
  showRedPoint,
  timeConvert,
} from '#state/utils';
import { GuildHelp } from '#ui/common/controls/guild-help';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { QuantityItem } from '#ui/widgets/quantity-item';
import type { BoxRow } from '../equipment/rows';
import { RUNNING } from '../role/role-box';
import { OddsList } from './odds-list';

const { BoxUpgradeAdCold, BoxUpgradeEnd } = CycleOperType;
const { ItemIdCoin, ItemIdSpeedUp } = ItemIdStatic;

/** What the buttons stand for. */
const Kind = { shop: 1, upgrade: 2, void: 3, prop: 4, help: 6 } as const;

const ENOUGH = '#04EA42';
const TOO_LITTLE = '#F9131D';

/** A paid or open step towards the next level. */
export class LevelStep extends Component {
  paid = ref(Node);
}

/** The level of the box: what it drops, and how to raise it. */
export class EquipBoxLv extends ViewObject {
  odds = ref(OddsList);
  help = ref(GuildHelp);
  tickets = ref(QuantityItem);
  /** Steps are paid, the level-up can start, it runs, or there is no higher level. */
  payArea = ref(Node);
  coinLine = ref(Node);
  startBtn = ref(Node);
  timerArea = ref(Node);
  maxMark = ref(Node);
  steps = ref(RowList);
  ownedCoins = ref(Label);
  stepCost = ref(Label);
  payBtn = ref(Node);
  duration = ref(Label);
  timeLeft = ref(Label);
  propBtn = ref(Node);
  lessTimeBtn = ref(Button);
  timelabel = ref(Label);
  /** One request at a time. */
  clicktype = true;

  get #role() {
    return playerData.role._roleData;
  }

  get #level(): number {
    return playerData.role.boxLevel;
  }

  get #row(): BoxRow {
    return sysData.sysEquip.findByLvBoxRef(this.#level)!;
  }

  override onLoad(): void {
    overallEventTarget.on('BoxUpgrades', this.#levelled, this);
    overallEventTarget.on('BagItemChange', this.#bagChanged, this);
  }

  override onEnable(): void {
    this.init();
  }

  override onDestroy(): void {
    overallEventTarget.emit('GuideStrengMsg');
    // Sent without the flag, so a listener like `#levelled` redraws without taking it for the end
    // of a level-up.
    overallEventTarget.emit('BoxUpgrades');
  }

  init(isAnimated = false): void {
    // `initLessTimeBtn` schedules itself anew while the cooldown lasts. Without this, each further
    // `init` would start another such chain beside the old one.
    this.unscheduleAll();
    this.odds.show(this.#level, isAnimated);
    this.clicktype = true;
    this.initBar();
    this.tickets.init(ItemIdSpeedUp);
    void this.help.refresh();
    this.initLessTimeBtn();
  }

  #levelled = (hasEnded?: boolean): void => {
    // Must come before `init`, which greys the help button from the list at once: a stale list
    // would keep it grey for the next level-up.
    if (hasEnded) this.help.clear();
    this.init(hasEnded);
  };

  #bagChanged = ({ id }: { id: number }): void => {
    if (id === ItemIdCoin) this.initBar();
  };

  // Way to the next level

  initBar(): void {
    const { section, coin, time } = this.#row;
    const { level = 1, boxUpStage: stage = 0 } = this.#role;
    const next = sysData.sysEquip.findByLvBoxRef(this.#level + 1);
    const isRunning = stage === RUNNING;
    // `stage` counts paid steps until the level-up runs. With a `section` of 2, stages 0 and 1
    // show the pay button and stage 2 the start button.
    const isPaid = stage >= section;
    this.maxMark.active = !next;
    this.payArea.active = !!next && !isRunning;
    this.timerArea.active = !!next && isRunning;
    this.#showCoins();
    // At the highest level there is no row to take the required player level from, so the rest is
    // left undrawn; the areas it belongs to are hidden above.
    if (!next) return;
    this.payBtn.active = !isPaid;
    this.coinLine.active = !isPaid;
    this.startBtn.active = isPaid;
    const isTooYoung = level < next.roleid;
    this.duration.node.active = isPaid || isTooYoung;
    // One label serves two purposes: the player level still missing, or how long the level-up will
    // take. `time` is in minutes, so 1 becomes 60 seconds and reads 00:01:00.
    this.duration.text = isTooYoung ? `角色达到${next.roleid}级后可升级` : timeConvert(60 * time);
    this.stepCost.text = `/${changeNumToK(coin, 1)}`;
    for (const button of [this.payBtn, this.startBtn]) setNodeGray(button, isTooYoung);
    // For a `section` of 3 and a `stage` of 1 this gives true, false, false: one paid step, then
    // two open ones.
    const steps = Array.from({ length: section }, (_, i) => i < stage);
    this.steps.showRows(steps, LevelStep, (step, isDone) => {
      step.paid.active = isDone;
    });
    if (isRunning) countDown(this.timeLeft, () => playerData.role.getUpgradesTime(), timeConvert);
    this.setBoxTittleRed({ type: RedPointType.box });
  }

  /**
   * By default coins are measured against the price of one step, not of all that remain.
   * `#payStep` passes false when it has already found them too few.
   */
  #showCoins(hasEnough = playerData.bag.getAmount(ItemIdCoin) >= this.#row.coin): void {
    this.ownedCoins.text = changeNumToK(playerData.bag.getAmount(ItemIdCoin), 1);
    this.ownedCoins.color = hasEnough ? ENOUGH : TOO_LITTLE;
  }

  setBoxTittleRed(notice?: { type: number }): void {
    // A notice of another type, or none, clears the dots on all three buttons. Otherwise the one
    // state is compared with each button's value, so a change of state also removes the old dot.
    const state = notice?.type === RedPointType.box ? playerData.role.isRedTitle() : BoxUpgradeRed.False;
    showRedPoint(this.payBtn, state === BoxUpgradeRed.Gold);
    showRedPoint(this.propBtn, state === BoxUpgradeRed.Speed);
    showRedPoint(this.startBtn, state === BoxUpgradeRed.Up);
  }

  // Buttons

  onclickButton(_event: unknown, kind: string): void {
    const what = Number(kind);
    // Tickets and help come before the lock is looked at, so they work while a request is under
    // way. The kinds below it do not.
    if (what === Kind.prop) this.#useTickets();
    else if (what === Kind.help) this.help.ask();
    else if (!this.clicktype) return;
    else if (what === Kind.shop) void this.#payStep();
    else if (what === Kind.upgrade) void this.#startLevelUp();
    else if (what === Kind.void) this.#openLessTime();
  }

  async #payStep(): Promise<void> {
    const { sysEquip } = sysData;
    const { boxLock, boxTime } = sysEquip.equipboxdata;
    const next = sysEquip.findByLvBoxRef(this.#level + 1);
    // The checks run from what coins cannot solve to what they can: highest level, player level,
    // server age, then coins. The offer to get coins thus appears only when nothing else stands in
    // the way.
    if (!next) this.viewManage.showTips('宝箱已满级');
    else if ((this.#role.level ?? 1) < next.roleid) {
      // With a `boxLock` of 20 and a `boxTime` of 7, a box at level 19 takes no further step while
      // the server's open day is below 7. Lower levels are not held back.
      this.viewManage.showTips(`玩家等级达到${next.roleid}时可继续强化`);
    } else if (this.#level === boxLock - 1 && getServerOpenDay() < boxTime) {
      this.viewManage.showTips(`开服${boxTime}天后，宝箱可升至${boxLock}级`);
    } else if (playerData.bag.getAmount(ItemIdCoin) < this.#row.coin) {
      this.#showCoins(false);
      showPropSourceView(ItemIdCoin);
    } else {
      const reply = await this.#upgrade();
      if (!reply) return;
      const { boxUpStage = 0, consumeItems = [], rewards } = reply;
      playerData.role.shopBoxCoin(boxUpStage);
      // The reply carries the new amounts, not the differences, so they are set and not
      // subtracted.
      for (const { itemId = 0, newAmount = 0 } of consumeItems) playerData.bag.setPopNum(itemId, newAmount);
      playerData.bag.showCommonReward(rewards);
      // The view may have been closed while the request was out; then there is nothing left to
      // draw.
      if (this.valid) this.initBar();
    }
  }

  async #startLevelUp(): Promise<void> {
    // Paying a step and starting send the same request. What differs is how the reply is taken
    // over, so the button shown must match the stage.
    const reply = await this.#upgrade();
    if (!reply) return;
    playerData.role.upgradesBoxStart(reply);
    this.viewManage.getHomeTime()?.upCountdown();
    playerData.bag.showCommonReward(reply.rewards);
    if (this.valid) this.initBar();
  }

  /**
   * Holds the lock while the request is out. A refusal is logged, and callers stop when they get
   * no reply.
   */
  async #upgrade() {
    this.clicktype = false;
    const result = await gameApi.boxApi.upgrade();
    this.clicktype = true;
    if (result.code !== MsgCode.OK) CCWarn('onclickBoxShop:', result);
    return replyOf(result);
  }

  #openLessTime(): void {
    const { speedUpLv } = sysData.sysEquip.equipboxdata;
    if ((this.#role.level ?? 1) < speedUpLv) {
      this.viewManage.showTips(`玩家等级达到${speedUpLv}级后开启`);
      return;
    }
    this.viewManage.shortLoad(DRD.viewObject.equipBoxLvConfirmView, view => {
      // Payments and starts stay locked from here until the window's callback reports back, or
      // until `init` runs again.
      this.clicktype = false;
      view.init();
      view.show();
      view.setEventCallback(() => {
        this.clicktype = true;
        this.viewManage.getHomeTime()?.upCountdown();
        if (this.valid) this.initLessTimeBtn();
      });
    });
  }

  #useTickets(): void {
    if (playerData.bag.getAmount(ItemIdSpeedUp) === 0) {
      this.viewManage.showTips('加速券道具不足');
      showPropSourceView(ItemIdSpeedUp);
      return;
    }
    const left = playerData.role.getUpgradesTime();
    // Checked before loading, so the ticket window does not open for a level-up that is about to
    // end.
    if (left <= 2) return;
    this.viewManage.shortLoad(DRD.viewObject.common_SpeedUp, view => {
      view.show();
      view.init(left, BoxUpgradeEnd, () => {
        this.viewManage.getHomeTime()?.upCountdown();
        if (this.valid) this.scheduleOnce(() => this.setBoxTittleRed({ type: RedPointType.box }), 0.5);
      });
    });
  }

  /** Not to be pressed while the last reduction cools down. */
  initLessTimeBtn = (): void => {
    // A cooldown ending 90 seconds from now gives 90: the button is grey, and this method runs
    // again after a second. At zero or below the button works, and a leftover counter is set to 0.
    const left = playerData.cycle.getCysNum(BoxUpgradeAdCold) - getSecond();
    this.timelabel.node.active = left > 0;
    this.timelabel.text = timeConvert(Math.max(0, left));
    this.lessTimeBtn.interactable = left <= 0;
    setNodeGray(this.lessTimeBtn.node, left > 0);
    if (left > 0) this.scheduleOnce(this.initLessTimeBtn, 1);
    else if (playerData.cycle.getCysNum(BoxUpgradeAdCold) > 0)
      playerData.cycle.updateData(BoxUpgradeAdCold, 0);
  };

  onclickTips(): void {
    openHelpWindow(HELP_VIEW_ID.boxlv);
  }

  onclickcloss(): void {
    tellRed(RedPointType.box);
    this.close();
  }

  /** Takes over what the server says, and closes. */
  async updateBoxinfo(): Promise<void> {
    const result = await gameApi.boxApi.getBoxInfo();
    if (result.code === MsgCode.OK) {
      const { boxLevel, boxUpStage, boxUpEnd = 0 } = result.data;
      // `#role` returns the shared object itself, so assigning into it changes what other views
      // see as well.
      Object.assign(this.#role, { boxLevel, boxUpStage });
      playerData.cycle.updateData(BoxUpgradeEnd, boxUpEnd);
    } else CCWarn('boxApi.getBoxInfo:', result);
    this.close();
  }
}
