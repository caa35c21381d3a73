/*
 * Asks the server which buffs this event offers, lists them, and settles the event with the
 * position of the chosen one. The choice is kept in `wingLevelData.selectBuffInd`, which this
 * class only resets and reads. Closing is left to the base class, once the event counts as done.
 */
import { buffText } from '#battle/ui/buff-item';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { WingLevelEeventType } from '../rows';
import { EventView } from './event-view';
import { WingCheckItem } from './wing-check-item';

/** The player chooses a buff that helps him in the fights of the chapter. */
export class EventBuffView extends EventView {
  label_name = ref(Label);
  label_des = ref(Label);
  buffs = ref(RowList);
  #items: WingCheckItem[] = [];

  async checkData(): Promise<void> {
    const { wingLevelData } = playerData;
    // Stands for no choice, as 0 is already the first buff.
    wingLevelData.selectBuffInd = -1;
    wingLevelData.selectBid = 0;
    this.label_name.text = this._evo?.name ?? '';
    this.label_des.text = this._evo?.text ?? '';
    const [id, node, idx, eId] = this.place;
    const route = GameRoute.connector_wingChapterHandler_onGetChapterBuff;
    const reply = await gameApi.ask(route, { id, node, idx, eId });
    // The view may have closed during the wait. A missing answer gives an empty list, and that
    // lets `changed` ask again.
    if (this.valid) this.showBuffs(reply?.buff ?? []);
  }

  /** The first answer may have been lost. */
  protected override changed = (): void => {
    // A list that has rows is left alone, since `checkData` would throw away the player's choice.
    if (this.#items.length === 0) void this.checkData();
  };

  showBuffs(buffIds: readonly number[]): void {
    // Starts afresh, or `#mark` would go on addressing cells of the former list.
    this.#items = [];
    this.buffs.showRows(buffIds, WingCheckItem, (cell, buffId, index) => {
      const row = sysData.sysSkill.findBuffById(buffId);
      const text = row ? `${row.name}：${buffText(row)}` : '';
      cell.setData(text, index, WingLevelEeventType.buff, buffId);
      cell.setClickHandler(() => this.#mark(index));
      this.#items.push(cell);
    });
  }

  #mark(chosen: number): void {
    for (const cell of this.#items) cell.setSelect(cell.getIndex() === chosen);
  }

  async onClickSure(): Promise<void> {
    const { wingLevelData } = playerData;
    if (wingLevelData.selectBuffInd < 0) viewManage.showTips('请选择一个增益');
    else if (wingLevelData.hasEnoughEventPoint()) await this.settle({ idx: wingLevelData.selectBuffInd });
  }
}
