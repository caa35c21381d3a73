import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { TaskState } from '#state/task-progress';
import type { DisplayItem } from '#state/utils';
import { RewardLeaf } from '#ui/activities/reward-leaf';

export interface SignDay {
  day: number;
  item: DisplayItem;
  isGetReward: boolean;
  /** Takes the reward, on days on which that can be done now. */
  claim: (() => unknown) | undefined;
  /** Says on other days why not. */
  hint: string;
}

/** A day of a sign-in with what it brings. */
export class ActivityMonthSignItem extends RewardLeaf {
  hint = ref(Label);
  #claim: SignDay['claim'];

  init({ day, item, isGetReward, claim, hint }: SignDay): void {
    this.#claim = claim;
    this.hint.text = hint;
    const state = isGetReward ? TaskState.claimed : claim ? TaskState.claimable : TaskState.running;
    this.draw(`${day}日`, [[item.itemId, item.amount]], state);
  }

  onclick(): unknown {
    return this.#claim?.();
  }
}
