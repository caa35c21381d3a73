/*
 * Spends material on attempts that can raise one of three lines, each with its own level and
 * attributes. The sum of the three levels decides the success rate and the price of the next
 * attempt. One attempt and many attempts use different requests, but both answers are turned into
 * a list of risen lines for `#take`. That method adds up the power, updates the levels and the
 * bag, and reports success or failure.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { AttrPair } from '#features/equipment/rows';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { revealNum, showPropSourceView, showRedPoint, WHOLE } from '#state/utils';
import { Price } from '#ui/kit/price';
import { viewManage } from '#ui/views/view-manage';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { LINES, type Line } from '../sys-halo';
import { lineLevel, refinedTotal } from '../values';
import { HaloPage } from './halo-page';

/** One of the three lines. */
export class RefineItem extends Component {
  txt_level = ref(Label);
  attr_name = ref(Label);
  cur_value = ref(Label);

  /**
   * Names and values are joined in the same order, one per row, so that each value stands beside
   * its name.
   */
  initView(level: number, attributes: readonly AttrPair[]): void {
    this.txt_level.text = `Lv.${level}`;
    this.attr_name.text = attributes.map(([id]) => sysData.sysEquip.attrName(id)).join('\n');
    this.cur_value.text = attributes.map(([id, value]) => `+${revealNum(id, value, true)}`).join('\n');
  }
}

/** Two decimals, or none. */
export const rateText = (rate: number): string => `${((rate / WHOLE) * 100).toFixed(2).replace('.00', '')}%`;

/** Each attempt may raise one of three lines. */
export class HaloRefineView extends HaloPage {
  item_list = refs(RefineItem);
  txt_level = ref(Label);
  txt_rate = ref(Label);
  /** The material. */
  owned = ref(QuantityItem);
  btn_node = ref(Node);
  btn_oneLev = ref(Price);
  btn_multiLev = ref(Price);
  txt_max = ref(Node);
  /** Items that one attempt needs. */
  consumeNum = 0;
  #send = oneAtATime((isAll: boolean) => (isAll ? this.#refineAll() : this.#refine()));

  override onEnable(): void {
    this.refresh();
  }

  refresh(): void {
    const { sysHalo } = sysData;
    const { haloData } = playerData;
    const { sHaloData: halo } = haloData;
    const { HaloRefining: item } = sysHalo.haloParameter;
    this.drawHalo(haloData.getCanShowHalo());
    for (const [i, row] of this.item_list.entries()) {
      const level = lineLevel(halo, LINES[i]!);
      row.initView(level, sysHalo.getRefineLevelAttr(level)?.[`attribute${LINES[i]!}`] ?? []);
    }
    const total = refinedTotal(halo);
    // Past the end of the table, both rate and price become 0.
    const { successRate = 0, consumeNum = 0 } = sysHalo.getRefineTotalLevelCfg(total) ?? {};
    // Each line ends at the same level: with a highest level of 10 the sum is at its end at 3 × 10
    // = 30.
    const isMax = total >= LINES.length * sysHalo.getRefineAttrMaxLevel();
    // Kept for `onclickUpgrade`, which compares it with the bag.
    this.consumeNum = consumeNum;
    this.txt_level.text = isMax ? 'MAX' : `Lv.${total}`;
    // A rate of half `WHOLE` reads 50%, as the two zeros are cut; an eighth keeps its decimals and
    // reads 12.50%.
    this.txt_rate.text = rateText(successRate);
    this.btn_node.active = !isMax;
    this.txt_max.active = isMax;
    this.owned.init(item, false);
    this.owned.clicked = () => this.onclickTips();
    const held = playerData.bag.getAmount(item);
    this.btn_oneLev.show(item, consumeNum, false);
    // Shows all that the player holds, but no less than one attempt takes: at a price of 3, 10
    // held show 10 and 1 held shows 3.
    this.btn_multiLev.show(item, Math.max(consumeNum, held), false);
    for (const button of [this.btn_oneLev, this.btn_multiLev])
      showRedPoint(button.node, haloData.getRefineRedPoint());
  }

  onclickTips(): void {
    showPropSourceView(sysData.sysHalo.haloParameter.HaloRefining);
  }

  async onclickUpgrade(_event: unknown, mode: string): Promise<void> {
    const { HaloRefining: item } = sysData.sysHalo.haloParameter;
    // Enough for one attempt is enough for both buttons. Mode '1' is the single attempt, any other
    // mode is the request for all.
    if (playerData.bag.getAmount(item) >= this.consumeNum) await this.#send(mode !== '1');
    else showPropSourceView(item);
  }

  async #refine(): Promise<void> {
    const reply = await gameApi.haloApi.requestRefine();
    if (!reply) return;
    const { iSuccess, iPos, iLv, costList } = reply;
    // One attempt gives a list of one step or none, so `#take` needs no case of its own for it.
    this.#take(iSuccess === 1 ? [{ iPos, iLv }] : [], costList);
  }

  async #refineAll(): Promise<void> {
    const reply = await gameApi.haloApi.requestRefineAll();
    if (reply) this.#take(reply.info ?? [], reply.costList);
  }

  /** Lines that have risen, one after the other. */
  #take(
    steps: readonly { iPos?: number | undefined; iLv?: number | undefined }[],
    costList: Parameters<typeof playerData.bag.resultData>[0],
  ): void {
    // `steps` must come in the order in which the lines rose, since each is measured from the
    // level that the one before has left.
    const { bag, haloData } = playerData;
    let power = 0;
    for (const { iPos = 1, iLv = 0 } of steps) {
      const line = iPos as Line;
      power += sysData.sysHalo.addRefineLvTotalFight(line, lineLevel(haloData.sHaloData, line), iLv);
      haloData.updateRefinedLv(line, iLv);
    }
    void bag.resultData(costList);
    // `grown` sends the dot event itself; after a failure it is not called, so the event is sent
    // below, as the spent material may change the dots.
    if (steps.length > 0) this.grown(power);
    else {
      void audioManage.playOneShot('sound/sound_9');
      overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.Halo);
    }
    // The number in the message is that of the steps in the answer, over all lines together.
    viewManage.showTips(steps.length > 0 ? `炼化成功，提升${steps.length}级` : '炼化失败');
    if (this.valid) this.refresh();
  }
}
