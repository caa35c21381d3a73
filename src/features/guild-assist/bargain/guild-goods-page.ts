/*
 * Lets the player pick goods for the next pack and sends the choice when he confirms it. Enabling
 * the page copies the saved list todaySeclectList into the draft tempTodaySecList; taps on the
 * goods change the draft alone, and onClickSure turns it into the saved list once the server has
 * replied. The slots at the top are drawn on enabling and after confirming, while a tap changes
 * just the mark on the tapped item. Page and items share the draft through playerData.guildAssist.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { GuildAssistState } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';
import { checkTask } from '#state/tables/task-conditions';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { WISHES } from '../guild-assist-data';
import type { BargainGoodsRow } from '../rows';

/** Where members say what they want in tomorrow's pack. */
export class GuildGoodsPage extends Component {
  list_item = refs(PropItem);
  /** In place of what is yet to be chosen. */
  list_add = refs(Node);
  node_content = ref(RowList);

  override onEnable(): void {
    // A copy, so that taps which are never confirmed don't touch the saved choice.
    playerData.guildAssist.tempTodaySecList = [...playerData.guildAssist.todaySeclectList];
    this.#showSlots();
    // Rows with a baseReward of 1 are not offered for choice.
    const goods = sysData.sysGuild.guildAssistGoodsList.filter(({ baseReward }) => baseReward !== 1);
    this.node_content.showRows(goods, GuildAssistGoodItem, (cell, row) => cell.setData(row));
  }

  #showSlots(): void {
    const chosen = playerData.guildAssist.tempTodaySecList ?? [];
    // Slots follow the order of the draft. With two goods chosen, the third slot looks up id 0,
    // and where no row is found list_add shows instead. Both lists are read by the same index, so
    // list_add needs as many nodes as list_item.
    for (const [i, cell] of this.list_item.entries()) {
      const row = sysData.sysGuild.findGuildAssistGood(chosen[i] ?? 0);
      cell.node.active = !!row;
      this.list_add[i]!.active = !row;
      if (row) cell.setData(row.reward);
    }
  }

  async onClickSure(): Promise<void> {
    const { guildAssist } = playerData;
    // Copied before the request: taps made while it runs change the draft, but not what is sent
    // and then saved.
    const list = [...(guildAssist.tempTodaySecList ?? [])];
    if (list.length < WISHES) {
      viewManage.showTips(`需要选择${WISHES}个心仪物品`);
      return;
    }
    const reply = await gameApi.ask(GameRoute.connector_guildPlayerHandler_onSelectItem, { list });
    if (!reply) return;
    guildAssist.todaySeclectList = list;
    if (this.valid) this.#showSlots();
    // GuildAssistView answers this by redrawing its dots, and the one for goods goes out now that
    // the list is full.
    overallEventTarget.emit('GuildAssistStateChange', { state: GuildAssistState.chosen });
    viewManage.showTips('选择完成，可随时更改!');
  }

  onClickYesterdaySelect(): void {
    viewManage.open(DRD.viewObject.guildYesterdayView);
  }
}

/**
 * A row without conditions is open to everybody. The view of yesterday's wishes filters by the
 * same rule.
 */
export const isUnlocked = ({ condition = [] }: BargainGoodsRow): boolean =>
  condition.length === 0 || checkTask(condition).finish;

/** Something that members can want. */
export class GuildAssistGoodItem extends Component {
  item = ref(PropItem);
  icon = ref(Node);
  label_tips = ref(Label);
  _vo!: BargainGoodsRow;
  _lock = false;

  setData(row: BargainGoodsRow): void {
    this._vo = row;
    this._lock = !isUnlocked(row);
    this.label_tips.text = this._lock ? (row.conditionDesc ?? '') : '';
    this.item.setData(row.reward);
    this.item.clickHandler = () => this.clickItemFunc();
    this.item.setGrayIcon(this._lock);
    this.#mark(playerData.guildAssist.todaySeclectList.includes(row.id));
  }

  #mark(isChosen: boolean): void {
    this.icon.active = isChosen;
  }

  /** Who can't have it learns why, and what it is. */
  clickItemFunc(): void {
    const { id, conditionDesc = '' } = this._vo;
    // This is the draft itself, so push and splice change what onClickSure will send. With four
    // goods [7, 2, 9, 4] a tap on 5 is refused, while a tap on 2 takes it out and leaves [7, 9,
    // 4].
    const chosen = playerData.guildAssist.tempTodaySecList ?? [];
    const place = chosen.indexOf(id);
    if (this._lock) this.#refuse(conditionDesc);
    else if (place < 0 && chosen.length >= WISHES) this.#refuse('已达到选择上限');
    else {
      if (place < 0) chosen.push(id);
      else chosen.splice(place, 1);
      // place is from before the change: below 0 means that the item has just been added.
      this.#mark(place < 0);
    }
  }

  #refuse(reason: string): void {
    viewManage.showTips(reason);
    // The tip comes first and the item's details follow a moment later.
    this.scheduleOnce(this.#explain, 0.1);
  }

  #explain = (): void => {
    const [itemId, amount] = this._vo.reward;
    viewManage.open(DRD.viewObject.commonPropInfoView, view => view.init({ itemId, amount }));
  };
}
