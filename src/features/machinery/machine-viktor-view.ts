/*
 * Runs the research page from joining a round to its reward. refresh takes the round from the
 * activity record, and intoGame shows either the choice of a multiplier or the map with durability
 * and rewards. A choice on the map comes back through onClickViktorItem and is what onClickStudy
 * tries. While an answer is awaited #isAsking holds refresh back, and after waiting the page
 * checks that it is still valid before it draws. The reward cells read the shared bar, which
 * showReward fills before drawing them.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { ActivityEverydayView } from '#features/activities/screen/activity-everyday-view';
import { CCError } from '#startup/cc-log';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeDayString, loadUItModel, openHelpWindow, showRedPoint } from '#state/utils';
import { AggSubActivityView } from '#ui/activities/agg-sub-activity-view';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { MachineViktorMap } from './machine-viktor-map';
import { FULL, type MachineAwardRow, type MachineEventRow, type MachineMapRow, MachineOption } from './rows';

const TECHNOLOGY = 112_031;
const HELP = 2037;

/** Between which rewards the player is. */
const bar = { conditNum: 0, lastCondit: 0 };

/** Research of machines: a multiplier is chosen, and then node after node is tried until the core breaks. */
export class MachineViktorView extends AggSubActivityView {
  content_machine = ref(Node);
  content_select = ref(Node);
  /** How the round stands. */
  node_state = ref(Node);
  exchange = ref(Node);
  quantity_gouyu = ref(QuantityItem);
  quantity_viktor = ref(QuantityItem);
  rich_countdown = ref(RichText);
  scr_reward = ref(ScrollView);
  pre_reward = ref(Prefab);
  map = ref(Node);
  label_machine = ref(Label);
  label_durable = ref(Label);
  label_study_name = ref(RichText);
  label_study_sucess = ref(Label);
  label_select_rate = ref(Label);
  rich_select_des = ref(RichText);
  spr_select_icon = ref(Sprite);
  label_select_num = ref(Label);
  xscr: XScrollView | null = null;
  _confNode: MachineMapRow | null = null;
  _confEvent: MachineEventRow | null = null;
  /**
   * Id of the map that has been loaded or is loading; 0 makes the next round load its own.
   */
  #shownMap = 0;
  /**
   * True while joining or research waits for its answer. A refresh in between would draw a step
   * that is only half done.
   */
  #isAsking = false;

  override init(commonId: number, actId: number): void {
    super.init(commonId, actId);
    // Has to come before the record is read, which is looked up by the actId set here.
    playerData.machineViktorData.follow(actId);
    if (!playerData.machineViktorData.record) this.#clear();
    this.initSetQuantity();
    watchDots(this, this.setExchangeRed);
  }

  /** Until the server has told how the round stands. */
  #clear(): void {
    for (const part of [this.content_machine, this.content_select, this.node_state]) part.active = false;
  }

  override refresh(): void {
    const { machineViktorData: machine } = playerData;
    if (this.#isAsking || !machine.record) return;
    // Without reward rows for this group the page stays as it is.
    if (sysData.sysMachineViktor.getRewardByGroup(machine.group).length === 0) return;
    machine.machineInfo = machine.record.roundInfo;
    void this.intoGame();
  }

  override onDestroy(): void {
    // The choice is shared state and would outlive the page; at 0 the next page picks the first
    // open node.
    playerData.machineViktorData.mapSid = 0;
  }

  initSetQuantity(): void {
    this.quantity_gouyu.init(playerData.machineViktorData.itemId, false);
    this.quantity_viktor.init(TECHNOLOGY, false);
  }

  async intoGame(): Promise<void> {
    const { machineInfo } = playerData.machineViktorData;
    // A round counts as joined once it has a multiplier other than 0.
    const hasJoined = !!machineInfo?.baseRate;
    this.content_machine.active = hasJoined;
    this.content_select.active = !hasJoined;
    this.node_state.active = hasJoined;
    this.setExchangeRed();
    this.initTime();
    if (!hasJoined) {
      playerData.machineViktorData.selectRateClientInd = 0;
      // Forgets the old map, so that a new round loads its own afresh even if the id is the same.
      this.#shownMap = 0;
      this.setSelectRate();
      this.setSelectItem();
      return;
    }
    // Stops if the map could not be loaded or the page was closed while it loaded.
    if (!(await this.initMap()) || !this.valid) return;
    this.showReward();
    this.initDurable();
  }

  // Joining

  get #rate(): number {
    // A position without an entry gives a rate of 1.
    const { awardDouble } = sysData.sysMachineViktor.constRef;
    return awardDouble[playerData.machineViktorData.selectRateClientInd] ?? 1;
  }

  setSelectRate(): void {
    const rate = this.#rate;
    const held = playerData.bag.getAmount(playerData.machineViktorData.itemId);
    this.label_select_rate.text = `${rate}倍`;
    this.rich_select_des.text = `<b>最终奖励倍率选择：${rate}倍奖励</b>`;
    this.label_select_num.text = String(rate);
    // The rate is also the number of items that joining takes: at rate 3 with 2 items held, the
    // number turns red.
    this.label_select_num.color = held >= rate ? '#FFFCBD' : '#ff0000';
  }

  setSelectItem(): void {
    setItemIcon(this.spr_select_icon, playerData.machineViktorData.itemId);
  }

  onClickRate(): void {
    const { machineViktorData: machine } = playerData;
    const { length } = sysData.sysMachineViktor.constRef.awardDouble;
    // Goes round: with three multipliers the position runs 0, 1, 2 and then 0 again.
    machine.selectRateClientInd = (machine.selectRateClientInd + 1) % length;
    this.setSelectRate();
  }

  async onClickJoin(): Promise<void> {
    const { machineViktorData: machine } = playerData;
    const rate = this.#rate;
    // Checked before asking, so that a player with too few items is led to the packs and no
    // request is sent.
    if (rate > playerData.bag.getAmount(machine.itemId)) {
      viewManage.showTips('道具不足');
      this.#openPacks();
      return;
    }
    this.#isAsking = true;
    const answer = await machine.requestActivityOption(MachineOption.join, rate);
    // Has to be reset before the refresh below, which would otherwise return at once.
    this.#isAsking = false;
    if (!answer) CCError('选择倍率这出现问题了');
    if (this.valid) this.refresh();
  }

  /** They stand behind another tab, if the page stands among others. */
  #openPacks(): void {
    // Climbs from parent to parent until one has the ActivityEverydayView. A page that stands
    // alone finds none, and nothing more happens than the tip.
    let around = this.node.parent;
    while (around && !around.getComponent(ActivityEverydayView)) around = around.parent;
    around?.getComponent(ActivityEverydayView)?.onclickModelType(ACTIVITY_MODE_TYPE.GREATVALUE_PACKAGE);
  }

  // Research

  async initMap(): Promise<boolean> {
    const { group, machineInfo } = playerData.machineViktorData;
    const mapId = machineInfo?.mapId ?? 0;
    if (this.#shownMap !== mapId) {
      // Noted before the wait, so that a second call in the meantime doesn't load the same map
      // again.
      this.#shownMap = mapId;
      this.map.destroyAllChildren();
      const node = await loadUItModel(`${DRD.viewObject.machineViktorMap}machine_map_${mapId}`, this.map);
      if (!this.valid) return false;
      if (!node) {
        // The next look tries again.
        this.#shownMap = 0;
        return false;
      }
    }
    // What was chosen may be done since: then the next one is chosen by itself.
    const chosen = sysData.sysMachineViktor
      .getMapByGroup(group, mapId)
      .find(({ id }) => id === playerData.machineViktorData.mapSid);
    // Has to come before setData, where a mapSid of 0 makes the first open node choose itself.
    if (!chosen || machineInfo?.eventNode[chosen.num]?.nst === 1) playerData.machineViktorData.mapSid = 0;
    const map = this.map.getComponentInChildren(MachineViktorMap);
    map?.setData(group, mapId, this.onClickViktorItem);
    return !!map;
  }

  /**
   * An arrow function, because the map nodes call it on its own and it needs the page as this.
   */
  onClickViktorItem = (event: MachineEventRow | null, row: MachineMapRow): void => {
    this._confEvent = event;
    this._confNode = row;
    // Emptied first, so that a node without an event doesn't keep the texts of the one before.
    this.label_study_name.text = '';
    this.label_study_sucess.text = '';
    if (!event) return;
    const { special = 0 } = playerData.machineViktorData.machineInfo ?? {};
    // From 100 on, special overrides the chance of the event: with a win of 60, a special of 99
    // shows 60% and one of 100 shows 100%.
    const chance = special >= 100 ? 100 : event.win;
    const [least, most] = event.lose;
    this.label_study_name.text = `<b>${event.name}</b> 研究成功概率:${chance}%`;
    this.label_study_sucess.text = `研究成功：${event.text}\n研究失败：减少机械核心${least}~${most}耐久度`;
  };

  async onClickStudy(): Promise<void> {
    const { machineViktorData: machine } = playerData;
    const row = this._confNode;
    if (!row) {
      viewManage.showTips('选择的配置为空');
      return;
    }
    // The choice may have been researched since it was made, so the round is looked at again
    // before asking.
    if (machine.machineInfo?.eventNode[row.num]?.nst === 1) {
      viewManage.showTips('研究已完成');
      return;
    }
    this.#isAsking = true;
    const answer = await machine.research(row.num);
    this.#isAsking = false;
    if (!this.valid) return;
    // Rewards come at the end of a round: the next one can begin.
    if (!answer?.roundInfo.baseRate || answer.reward?.length) {
      // A failed request comes here too. refresh then decides by the stored round whether the map
      // or the choice of a multiplier is shown.
      this.refresh();
      return;
    }
    // After a success mapSid still names the researched node; initMap clears it and the next open
    // node is chosen.
    await this.initMap();
    if (!this.valid) return;
    this.initDurable();
    this.updateRewardItem();
  }

  initDurable(): void {
    const { machineViktorData: machine } = playerData;
    this.label_durable.text = `耐久:${machine.machineInfo?.baseScore ?? 0}/${FULL}`;
    this.label_machine.text = String(machine.getMachineNum());
  }

  // Rewards on the way

  showReward(): void {
    const { machineViktorData: machine } = playerData;
    const rows = sysData.sysMachineViktor.getRewardByGroup(machine.group);
    machine.rewardFirst = rows[0]?.id ?? 0;
    machine.rewardLast = rows.at(-1)?.id ?? 0;
    // The cells read bar, rewardFirst and rewardLast while they are drawn, so all three are set
    // before showRows.
    this.#measure(rows);
    // The list is built once and then given new rows, as this runs after each attempt.
    this.xscr ??= new XScrollView(this.scr_reward);
    this.xscr.showRows(rows, this.pre_reward, MachineViktorBartem, (cell, row) => cell.setData(row));
  }

  updateRewardItem(): void {
    this.showReward();
    this.setExchangeRed();
  }

  /**
   * Finds the next reward ahead and the last one reached. With rewards at 3, 6 and 9 and 4 nodes
   * researched, conditNum is 6 and lastCondit is 3; either is 0 if there is none. The rows have to
   * be in rising order of num.
   */
  #measure(rows: readonly MachineAwardRow[]): void {
    const count = playerData.machineViktorData.getMachineNum();
    bar.conditNum = rows.find(({ num }) => num > count)?.num ?? 0;
    bar.lastCondit = rows.findLast(({ num }) => num <= count)?.num ?? 0;
  }

  // What stands around

  initTime(): void {
    // intoGame runs again and again, so the old timer is taken off before a new one is set. The
    // direct call fills in the text without waiting a second.
    this.unschedule(this.updateTime);
    this.schedule(this.updateTime, 1);
    this.updateTime();
  }

  updateTime = (): void => {
    // An activity without a known end gets 0 and is shown as over.
    const end = playerData.activityData.activityTimeMap.get(this._actId) ?? 0;
    const left = end - getSecond();
    if (end > 0 && left > 0) this.rich_countdown.text = `活动倒计时：${getTimeDayString(left)}`;
    else {
      // Nothing is left to count, so the timer stops as well, until initTime sets it again.
      this.rich_countdown.text = '已结束';
      this.unschedule(this.updateTime);
    }
  };

  onClickExchage(): void {
    viewManage.open('view/activity/activity_searchgod/activity_exchange_mall', view => {
      view.noEnoughTips = '进行机械研究可获得尖端科技';
      view.init(this._actId, TECHNOLOGY);
    });
  }

  /**
   * Also renews the rate while joining is on show, since its colour depends on how many items are
   * held.
   */
  setExchangeRed = (): void => {
    showRedPoint(this.exchange, playerData.machineViktorData.getExchangeRed());
    if (this.content_select.active) this.setSelectRate();
  };

  onClickHelp(): void {
    openHelpWindow(HELP);
  }
}

/** What so many researched nodes bring at the end of the round. */
export class MachineViktorBartem extends Component {
  pro = ref(ProgressBar);
  got = ref(Node);
  item = ref(PropItem);
  label_name = ref(Label);

  setData({ id, num, reward }: MachineAwardRow): void {
    const { machineViktorData: machine } = playerData;
    const count = machine.getMachineNum();
    // Only the first item of a reward is shown; an empty reward gives item 0 with amount 0.
    const [itemId = 0, amount = 0] = reward[0] ?? [];
    this.label_name.text = String(num);
    this.item.setData({ itemId, amount }, true, false);
    this.got.active = num <= count;
    // Reached rewards have a full bar, and the next one shows the part of the way done: with 4
    // researched, between 3 and 6, it is (4 - 3) / (6 - 3), a third. The divisor can't be 0, as
    // num lies above count and lastCondit doesn't. Rewards further on stay empty.
    if (num <= count) this.pro.progress = 1;
    else if (bar.conditNum === num) this.pro.progress = (count - bar.lastCondit) / (num - bar.lastCondit);
    else this.pro.progress = 0;
    // Nothing leads to the first one, and the last one is the greatest.
    this.pro.node.opacity = id === machine.rewardFirst ? 1 : 255;
    this.item.node.setScale(id === machine.rewardLast ? 1.2 : 1);
  }
}
