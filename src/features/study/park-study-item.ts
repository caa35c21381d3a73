/*
 * Draws one talent of the tree: picture and plate by its state, its level or a note that it is
 * being studied, and a red point if it can be begun. `showTalent` is shared with the main view, so
 * both show a state alike. The item keeps no state of the study itself; `init` reads it from
 * `playerData.study`, and a tap only hands the id to the callback it was given.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite, showRedPoint } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import type { TalentRow } from './rows';
import { StudyNodeState } from './study-data';

/** By the state of a talent, the plate of its seat. */
const qualities: Record<StudyNodeState, number> = {
  [StudyNodeState.lock]: 0,
  [StudyNodeState.unlock]: 1,
  [StudyNodeState.isup]: 3,
  [StudyNodeState.max]: 5,
  [StudyNodeState.study]: 4,
};

/** Its picture, on a plate by its state. */
export function showTalent(seat: Medallion, { id, icon }: TalentRow): void {
  const state = playerData.study.getItemType(id);
  // Not awaited: plate and lock are set at once, and the picture may come later.
  void setSprite(seat.icon, DRD.icon.qilingicon + icon);
  seat.quality = qualities[state];
  seat.locked = state === StudyNodeState.lock;
}

/** A talent on its tree. */
export class ParkStudyItem extends Component {
  seat = ref(Medallion);
  /**
   * Set by `init`, which must run before a tap can be answered.
   */
  data!: TalentRow;
  #choose: (id: number) => void = () => {};

  init(row: TalentRow, choose: (id: number) => void): void {
    this.data = row;
    this.#choose = choose;
    const { study } = playerData;
    const state = study.getItemType(row.id);
    showTalent(this.seat, row);
    this.seat.label.text =
      state === StudyNodeState.study
        ? '研究中'
        : `${study.getLvById(row.id)}/${sysData.sysHome.getTalenMaxLv(row.id)}`;
    // Compared at drawing time, so after another choice the items must be drawn again to move the
    // mark.
    this.seat.chosen = study.studynum === row.id;
    showRedPoint(this.node, study.canStudy(row.id));
  }

  onclickItem(): void {
    this.#choose(this.data.id);
  }
}
