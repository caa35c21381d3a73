import { Component } from '#engine/component';
import { Medallion } from '#ui/kit/medallion';
import type { ActivityTeamChallengeView } from './team-challenge-view';

/** By quality of the plate: still to be passed, and passed. */
const AHEAD = 2;
const PASSED = 5;

/** A chapter among the five of a difficulty. */
export class ActivityTCChapterItem extends Component {
  #chapter = 0;
  #view: ActivityTeamChallengeView | null = null;

  get #medallion(): Medallion {
    return this.node.getComponent(Medallion)!;
  }

  init(chapterId: number, isPassed: boolean, view: ActivityTeamChallengeView): void {
    this.#chapter = chapterId;
    this.#view = view;
    this.#medallion.quality = isPassed ? PASSED : AHEAD;
    this.#medallion.label.text = `第${chapterId}关`;
  }

  setSelect(isSelected: boolean): void {
    this.#medallion.chosen = isSelected;
  }

  onclickChapter(): void {
    if (!this.#medallion.chosen) this.#view?.flushTeamChallengeChapterInfo(this.#chapter);
  }
}
