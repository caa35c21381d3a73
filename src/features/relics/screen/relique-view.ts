/*
 * Runs the main relic screen, which shows one plan at a time, not necessarily the active one.
 * Events and replies lead to a redraw from playerData, which holds the truth; the view itself
 * remembers little more than the plan on display. Server calls write their result to playerData
 * first and then touch nodes only if the view is still valid. The price on the strengthening
 * button and the strengthening itself go through the same helpers, so what is shown matches what a
 * tap would spend.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton, HELP_VIEW_ID } from '#state/public-def/functions';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { loadUIRole, openHelpWindow, showPropSourceView, showRedPoint } from '#state/utils';
import { Price } from '#ui/kit/price';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { openBook, ReliqueItem } from '../cells/relique-item';
import { PLANS } from '../relique-data';
import { DrawKind } from '../rows';
import { SLOTS } from '../values';
import { GroupItem, ReliqueUsedItem } from './plan-rows';

const NAME_LENGTH = 6;

/**
 * Looked up at each call, so that importing the module needs no tables yet.
 */
const sys = () => sysData.sysRelique;

/** A slot that can be strengthened, and what its next level takes. */
interface SlotEntry {
  pos: number;
  lv: number;
  /**
   * The price of the next level, although it stands in the row of the current one.
   */
  cost: ItemPair;
}

/**
 * Level 0 has no row, so closed slots drop out here, as do slots at their highest level.
 */
function openSlots(): SlotEntry[] {
  return SLOTS.flatMap(pos => {
    const lv = playerData.reliqueData.getReliqueLV(pos);
    const row = sys().getReliqueStrengthCfg(pos, lv);
    return row && lv < sys().getMaxStrengthLvByType(pos) ? { pos, lv, cost: row.consume } : [];
  });
}

/** The slots at the lowest level, which are strengthened first. */
export function getLastLevelList(entries: readonly SlotEntry[]): SlotEntry[] {
  // For an empty list the minimum is Infinity and the result is empty too, so callers have to
  // check for that. Levels 42, 40, 40, 38, 35 and 12 give just the slot at 12.
  const lowest = Math.min(...entries.map(({ lv }) => lv));
  // The filter makes a new array, so sorting does not disturb the caller's list.
  return entries.filter(({ lv }) => lv === lowest).sort((a, b) => a.pos - b.pos);
}

/** As many of them, from the first on, as the player can pay. */
export function affordable(entries: readonly SlotEntry[], held: number): SlotEntry[] {
  let left = held;
  // The filter carries a running rest, so the order of the entries decides. With 250 held and
  // three prices of 100 the first two are taken and 50 is left. An entry that is too dear is
  // skipped, and a cheaper one after it can still be taken.
  return entries.filter(({ cost: [, amount] }) => {
    const isPaid = left >= amount;
    if (isPaid) left -= amount;
    return isPaid;
  });
}

/** The seven slots of a plan around the hero, and what can be done with all of them. */
export class ReliqueView extends HalfFullScreenView {
  hero = ref(Node);
  item_list = refs(ReliqueItem);
  txt_name = ref(Label);
  txt_state = ref(Node);
  btn_use = ref(Node);
  own_num = ref(Label);
  attr_val = ref(RichText);
  mater_lv = ref(Label);
  /** Leads to the draws; it tells what the next one costs. */
  btn_ok = ref(Price);
  btn_onekey = ref(Price);
  listNode = ref(Node);
  list_view = ref(RowList);
  used_node = ref(Node);
  content = ref(RowList);

  /** The plan on display. */
  curGroup = 0;
  /** The next relic to be found. */
  curTime = 1;
  /**
   * Rounds must not overlap: each one reckons with the bag as it stands, and a second would count
   * the same items again.
   */
  #onClickOneKeyStrengthen = oneAtATime(() => this.#strengthenLowest());

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    // Strengthening several slots emits this once for each, so the redraw is scheduled instead of
    // run in the handler. The method is a field with an arrow function and keeps its object when
    // passed on bare.
    on('ReliqueAllGroupInfo', () => this.scheduleOnce(this.updateInfo));
    on('ReliqueScoreRed', () => this.scheduleOnce(this.updateRedPoint));
    on('BagItemChange', () => this.scheduleOnce(this.updateInfo));
  }

  override onDestroy(): void {
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.Relique);
  }

  override onEnable(): void {
    const { reliqueData, role, isReview } = playerData;
    // Each opening starts with the active plan, whatever was on display before.
    this.curGroup = reliqueData.reliqueData.setGroupId;
    this.used_node.active = false;
    this.listNode.active = false;
    this.btn_ok.node.active = !isReview;
    const { roleType, equipSkinSet } = role._roleData;
    void loadUIRole(playerData.getNewModel(roleType ?? 0, equipSkinSet), this.hero);
    // Drawn at once with what is known; the reply of the server then corrects it.
    this.updateInfo();
    void this.#fetchPlans();
  }

  async #fetchPlans(): Promise<void> {
    const reply = await gameApi.reliqueApi.getReliqueAllGroup();
    // Without a reply the known plans stay in place.
    if (!reply) return;
    playerData.reliqueData.paresReliqueGroupData(reply.allGroup);
    // The view may have closed during the wait. The data is stored in either case, and the check
    // below runs as well.
    if (this.valid) this.updateInfo();
    playerData.reliqueData.checkReliqueNeedActive();
  }

  updateInfo = (): void => {
    const { reliqueData } = playerData;
    const [owned, all] = [reliqueData.getReliqueNum(), sys().getMaxReliqueNum()];
    // With 9 of 30 owned this is 10; with all 30 it stays at 30.
    this.curTime = Math.min(owned + 1, all);
    this.own_num.text = `${owned}/${all}`;
    const { consume } = sys().getReliqueDrawCfg(this.curTime);
    // Without a price in the table the button keeps what it showed.
    if (consume) this.btn_ok.show(...consume);
    this.mater_lv.text = `${sys().getMasterLvByStrLv(reliqueData.getAllStrengthLv())}级`;
    this.updatePlanInfo(this.curGroup);
    this.updateCostItem();
    this.updateRedPoint();
  };

  updatePlanInfo(plan: number): void {
    const { reliqueData } = playerData;
    // Changes what is on display only; the active plan stays until onClickUsePlan has the server's
    // consent.
    this.curGroup = plan;
    this.txt_name.text = reliqueData.getReliqueGroupName(plan);
    const isActive = plan === reliqueData.reliqueData.setGroupId;
    this.txt_state.active = isActive;
    this.btn_use.active = !isActive;
    const relics = reliqueData.getReliqueGroup(plan);
    for (const [i, cell] of this.item_list.entries()) {
      const id = relics[i]!;
      const level = reliqueData.getReliqueLV(i + 1);
      // Cells count from 0 and slots from 1. Levels belong to the slots, so they are the same in
      // every plan, while the relic and its star change with the plan. A level of 0 passes the
      // slot as closed.
      cell.setData(i, id, plan, level > 0, level, reliqueData.getReliqueStarLv(id));
    }
    this.attr_val.text = reliqueData.getAllReliqueAttrDesc();
  }

  updateRedPoint = (): void => {
    const { reliqueData } = playerData;
    const active = reliqueData.reliqueData.setGroupId;
    for (const [i, { node }] of this.item_list.entries()) {
      const type = i + 1;
      // The first check asks about the active plan, the last about the plan on display, so this
      // has to run again whenever curGroup changes.
      const isRed =
        reliqueData.getEquipFuwenRedByGroup(active, type) ||
        reliqueData.getAllRedByType(type) ||
        reliqueData.getAllStarRedByType(type) ||
        reliqueData.getHighQualityRed(type) ||
        reliqueData.getNewReliqueRedByType(this.curGroup, type);
      showRedPoint(node, isRed);
    }
    showRedPoint(this.btn_onekey.node, reliqueData.getAllActiveReliqueCanUpRed());
    this.updateDrawRed();
  };

  updateDrawRed(): void {
    const { reliqueData } = playerData;
    const isRed =
      reliqueData.getAdsRed() ||
      reliqueData.getLuckyDrawRed(DrawKind.one) ||
      reliqueData.getLuckyDrawRed(DrawKind.five) ||
      reliqueData.getOtherReliqueScoreRed();
    showRedPoint(this.btn_ok.node, isRed);
  }

  // Plans

  onClickChangePlan(): void {
    this.listNode.active = !this.listNode.active;
    // Filled again at each tap, so that the marks follow the current plan.
    this.list_view.showRows(PLANS, GroupItem, (row, plan) => {
      row.setData(plan);
      row.setSelect(plan === this.curGroup);
      row.selectCallback = chosen => this.updateChangePlan(chosen);
    });
  }

  onCloseListView(): void {
    this.listNode.active = false;
  }

  /** Shows the plan; another button makes it the active one. */
  updateChangePlan(plan: number): void {
    this.onCloseListView();
    this.updatePlanInfo(plan);
    this.updateRedPoint();
    this.viewManage.showTips('切换方案成功！');
  }

  async onClickUsePlan(): Promise<void> {
    // Held for the whole call, since another plan may come on display during the wait.
    const plan = this.curGroup;
    if (!(await gameApi.reliqueApi.ChangeReliqueGroupId(plan))) return;
    playerData.reliqueData.changeReliqueGroupId(plan);
    // Other relics, other attributes: the server knows them.
    playerData.attr.addOrreduce(0);
    overallEventTarget.emit('ChangeFuncIcon');
    overallEventTarget.emit('ChangeBuffEffect');
    if (this.valid) this.updateInfo();
  }

  onClickChangeName(): void {
    this.viewManage.shortLoad(DRD.viewObject.changeName, view => {
      view.show();
      view.setMaxLength(NAME_LENGTH);
      view.setCallback = name => void this.changeGroupName(name);
    });
  }

  async changeGroupName(name: string): Promise<void> {
    // The name belongs to the plan on display when it was entered. The redraw afterwards takes the
    // plan on display by then, which may be another.
    const plan = this.curGroup;
    if (!(await gameApi.reliqueApi.setGroupName(plan, name))) return;
    playerData.reliqueData.updateGroupName(plan, name);
    if (this.valid) this.updatePlanInfo(this.curGroup);
  }

  // Strengthening

  updateCostItem(): void {
    const lowest = getLastLevelList(openSlots());
    // With no slot left to strengthen, the button shows the price of the first level of slot 1, a
    // row that the table must hold.
    const [itemId, first] = lowest[0]?.cost ?? sys().getReliqueStrengthCfg(1, 1)!.consume;
    // All prices are counted against this one item, so slots at the same level must be paid in the
    // same item.
    const paid = affordable(lowest, playerData.bag.getAmount(itemId));
    // Three slots at 100 each with 250 held show 200. If not even one can be paid the sum is 0,
    // and the price of the first slot stands there instead.
    this.btn_onekey.show(itemId, paid.reduce((sum, { cost }) => sum + cost[1], 0) || first);
  }

  async #strengthenLowest(): Promise<void> {
    const lowest = getLastLevelList(openSlots());
    // Every slot is either closed or at its highest level.
    if (lowest.length === 0) {
      this.viewManage.showTips('没有可升级的槽位');
      return;
    }
    const [itemId] = lowest[0]!.cost;
    // The requests go out side by side, so what can be paid is settled beforehand; none of them
    // knows what the others spend.
    const paid = affordable(lowest, playerData.bag.getAmount(itemId));
    if (paid.length === 0) showPropSourceView(itemId);
    else await Promise.all(paid.map(({ pos }) => this.requestAllReliqueUpgrade(pos)));
  }

  async requestAllReliqueUpgrade(slot: number): Promise<void> {
    const reply = await gameApi.reliqueApi.strengthen(slot);
    if (!reply) return;
    // The level comes from the reply and is not counted up here.
    playerData.reliqueData.updateReliqueLV(slot, reply.newLv ?? 0);
    void playerData.bag.resultData(reply.consumeItems);
    void audioManage.playOneShot('sound/sound_12');
    // This view listens too, so its levels, price and red points follow from here.
    overallEventTarget.emit('ReliqueAllGroupInfo');
    overallEventTarget.emit('AttrChange');
    if (this.valid) this.item_list[slot - 1]?.plalyAni();
  }

  onClickBtn(_event: unknown, data: string): Promise<void> | undefined {
    // Only strengthening gives back a promise; the other taps are done at once.
    if (data === '2') return this.#onClickOneKeyStrengthen();
    if (data === '1') this.showUsedPanel();
    else this.used_node.active = false;
    return undefined;
  }

  // What else there is

  /** The talents of the active plan. */
  showUsedPanel(): void {
    // Empty places hold 0 and would need no row.
    const worn = playerData.reliqueData.worn.filter(id => id > 0);
    if (worn.length === 0) {
      this.used_node.active = false;
      this.viewManage.showTips('还没穿戴任何符文');
      return;
    }
    this.used_node.active = !this.used_node.active;
    this.content.showRows(worn, ReliqueUsedItem, (row, id) => row.setData(id));
  }

  onClickGetRelique(): void {
    this.viewManage.open(DRD.viewObject.reliqueLuckyDraw);
  }

  onClickOpenBook(): void {
    openBook();
  }

  onClickTips(): void {
    openHelpWindow(HELP_VIEW_ID.relique);
  }

  onShowStrengMater(): void {
    this.viewManage.shortLoad(DRD.viewObject.reliqueStrengthenMaster, view => {
      view.show();
      view.initView();
    });
  }
}
