/*
 * Raises the level of a position, either with material picked by hand or with stones worked out by
 * the fast buttons. Picked material sits in the shared player data; the page adds its worth to the
 * present experience to preview the level it leads to. The fast buttons ignore that choice and
 * compute the stones from what the bag holds. Every request goes through one wrapper, and each
 * reply is stored before its result is shown. The level before has to be read ahead of storing, as
 * the message compares the two.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { ScrollView } from '#engine/ui/scroll-view';
import type { AttrPair } from '#features/equipment/rows';
import { showGains } from '#features/equipment/stats/attr-items';
import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { AttrNames } from '#state/public-def/attributes';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { CommonListView } from '#ui/common/controls/common-list-view';
import { RowList } from '#ui/kit/row-list';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { Choice, HolyEquipItem, kindRecord, MOST_MATERIALS } from '../cells/holy-equip-item';
import { qualityText } from '../filters';
import type { SortEntry } from '../holy-equip-data';
import { Success } from '../masters/holy-upgrade-success-view';
import { Master, POSITIONS, TOP_QUALITY } from '../sys-holy-equip';
import { listAt } from '../values';
import { HolyPage } from './holy-page';
import { planForAll, type Stones, stonesBeyond, stonesFor } from './stone-plans';

/**
 * Replies to the fast buttons' request are handled as this type too.
 */
type Strengthened = ReplyOf<'connector.holyEquipHandler.onHolyEquipUpgrade'>;

/** Material below one of these qualities; the best pieces are for refining. */
const qualities = [5, 6, 7, 8, TOP_QUALITY];

/** How far the fast buttons go. */
export const Reach = { next: 1, cap: 2 } as const;

/** The weakest first. */
const byUse = ({ sort: a }: SortEntry, { sort: b }: SortEntry) =>
  a.rarity - b.rarity || a.quality - b.quality || a.refineLv - b.refineLv || a.fight - b.fight;

/**
 * Weak first, strong second, the same order as in `Stones`; amounts, worths and costs all rely on
 * matching indexes.
 */
const stoneIds = () => {
  const { holyEquipStrPop1, holyEquipStrPop2 } = sysData.sysHolyEquip.holyParameter;
  return [holyEquipStrPop1, holyEquipStrPop2] as const;
};

function heldStones(): Stones {
  const [weak, strong] = stoneIds();
  return [playerData.bag.getAmount(weak), playerData.bag.getAmount(strong)];
}

function stoneWorth(): Stones {
  const { holyEquipStrPopEXP1, holyEquipStrPopEXP2 } = sysData.sysHolyEquip.holyParameter;
  return [holyEquipStrPopEXP1, holyEquipStrPopEXP2];
}

/** By their items, without what is not spent. */
const costOf = (stones: Stones): Record<number, number> =>
  Object.fromEntries(stoneIds().flatMap((id, i) => (stones[i]! > 0 ? [[id, stones[i]!]] : [])));

/** Raises the level of a position with stones and with pieces that the player can spare. */
export class HolyStrengthPage extends HolyPage {
  strength = ref(Node);
  empty = ref(Node);
  curLv = ref(Label);
  grade_next = ref(Node);
  nextLv = ref(Label);
  progress = ref(ProgressBar);
  proTxt = ref(Label);
  baseNode = ref(RowList);
  stone1 = ref(QuantityItem);
  stone2 = ref(QuantityItem);
  quality = ref(CommonListView);
  strScr = ref(ScrollView);
  holyItem = ref(Prefab);
  btnLayout = ref(Node);
  btnUpOne = ref(Node);
  btnUpAll = ref(Node);
  strengthMax = ref(Node);
  /** Pieces below it are offered as material. */
  curQuality = TOP_QUALITY;
  #list: XScrollView | null = null;
  /**
   * Takes the request as an argument, so that the manual button and both kinds of fast button
   * share one wrapper.
   */
  #send = oneAtATime((ask: () => Promise<void>) => ask());

  override onLoad(): void {
    const texts = qualities.map(quality => `${qualityText(quality)}以下`);
    // The last entry is preselected, which agrees with the initial `curQuality`; changing one
    // means changing the other.
    this.quality.setData(texts, texts.at(-1));
    this.quality.clickCallback = index => {
      // Has to be set before the refresh, which lists the pieces by it and drops chosen ones that
      // no longer qualify.
      this.curQuality = qualities[index]!;
      this.refresh();
      this.strScr.scrollToTop();
    };
    const [weak, strong] = stoneIds();
    this.stone1.init(weak, false);
    this.stone2.init(strong, false);
  }

  protected get list() {
    return this.strScr;
  }

  refresh(): void {
    const { holyEquipData } = playerData;
    const isWorn = holyEquipData.isEquiped(this.position);
    this.strength.active = isWorn;
    this.empty.active = !isWorn;
    if (!isWorn) return;
    // Comes before the levels are shown, since it can remove chosen pieces and the preview counts
    // what is left.
    this.#updateStrengthBag();
    this.#showLevels();
    const hasDot = holyEquipData.getHolyStrengthRedPoint(this.position);
    for (const button of [this.btnUpOne, this.btnUpAll]) showRedPoint(button, hasDot);
  }

  // Of the chosen position

  get #level(): number {
    return playerData.holyEquipData.getHolyStrengthLvByPos(this.position);
  }

  get #exp(): number {
    return playerData.holyEquipData.getHolyStrengthExpByPos(this.position);
  }

  get #cap(): number {
    return capAt(this.position);
  }

  /** With what has been chosen, from the beginning of the level. */
  get #expected(): number {
    // Experience of 50 in the level, two weak stones worth 100 each and a piece worth 30 give 280.
    const { strengthCost, holyEquipIds } = playerData.holyEquipData;
    const worth = stoneWorth();
    const ofStones = stoneIds().map((id, i) => (strengthCost.get(id) ?? 0) * worth[i]!);
    const ofPieces = [...holyEquipIds.keys()].map(id => strExpOf(id));
    return [...ofStones, ...ofPieces].reduce((sum, each) => sum + each, this.#exp);
  }

  /** The level that the experience leads to. */
  #reached(exp: number): number {
    // If the lookup finds no level, the present one stands.
    return sysData.sysHolyEquip.getUpLvByExp(this.#level, exp, this.#cap)?.level ?? this.#level;
  }

  #updateStrengthBag(): void {
    // Stones that the player does not have get no cell; the others stand before the pieces.
    const stones = stoneIds().filter(id => playerData.bag.getAmount(id) > 0);
    const { holyEquipData } = playerData;
    const pieces = holyEquipData.getStrengthBagsByQuality(this.curQuality).sort(byUse);
    // Nobody shall spend a precious piece that he has just taken off the list.
    const listed = new Set(pieces.map(({ info }) => info.id));
    // A Map allows the current key to be deleted while its keys are walked, so no copy is needed.
    for (const id of holyEquipData.holyEquipIds.keys())
      if (!listed.has(id)) holyEquipData.holyEquipIds.delete(id);
    this.#list ??= new XScrollView(this.strScr);
    this.#list.showRows(
      [...stones.map(kindRecord), ...pieces.map(({ info }) => info)],
      this.holyItem,
      HolyEquipItem,
      (cell, record) => {
        cell.setData2(record, this.strScr);
        cell.selectCallBack = choice => this.#choose(choice, cell);
      },
    );
  }

  #showLevels(): void {
    const { sysHolyEquip } = sysData;
    const [level, cap, exp] = [this.#level, this.#cap, this.#expected];
    // The level can also lie above the cap, as the cap depends on the piece that is worn.
    const isFull = level >= cap;
    for (const node of [this.btnLayout, this.grade_next]) node.active = !isFull;
    this.strengthMax.active = isFull;
    const reached = this.#reached(exp);
    const isChosen = !isFull && exp > this.#exp;
    // With material chosen this is the level it leads to, which may still be the present one.
    // Otherwise it is simply the next, held at the cap.
    const shown = isChosen ? reached : Math.min(cap, level + 1);
    // What remains after paying for the levels passed. At level 3 with 450 experience and levels
    // costing 200 each, level 5 is reached and the bar shows 50/200.
    const left = exp - sysHolyEquip.getPassLvExp(level, reached);
    // Once the cap is reached there is no next level to measure against, so the row of the cap
    // itself is used. A cap of 0 falls back to row 1, and a missing row to 100, which also keeps
    // the division below from hitting zero.
    const need = sysHolyEquip.getHolyEquipStrengthenCfg(Math.min(reached + 1, Math.max(cap, 1)))?.exp ?? 100;
    this.curLv.text = `${level}/${cap}`;
    this.nextLv.text = `${shown}/${cap}`;
    this.proTxt.text = `${left}/${need}`;
    this.progress.progress = left / need;
    // If the choice gains at least one level, health, attack and defence are compared over all
    // those levels. Otherwise the position's own attributes are shown for a single level.
    if (isChosen && reached > level) {
      showGains(this.baseNode, totalsAt(level), totalsAt(reached));
      return;
    }
    // Levels beyond the cap count again with a better piece.
    const now = attributesAt(Math.min(level, cap), this.position);
    // An empty second list at the cap, as there is no next level to compare with.
    showGains(this.baseNode, now, isFull ? [] : attributesAt(level + 1, this.position));
  }

  // Choosing material

  #choose(choice: Choice, cell: HolyEquipItem): void {
    if (choice === Choice.remove) cell.onStrengthReduceTouch();
    else if (this.#reached(this.#expected) >= this.#cap) viewManage.showTips('强化等级已达上限');
    else if (cell.isLimitAdd()) viewManage.showTips(`强化道具数量超过${MOST_MATERIALS}个`);
    else cell.onStrengthTouch();
    this.#showLevels();
  }

  /** Chooses what lifts the position to its cap: stones first, then pieces. */
  autoAddAll(): void {
    const { holyEquipData } = playerData;
    // Starts afresh, so that a repeated tap does not pile up on an earlier choice.
    holyEquipData.clearChoice();
    // From level 3 to a cap of 5 at 200 each, with 50 already there, 350 are needed. Weak stones
    // worth 100 then make four.
    const need = sysData.sysHolyEquip.getPassLvExp(this.#level, this.#cap) - this.#exp;
    if (this.#level >= this.#cap) {
      viewManage.showTips('强化等级已达上限');
      return;
    }
    const stones = Object.entries(costOf(stonesBeyond(need, heldStones(), stoneWorth())));
    for (const [id, count] of stones) holyEquipData.strengthCost.set(Number(id), count);
    // Locked pieces are never picked automatically. Each kind of stone takes one of the places,
    // whatever its count, so with one kind chosen there is room for `MOST_MATERIALS - 1` pieces.
    const pieces = holyEquipData
      .getStrengthBagsByQuality(this.curQuality)
      .filter(({ info }) => info.lock_status === 0)
      .sort(byUse)
      .slice(0, MOST_MATERIALS - stones.length);
    for (const { info } of pieces) {
      // Compares only what the choice adds. It is checked before each piece, so none is taken if
      // the stones already surpass the need, and at most the last one goes beyond it.
      if (this.#expected - this.#exp > need) break;
      holyEquipData.holyEquipIds.set(info.id, 1);
    }
    this.#updateStrengthBag();
    this.#showLevels();
  }

  // Asking the server

  onClickStrength(): Promise<void> {
    const { strengthCost, holyEquipIds } = playerData.holyEquipData;
    if (strengthCost.size + holyEquipIds.size === 0) {
      viewManage.showTips('请选择强化道具');
      return Promise.resolve();
    }
    // Copies the choice at the moment of the tap; `store` later clears the maps it is read from.
    const body = {
      pos: this.position,
      costList: Object.fromEntries(strengthCost),
      holyEquip: [...holyEquipIds.keys()],
    };
    return this.#send(async () =>
      finish(await gameApi.askOnce(GameRoute.connector_holyEquipHandler_onHolyEquipUpgrade, body)),
    );
  }

  /** `reach` is one of `Reach`. */
  onRequestStrength(_event: unknown, reach: string): Promise<void> {
    // Uses stones only, never pieces, and leaves the manual choice out of account. Each failed
    // check shows its message and returns without a request; a missing row for the next level ends
    // it silently.
    const { sysHolyEquip } = sysData;
    const held = heldStones();
    const level = this.#level;
    // The button passes its reach as text; anything but `Reach.next` goes for the cap.
    const goal = Number(reach) === Reach.next ? level + 1 : this.#cap;
    if (held[0] + held[1] <= 0) viewManage.showTips('材料不足，无法强化');
    else if (level >= this.#cap) viewManage.showTips('已达到最大限制等级，无法强化');
    else if (sysHolyEquip.getHolyEquipStrengthenCfg(level + 1)) {
      const need = sysHolyEquip.getPassLvExp(level, goal) - this.#exp;
      const [weakId, strongId] = stoneIds();
      const worth = stoneWorth();
      const [weak, strong] = stonesFor(need, held, worth);
      // The server expects the weak stones even if there are none, and the strong ones only if the weak don't suffice.
      const isEnough = weak > 0 && weak * worth[0] >= need;
      // For a need of 250 with weak stones worth 100, five held give three weak and no strong
      // entry. With only two held, the strong entry is added, even if its count is 0.
      const costList = { [weakId]: weak, ...(!isEnough && { [strongId]: strong }) };
      const body = { pos: this.position, costList };
      return this.#send(async () =>
        finish(await gameApi.askOnce(GameRoute.connector_holyEquipHandler_onNewHolyEquipUpgrade, body)),
      );
    }
    return Promise.resolve();
  }

  /** Raises all positions, the lowest ones first. */
  onClickOneKeyStrength(): Promise<void> {
    const { holyEquipData } = playerData;
    const held = heldStones();
    // Positions at or above their cap drop out here, because the planner knows only the level
    // table and not the caps.
    const candidates = POSITIONS.map(pos => ({
      pos,
      level: holyEquipData.getHolyStrengthLvByPos(pos),
      exp: holyEquipData.getHolyStrengthExpByPos(pos),
    })).filter(({ pos, level }) => level < capAt(pos));
    if (held[0] + held[1] <= 0) viewManage.showTips('材料不足，无法强化');
    else if (candidates.length === 0) viewManage.showTips('没有可升级的装备');
    else {
      const rowOf = (level: number) => sysData.sysHolyEquip.getHolyEquipStrengthenCfg(level);
      // The plan never spends more than is held, as the planner subtracts each position's share
      // before it turns to the next.
      const plan = planForAll(candidates, held, stoneWorth(), rowOf);
      return this.#send(() => strengthenAll(plan));
    }
    return Promise.resolve();
  }
}

function capAt(position: number): number {
  // The cap belongs to the piece together with its position, so it has to be asked anew after
  // another piece is put on.
  const { holyEquipData } = playerData;
  return holyEquipData.getHolyStrengthLimit(holyEquipData.getHolyEquipByPos(position), position);
}

function strExpOf(id: number): number {
  // A piece or item that is not found is worth 0 and so does not disturb the sum.
  const piece = playerData.holyEquipData.getHolyEquipByUniqueId(id);
  return sysData.sysHolyEquip.getHolyEquipCfg(piece?.equip_id ?? 0)?.strExp ?? 0;
}

/** What the level gives the position; zeros before the first one. */
function attributesAt(level: number, position: number): AttrPair[] {
  const { sysHolyEquip } = sysData;
  const row = sysHolyEquip.getHolyEquipStrengthenCfg(level);
  if (row) return listAt(row, position);
  // Level 0 has no row of its own; the first row lends its attribute ids so that the lists before
  // and after still line up.
  return listAt(sysHolyEquip.getHolyEquipStrengthenCfg(1)!, position).map(([id]) => [id, 0]);
}

/** Health, attack and defence at the level. */
function totalsAt(level: number): AttrPair[] {
  const { hp = 0, atk = 0, def = 0 } = sysData.sysHolyEquip.getHolyEquipStrengthenCfg(level) ?? {};
  return [
    [AttrNames.hp, hp],
    [AttrNames.atk, atk],
    [AttrNames.def, def],
  ];
}

/** The levels of a position, before and after. */
interface Rise {
  pos: number;
  from: number;
  to: number;
}

function store({ pos = 0, lv = 0, exp = 0, costList }: Strengthened, showMaster: boolean): Rise {
  const { bag, holyEquipData } = playerData;
  // Must be read before the update below overwrites the stored level; afterwards `from` and `to`
  // would be equal.
  const from = holyEquipData.getHolyStrengthLvByPos(pos);
  holyEquipData.clearChoice();
  void bag.resultData(costList);
  // `showMaster` is false when many positions rise at once, because `strengthenAll` then reports
  // the master itself.
  holyEquipData.updateHolyStrengthData(pos, lv, exp, showMaster);
  return { pos, from, to: lv };
}

function finish(reply: Strengthened | undefined): void {
  // Without a reply nothing is stored or shown, and the chosen material stays.
  if (reply) celebrate(store(reply, true));
}

function celebrate({ pos, from, to }: Rise): void {
  void audioManage.playOneShot('sound/sound_2');
  // Experience that does not fill a level gets just a short message, as there are no gains to
  // list.
  if (to > from) onShowStrengthSuccess(from, to, pos);
  else viewManage.showTips('强化成功');
}

/** One request for each position. Only what has come of the last one is shown. */
async function strengthenAll(plan: ReturnType<typeof planForAll>): Promise<void> {
  // Read before the first request, since each stored reply can raise the master.
  const master = playerData.holyEquipData.getCurStrMasterLv();
  // The requests start together and their replies may arrive in any order, but `Promise.all` keeps
  // the order of the plan. The last entry is thus the one the planner placed last, which it
  // prefers to be a position that gains a level.
  const rises = await Promise.all(
    plan.map(async ({ pos, stones }) => {
      const body = { pos, costList: costOf(stones) };
      const reply = await gameApi.askOnce(GameRoute.connector_holyEquipHandler_onNewHolyEquipUpgrade, body);
      return reply && store(reply, false);
    }),
  );
  const { holyEquipData } = playerData;
  const reached = holyEquipData.getCurStrMasterLv();
  // One message covers the whole run: a master going from 2 to 4 is announced once, not for each
  // position.
  if (reached > master) holyEquipData.showUpgradeStrengthMaster(master, reached, Master.strength);
  const last = rises.at(-1);
  if (!last) return;
  celebrate(last);
  // The main screen listens for this and redraws its totals, its dots and the page in front.
  overallEventTarget.emit('HolyEquipOneKeyStrength');
}

function onShowStrengthSuccess(from: number, to: number, position: number): void {
  viewManage.shortLoad(DRD.viewObject.holyUpgradeSuccess, view => {
    view.show();
    // Reads both levels from the table for this position, so it does not matter that the new level
    // is already stored.
    view.initView(Success.strength, attributesAt(from, position), attributesAt(to, position));
  });
}
