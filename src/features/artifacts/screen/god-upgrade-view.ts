/*
 * Draws the artifact that grows by levels, and lets the hero raise his own. The base page shows
 * one level: its form, name, quality and attributes, with those of the next level beside them if
 * asked. The hero's page reads the player's data again when it is enabled, when the bag changes
 * and after an upgrade. An upgrade writes the server's reply into that shared data first, and only
 * then redraws. The page of another player draws the level found in GodEquipData.otherGodEuipData
 * and has nothing to press.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GodAttrItem, showAttributes } from '#features/equipment/stats/god-attr-item';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton } from '#state/public-def/functions';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { showPropSourceView, showRedPoint } from '#state/utils';
import { Plaque } from '#ui/kit/plaque';
import { Price } from '#ui/kit/price';
import { swell } from '#ui/kit/swell';
import { viewManage } from '#ui/views/view-manage';
import { drawArtifact } from '../artifact-looks';
import { GodEquipData } from '../god-equip-data';
import { UpgradeKind } from '../rows';

/** The artifact that grows with the hero, at a level. */
abstract class ArtifactPage extends Component {
  model = ref(Node);
  plaque = ref(Plaque);
  level = ref(Label);
  rows = refs(GodAttrItem);
  /**
   * The refId of the form drawn last, so that a refresh within the same form doesn't draw the
   * model again.
   */
  #shown = 0;

  protected showLevel(level: number, showsNext: boolean): void {
    const { sysGodEquip } = sysData;
    const row = sysGodEquip.getNormalInfoByLv(level);
    const form = sysGodEquip.getGodEquipCfg(row?.deityEquipId ?? 0);
    // Level 0 and levels past the table have no row. The attributes are then emptied, while the
    // model, name and level text keep what they had.
    if (!row || !form) {
      showAttributes(this.rows, []);
      return;
    }
    if (this.#shown !== form.refId) void drawArtifact(this.model, form.refId);
    this.#shown = form.refId;
    this.plaque.label.text = form.name;
    this.plaque.quality = form.quality;
    this.level.text = `Lv.${level}`;
    // At the highest level there is no row for level + 1, so next is null and no second list is
    // passed.
    const next = showsNext ? sysGodEquip.getNormalInfoByLv(level + 1) : null;
    // The special attribute stays the same over some levels.
    const growing = sysGodEquip.getNextEffectLv(level) === level + 1 && next ? [next.exclusiveAttr] : [];
    showAttributes(
      this.rows,
      [...row.attr, row.exclusiveAttr],
      next ? [...next.attr, ...growing] : undefined,
    );
  }
}

/** Raises the hero's own artifact. */
export class GodUpgradeView extends ArtifactPage {
  /** In which the artifact floats. */
  stage = ref(Node);
  /** What the artifact will become, and when its special attribute grows. */
  nextForm = ref(Label);
  nextEffect = ref(Label);
  btnOne = ref(Price);
  btnMost = ref(Price);
  buttons = ref(Node);
  maxNode = ref(Node);
  /**
   * Both buttons go through this one wrapper, so the two kinds of upgrade count as the same
   * action.
   */
  #send = oneAtATime((kind: UpgradeKind) => this.#upgrade(kind));

  override onLoad(): void {
    overallEventTarget.on('BagItemChange', () => this.scheduleOnce(this.refresh), this);
  }

  override onEnable(): void {
    this.refresh();
  }

  refresh = (): void => {
    const { sysGodEquip } = sysData;
    const { godEquip } = playerData;
    const level = godEquip.getNormalLv();
    const isMax = level >= sysGodEquip.getMaxNormalLv();
    this.showLevel(level, true);
    this.#tellWhatComes(level);
    this.buttons.active = !isMax;
    this.maxNode.active = isMax;
    const row = sysGodEquip.getNormalInfoByLv(level);
    if (row) this.#showPrices(level, row.consume);
    for (const button of [this.btnOne.node, this.btnMost.node])
      showRedPoint(button, godEquip.getUpgradeRedPoint());
  };

  #showPrices(level: number, price: ItemPair | undefined): void {
    const [itemId, count] = price ?? [0, 0];
    // Adds up the prices level by level while the bag can pay. With 30 in the bag and prices of
    // 10, 12 and 15, cost is 22.
    const { cost } = sysData.sysGodEquip.reachWith(level, playerData.bag.getAmount(itemId));
    this.btnOne.showKnown(price);
    // If the bag can't pay even one level, cost is 0 and the price of a single level is shown
    // instead.
    this.btnMost.showKnown(price && [itemId, Math.max(count, cost)]);
  }

  #tellWhatComes(level: number): void {
    const { sysGodEquip } = sysData;
    // The first later row with another form, so its lv is the level at which the form changes.
    const next = sysGodEquip.godEquiplevelRef.find(
      row => row.lv > level && row.deityEquipId !== sysGodEquip.getNormalIdByLv(level),
    );
    const form = sysGodEquip.getGodEquipCfg(next?.deityEquipId ?? 0);
    this.nextForm.text = next && form ? `升至 Lv.${next.lv} 化形为${form.name}` : '已是最终形态';
    const effect = sysGodEquip.getNextEffectLv(level);
    // If no later level changes the special attribute, effect is 0. Level 0 has no row, so id is
    // undefined and the label is hidden.
    const id = sysGodEquip.getNormalInfoByLv(effect)?.exclusiveAttr[0];
    this.nextEffect.text = id ? `升至 Lv.${effect} 提升${sysData.sysEquip.attrName(id)}` : '';
    this.nextEffect.node.active = id !== undefined;
  }

  onClickOne(): Promise<void> {
    return this.#send(UpgradeKind.one);
  }

  onClickMost(): Promise<void> {
    return this.#send(UpgradeKind.most);
  }

  async #upgrade(kind: UpgradeKind): Promise<void> {
    const { sysGodEquip } = sysData;
    const { godEquip, bag, attr } = playerData;
    // Kept from before the request, to tell afterwards whether the form changed and which levels
    // add fight power.
    const before = godEquip.getNormalLv();
    const [itemId, count] = sysGodEquip.getNormalInfoByLv(before)?.consume ?? [0, 0];
    // The price of one level is the least that either kind needs, so the same check serves both.
    if (bag.getAmount(itemId) < count) {
      showPropSourceView(itemId);
      return;
    }
    const reply = await gameApi.godEquipApi.requestUpgradeLv(kind);
    if (!reply) return;
    // What the reply leaves out falls back to the present state: the same level then adds no fight
    // power, and the same id is no new look.
    const { lv = before, id = godEquip.sGodEquipData.c_id, costList } = reply;
    const isNewForm = sysGodEquip.getNormalIdByLv(before) !== sysGodEquip.getNormalIdByLv(lv);
    // Has to be compared before the updates below put the new id in place.
    const isNewLook = id !== godEquip.sGodEquipData.c_id;
    godEquip.updateNormalLv(lv);
    godEquip.updateNormalUseId(id);
    void bag.resultData(costList);
    // Counts the levels after before up to lv: from 10 to 12 it adds the ComatRef of levels 11 and
    // 12.
    attr.addOrreduce(sysGodEquip.addTotalFight(before, lv));
    void audioManage.playOneShot('sound/sound_12');
    if (isNewForm)
      viewManage.showTips(`神器化形为${sysGodEquip.getGodEquipCfg(sysGodEquip.getNormalIdByLv(lv))?.name}`);
    if (isNewLook) overallEventTarget.emit('SkinSetChange');
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.GodEquip);
    // The page may have closed during the request. The data and events above matter to other
    // screens too, so only the drawing is skipped.
    if (!this.valid) return;
    this.refresh();
    swell(this.stage);
  }
}

/** The same of another player, to be looked at only. */
export class GodUpgradeViewTips extends ArtifactPage {
  override onEnable(): void {
    // Without a record level 1 is drawn. The next level is left out, as this page is not for
    // upgrading.
    this.showLevel(GodEquipData.otherGodEuipData?.n_lv ?? 1, false);
  }
}
