import { Component } from '#engine/component';
import type { EventPayloads } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

/** What a player has used up in some window may have earned him a reward. */
export class SprintDots extends Component {
  /** Groups whose item has changed since a window closed. */
  readonly #changed = new Set<number>();

  override onLoad(): void {
    overallEventTarget.on('BagItemChange', this.#itemChanged, this);
    overallEventTarget.on('ViewObjectClose', this.#check, this);
  }

  #itemChanged = ({ id }: EventPayloads['BagItemChange'][0]): void => {
    for (const group of sysData.sysActRankPromote.groupRef)
      if (group.iterm1 === id) this.#changed.add(group.id);
  };

  #check = (): void => {
    for (const groupId of this.#changed) playerData.actRankPromote.checkRankPromoteOpenAndRedUp(groupId);
    this.#changed.clear();
  };
}
