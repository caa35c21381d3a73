/*
 * Takes a search through its three states: choosing pets, waiting for them, and fetching what they
 * found. `changed` draws the seats anew from `wingLevelData` and `#chosen`. It runs at the first
 * filling, after a change to a seat, and when the base class hears of news from the map. During
 * the search a tick each second updates the time and the buttons.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, timeConvert } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { PropItem } from '#ui/widgets/prop-item';
import { isFight } from '../sys-wing-level';
import { EventPetItem } from './event-pet-item';
import { EventView } from './event-view';
import { sendPets } from './send-pets';

/** The player sends pets to search at a node, and fetches what they have found. */
export class EventPetView extends EventView {
  label_name = ref(Label);
  label_des = ref(Label);
  label_time = ref(Label);
  node_reward_content = ref(Node);
  pets = ref(Node);
  slot = ref(Prefab);
  btn_send = ref(Node);
  btn_get = ref(Node);
  /**
   * Seats and selection view change this very array, so it is kept for the life of the view and
   * never replaced by another.
   */
  readonly #chosen: number[] = [];

  checkData(): void {
    const { _evo: row } = this;
    if (!row || isFight(row)) return;
    this.label_name.text = row.name;
    this.label_des.text = row.text ?? '';
    const award = sysData.sysWingLevel.getAwardConf(row.award?.[0]?.[0] ?? 0)?.award ?? [];
    PropItem.showItems(this.node_reward_content, award);
    this.changed();
  }

  get #most(): number {
    const { _evo: row } = this;
    return row && !isFight(row) ? (row.pets ?? 1) : 1;
  }

  protected override changed = (): void => {
    const { wingLevelData } = playerData;
    const [away, elsewhere] = wingLevelData.getSelectsPets(this._nodeId);
    // Zero means that nobody has been sent; the seats, the timer and the buttons all go by it.
    const end = away.length > 0 ? wingLevelData.getNodePetTime(this._nodeId) : 0;
    const shown = away.length > 0 ? away : this.#chosen;
    const count = away.length || this.#most;
    // Empty seats are filled up with 0: one pet with the id 31 chosen out of three gives [31, 0,
    // 0].
    const places = Array.from({ length: count }, (_, i) => shown[i] ?? 0);
    showRows(this.pets, this.slot, places, EventPetItem, (cell, petId) => {
      cell.changed = this.changed;
      cell.setData(
        ...([petId, shown, this._mapId, this._nodeId, this._eId, this._eind] as const),
        ...([end, this.#most, elsewhere] as const),
      );
    });
    // Taken off before it is set again, since `changed` can run many times in one search, and left
    // off when nobody is away.
    this.unschedule(this.#tick);
    if (end > 0) this.schedule(this.#tick, 1);
    this.#showTime(end);
  };

  /**
   * Kept as a field, so that `schedule` and `unschedule` are given the same function.
   */
  #tick = (): void => this.#showTime(playerData.wingLevelData.getNodePetTime(this._nodeId));

  #showTime(end: number): void {
    const { _evo: row } = this;
    const left = end - getSecond();
    // With an `end` of 0 the rest is negative as well, so without the first test a party never
    // sent would count as back. For an `end` of 1000, second 940 shows 60 left and second 1000 is
    // the return.
    const isBack = end > 0 && left <= 0;
    const duration = row && !isFight(row) ? (row.seconds ?? 0) : 0;
    this.label_time.text =
      end === 0 ? `探索需要${timeConvert(duration)}` : isBack ? '探索完成！' : `探索中 ${timeConvert(left)}`;
    // Under way, neither button shows: sending needs an `end` of 0, fetching one that has passed.
    this.btn_send.active = end === 0;
    this.btn_get.active = isBack;
  }

  async onClickSend(): Promise<void> {
    await sendPets(this.place, this.#chosen, this.#most);
  }

  async onClickGet(): Promise<void> {
    await playerData.wingLevelData.finishFind(this._mapId, this._nodeId);
  }
}
