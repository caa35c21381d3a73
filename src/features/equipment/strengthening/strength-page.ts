/*
 * Shows the current and next level of a part with the chance and the costs, and runs the attempt
 * to raise it. updateStrength redraws everything for `equip`; the ticks for luck and protection
 * are remembered in local storage and read back there. An attempt checks the level and items, asks
 * before a possible loss, plays the effect and only then sends the request. The reply updates bag,
 * upgrade data and fight value before a success or failure view opens. Protections can also be
 * composed here from the tier below.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Toggle } from '#engine/ui/toggle';
import { GameRoute } from '#messages/game-route';
import type { EquipRecord } from '#messages/records/equipment';
import { gameApi } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getLocalStorage, setLocalStorage, showPropSourceView, showRedPoint, WHOLE } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { isConfirmed } from '#ui/widgets/confirm';
import { partOf } from '../equip-data';
import { BaseAttrItem } from '../stats/attr-items';
import type { Attempt } from './attempt';
import { strengtheningBonus } from './bonus-activity';
import { CostItem } from './cost-item';
import { PROTECTIONS_FOR_ONE, protectionAt, protectionBelow } from './protections';
import { showStrengthRows, strengthRows } from './strength-rows';

/**
 * The charm is the same item at each level, unlike the protection, which is looked up by level.
 */
const { ItemIdEquipLuck } = ItemIdStatic;

/**
 * The toggles pass these numbers as text to onClickCheck.
 */
const Tick = { luck: 1, protection: 2 } as const;

/** "1" while the aid is used. */
const LUCK_KEY = '_temp_lucky_check';
const PROTECTION_KEY = '_temp_protect_check';

/** Seconds after which the attempt no longer waits for its effect. */
const PATIENCE = 5;

/** What asks before a level can be lost, and under which id the player's answer is kept for a part. */
function warningAt(level: number, part: number): { tipsId: number; reminder: number } {
  if (level >= 11) return { tipsId: 30_012, reminder: 330_013 + part };
  if (level >= 8) return { tipsId: 30_012, reminder: 230_012 + part };
  if (level >= 6) return { tipsId: 30_011, reminder: 130_011 + part };
  return { tipsId: 30_011, reminder: 30_011 };
}

/**
 * WHOLE stands for certainty, so a chance of half of it becomes "50.00".
 */
const percent = (chance: number) => (chance / (WHOLE / 100)).toFixed(2);

/** Raises the level of a part, with some luck. */
export class StrengthPage extends Component {
  levelNow = ref(Label);
  levelNext = ref(Label);
  /** Between the two levels. */
  levelArrow = ref(Node);
  rows = refs(BaseAttrItem);
  chance = ref(RichText);
  costArea = ref(Node);
  cost = ref(CostItem);
  luck = ref(CostItem);
  luckTick = ref(Toggle);
  protectArea = ref(Node);
  protection = ref(CostItem);
  protectTick = ref(Toggle);
  composeButton = ref(Node);
  lossNote = ref(Node);
  strengthButton = ref(Node);
  fullNote = ref(Node);
  equip: EquipRecord | null = null;
  attempt!: Attempt;
  /** The protection item in force, 0 for none. */
  protect_id = 0;
  /** Chances in percent, without and by the charm. */
  rate1 = '';
  rate2 = '';

  /**
   * 0 while no piece is set.
   */
  get #part(): number {
    return this.equip ? partOf(this.equip) : 0;
  }

  /**
   * Read from the player data each time, so it follows the last reply without being kept here.
   */
  get #level(): number {
    return playerData.equipUpgrades.getUpgradeLvByType(this.#part) ?? 0;
  }

  /**
   * A tick alone isn't enough; the level must also have a protection.
   */
  get #usesProtection(): boolean {
    return this.protect_id > 0 && this.protectTick.checked;
  }

  updateStrength(): void {
    if (!this.equip) return;
    const { sysEquip } = sysData;
    const level = this.#level;
    const row = sysEquip.getStrengthRefByLv(level);
    // Counts as full from the last level of the table on, where there is no next level to show or
    // pay for.
    const isFull = level >= sysEquip.getStrengthMaxLv();
    this.levelNow.text = `+${level}`;
    this.levelNext.text = `+${level + 1}`;
    for (const node of [
      this.levelNext.node,
      this.levelArrow,
      this.chance.node,
      this.costArea,
      this.strengthButton,
    ])
      node.active = !isFull;
    this.fullNote.active = isFull;
    // The note appears at levels whose row lists something in loseLv.
    this.lossNote.active = !isFull && (row?.loseLv.length ?? 0) > 0;
    showStrengthRows(this.rows, strengthRows(level));
    // At the top level the costs, chances and protection aren't refreshed, since their areas are
    // hidden or have nothing to show.
    if (isFull || !row) return;
    this.cost.show(...row.consume);
    this.luck.show(ItemIdEquipLuck);
    // The tick and both rates must be set before updateSuccessRate, which builds its text from
    // them.
    this.luckTick.checked = getLocalStorage(LUCK_KEY) === '1';
    this.rate1 = percent(row.numWeight);
    this.rate2 = percent(row.numlucky);
    this.updateSuccessRate();
    this.updateProtectItem();
  }

  /**
   * The charm's share and the bonus are shown as separate additions and not summed. A base of
   * 40.00 with a charm of 10.00 reads 40.00%+10.00%, and parts that don't apply are left out.
   */
  updateSuccessRate(): void {
    const luck = this.luckTick.checked ? `<color=#669837>+${this.rate2}%</color>` : '';
    const bonus = strengtheningBonus(this.#level);
    const more = bonus > 0 ? `<color=#d83433>+${percent(bonus)}%</color>` : '';
    this.chance.text = `<b>强化成功率 ${this.rate1}%${luck}${more}</b>`;
  }

  updateProtectItem(): void {
    // The first effect value of a protection item is handed to protectionAt; items without one
    // count as 0.
    const leastOf = (itemId: number) => sysData.sysItem.getItemCfg(itemId)?.effect?.[0] ?? 0;
    this.protect_id = protectionAt(this.#level, leastOf);
    this.protectArea.active = this.protect_id > 0;
    // Where the level has no protection the tick is cleared on screen only. The stored choice
    // stays and returns at a level that has one.
    this.protectTick.checked = this.protect_id > 0 && getLocalStorage(PROTECTION_KEY) === '1';
    if (this.protect_id === 0) return;
    this.protection.show(this.protect_id);
    // A protection with no tier below it can't be composed, so its button is hidden.
    this.composeButton.active = protectionBelow(this.protect_id) !== undefined;
    // The red point shows only if the player lacks the protection and has enough material to make
    // one.
    showRedPoint(this.composeButton, !this.protection.isCovered && this.#canCompose);
  }

  onClickCheck(_event: unknown, which: string): void {
    const isLuck = Number(which) === Tick.luck;
    const { checked } = isLuck ? this.luckTick : this.protectTick;
    // The choice is stored at once, so the next updateStrength brings back the same tick.
    setLocalStorage(isLuck ? LUCK_KEY : PROTECTION_KEY, checked ? '1' : '0');
    // Protection has no part in the chance text, so only the charm needs a redraw.
    if (isLuck) this.updateSuccessRate();
  }

  // The attempt

  onStrength(): Promise<void> {
    // The piece is held from the start, so the effect and the request concern the same one even if
    // `equip` changes meanwhile.
    return this.attempt(async () => {
      const { equip } = this;
      if (!equip || !this.#canTry()) return;
      // Declining the question ends the attempt before the effect is played or anything is sent.
      if (!(await this.#confirmLoss())) return;
      await this.playeEffect(equip);
      await this.onRequestStrength(equip);
    });
  }

  /** Leads to what is missing. */
  #canTry(): boolean {
    if (this.#level >= sysData.sysEquip.getStrengthMaxLv()) {
      viewManage.showTips('已达到最大等级');
      return false;
    }
    // The order decides which shortage is shown first: the basic cost, then the charm, then the
    // protection. Aids that aren't used aren't required.
    const needed = [
      this.cost,
      ...(this.luckTick.checked ? [this.luck] : []),
      ...(this.#usesProtection ? [this.protection] : []),
    ];
    const missing = needed.find(({ isCovered }) => !isCovered);
    if (missing) showPropSourceView(missing.itemId);
    return !missing;
  }

  #confirmLoss(): Promise<boolean> {
    const level = this.#level;
    // Levels that can't be lost are tried without a question, as is a level without a row.
    if (!sysData.sysEquip.getStrengthRefByLv(level)?.loseLv.length) return Promise.resolve(true);
    const { tipsId, reminder } = warningAt(level, this.#part);
    return isConfirmed(tipsId, { reminder });
  }

  playeEffect(equip: EquipRecord): Promise<void> {
    return new Promise(done => {
      // Whichever comes first ends the wait, the finished effect or the timer. The later call does
      // nothing, as a promise settles once; without the timer an effect that never loads would
      // hold up the attempt for good.
      this.scheduleOnce(done, PATIENCE);
      viewManage.shortLoad('view/equip/strengthening/upgrade_effect', view => {
        view.onFinishEffect = done;
        view.show();
        view.init(equip);
      });
    });
  }

  async onRequestStrength(equip: EquipRecord): Promise<void> {
    const part = partOf(equip);
    const { attr, bag, equipUpgrades } = playerData;
    // Level and fight value have to be taken before the reply is stored, since both are compared
    // with the new ones below.
    const level = equipUpgrades.getUpgradeLvByType(part) ?? 0;
    const before = equipUpgrades.getEquipUpgradeFight(part);
    const reply = await gameApi.askOnce(GameRoute.connector_equipHandler_equipUpgrade, {
      equipType: part,
      useLuck: Number(this.luckTick.checked),
      useProtect: this.#usesProtection ? this.protect_id : 0,
    });
    // Without a usable reply nothing is changed and no result view opens.
    if (!reply?.info) return;
    const { info, consumeItems } = reply;
    void bag.resultData(consumeItems);
    equipUpgrades.updateEquipUpgradeInfo(part, info);
    // Adds only the change, which is negative when a level was lost.
    attr.addOrreduce(equipUpgrades.getEquipUpgradeFight(part) - before);
    overallEventTarget.emit('AttrChange');
    tellRed(RedPointType.equip);
    const { lv = 0 } = info;
    // The outcome is read from the level alone. From 7, a reply of 8 opens the success view, while
    // 7 or 6 opens the failure view. The empty list makes the success view take the old attributes
    // from the table.
    if (lv > level)
      viewManage.open('view/equip/strengthening/success', view => view.initView(equip, level, [], info));
    else viewManage.open('view/equip/strengthening/fail', view => view.initView(equip, level, lv));
  }

  // Protections of a higher tier are made of lower ones

  /** One more of the protection in force. */
  get #canCompose(): boolean {
    const material = protectionBelow(this.protect_id);
    return !!material && playerData.bag.getAmount(material) >= PROTECTIONS_FOR_ONE;
  }

  async onClickCompose(): Promise<void> {
    const material = protectionBelow(this.protect_id);
    if (!material) return;
    // Too little material leads to where it can be had, and nothing is sent.
    if (!this.#canCompose) {
      showPropSourceView(material);
      return;
    }
    // The lower ones can't be had back, and lower levels need them.
    const body = { count: 1, composeId: this.protect_id };
    const reply = await gameApi.askOnce(GameRoute.connector_equipHandler_protectItemCompose, body);
    if (!reply) return;
    void playerData.bag.resultData(reply.consumeItems);
    playerData.bag.showCommonReward(reply.rewards);
    // Sent after the bag has been given the reply, so that listeners which redraw can count the
    // new items.
    overallEventTarget.emit('ProtectItemCompound');
  }
}
