/*
 * Shows a mine with a fixed number of places and who digs in them. Each refresh asks the server,
 * turns its list of miners into one slot for each place, and hands the slots to the row items.
 * These reach back to this view for the list and for the main view, so both are set before any row
 * is drawn.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { MineSlot } from '#messages/records/guild-map';
import { gameApi } from '#startup/game-api';
import { showRows } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import type { MapPlaceRow } from '../rows';
import type { GvgMainView } from '../screen/gvg-main-view';
import { GvgMineItem } from './gvg-mine-item';

/** Places of a mine. */
const SLOTS = 6;

/** A mine: who digs there, and the places that are free. */
export class GvgMineView extends FullScreenView {
  mineName = ref(Label);
  des = ref(Label);
  gain = ref(Label);
  slots = ref(Node);
  slot = ref(Prefab);
  mineList: readonly MineSlot[] = [];
  gvgMainView!: GvgMainView;
  #row!: MapPlaceRow;

  async init(row: MapPlaceRow, view: GvgMainView): Promise<void> {
    this.#row = row;
    this.gvgMainView = view;
    this.mineName.text = `${row.name}(${row.level}级)`;
    this.des.text = row.des;
    this.gain.text = `每5分钟获得个人物资+${row.personalSupplies}`;
    await this.refresh();
  }

  override async refresh(): Promise<void> {
    // Needs the row, so init sets it before the first call.
    const reply = await gameApi.gvgApi.getMineInfo(this.#row.id);
    if (!reply || !this.valid) return;
    this.mineList = reply.list ?? [];
    const slots = Array.from({ length: SLOTS }, (_, i) => {
      // The server tells only the taken places, by a number from 1: miners with pos 2 and 5 fill
      // the slots at index 1 and 4, and the other four are free.
      const miner = this.mineList.find(({ pos }) => pos === i + 1);
      const { id, name, guildName, role_type, skins } = miner?.showInfo ?? {};
      return {
        settledIn: !!miner,
        currEff: miner?.currEff ?? 0,
        mineId: this.#row.id,
        pos: i + 1,
        player: miner && { id, name, guildName, guildId: miner.guildId, role_type, skins },
      };
    });
    showRows(this.slots, this.slot, slots, GvgMineItem, (item, slot) => item.init(slot, this));
  }
}
