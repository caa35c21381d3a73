/*
 * Fills the row of slots for a floor's great rewards and opens the window where they are chosen.
 * showSlots sets up each slot from the record, including what a tap on it does.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { PrizePlanet } from '#ui/activities/prize-planet';
import type { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { poolOf } from './hunt-tables';
import { canChoose, type HuntFloorRow, type HuntRecord } from './rows';

/** A great reward of a floor, or the place for one. A tap chooses as long as that is possible. */
export class GreatSlot extends PrizePlanet {
  add = ref(Node);
  got = ref(Node);
  /** Says that another one can still be chosen. */
  change = ref(Node);
  choose: (() => void) | null = null;

  override onclickPrize(): unknown {
    // Once choosing is over, a tap does what it does on any other PrizePlanet.
    return this.choose ? this.choose() : super.onclickPrize();
  }
}

export function openChoice(actId: number, floor: number): void {
  viewManage.open('view/activity/activity_searchgod/activity_search_choose_rewards', view =>
    view.init(actId, floor),
  );
}

export function showSlots(list: RowList, actId: number, record: HuntRecord, row: HuntFloorRow): void {
  const { floor, greatRewardNum } = row;
  const pool = poolOf(row);
  const chosen = record.rewardInfo[floor]?.selectRewards ?? {};
  // One entry per slot, holding a position in the pool. With three slots and just the first chosen
  // as 2, this gives [2, undefined, undefined].
  const slots = Array.from({ length: greatRewardNum }, (_, slot) => chosen[slot] ?? undefined);
  list.showRows(slots, GreatSlot, (slot, position) => {
    slot.setReward(position === undefined ? undefined : pool[position]);
    // Compared with undefined because position 0 is a valid choice.
    slot.add.active = position === undefined;
    slot.got.active = position !== undefined && !!record.getReward[floor]?.includes(position);
    slot.choose = canChoose(record, floor) ? () => openChoice(actId, floor) : null;
    slot.change.active = !!slot.choose && position !== undefined;
    slot.light.active = false;
  });
}
