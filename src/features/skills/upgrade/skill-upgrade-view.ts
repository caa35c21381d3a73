/*
 * Shows the level page and the star page of one skill and keeps the red dots on both tabs up to
 * date. The pages share an index into the list of entries: a panel reports a new index through its
 * callback, and the next page shown starts from it. initData has to run before the pages have a
 * skill to show, since it stores the list and index that the rest reads. After that, tab clicks go
 * through the same page switch, which also renews the dots.
 */
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { ref } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { guideMask, pointAt } from '../../guide/guide-mask';
import { SkillUpStarPanel } from './skill-up-star-panel';
import { SkillUpgradePanel } from './skill-upgrade-panel';

/** Level and star of skills, one page for each; both turn to the same skill. */
export class SkillUpgradeView extends FullScreenView {
  levelPanel = ref(SkillUpgradePanel);
  starPanel = ref(SkillUpStarPanel);
  levelTab = ref(Toggle);
  starTab = ref(Toggle);
  #entries: readonly (readonly number[])[] = [];
  #index = 0;

  override onLoad(): void {
    overallEventTarget.onFor(this)('UpdateSkillTabRedPoint', this.#updateDots);
    watchDots(this, this.#updateDots);
    for (const panel of [this.levelPanel, this.starPanel]) {
      // A panel that turns to another skill writes the shared index here, so a later tab click
      // hands the other panel the same skill.
      panel.callBack = index => {
        this.#index = index;
      };
    }
  }

  initData(
    _row: SkillRow,
    _ids: readonly number[],
    entries: readonly (readonly number[])[],
    index: number,
  ): void {
    this.#entries = entries;
    this.#index = index;
    this.#showPage(false);
    this.guideMask();
  }

  override refresh(): void {
    // Redraws just the page in sight; the hidden one gets its data from initView when its tab is
    // clicked.
    (this.starPanel.node.active ? this.starPanel : this.levelPanel).updateView();
    this.#updateDots();
  }

  onClickTab(_event: unknown, page: string): void {
    this.#showPage(page === 'star');
  }

  #showPage(isStar: boolean): void {
    const shown = isStar ? this.starPanel : this.levelPanel;
    (isStar ? this.starTab : this.levelTab).checked = true;
    shown.initView(this.#index, this.#entries, this);
    this.#updateDots();
  }

  /**
   * An arrow field, because it is handed over as a bare callback in onLoad and still has to find
   * this view.
   */
  #updateDots = (): void => {
    // The first number of an entry is the skill id; an empty list or an index outside it gives id
    // 0 instead of throwing.
    const [id = 0] = this.#entries[this.#index] ?? [];
    showRedPoint(this.levelTab.node, playerData.skill.getSkillUpLvRed(id));
    showRedPoint(this.starTab.node, playerData.skill.getSkillUpStarRed(id));
  };

  /** Leads from the levels to the stars. */
  guideMask(): void {
    // The bare guideMask() is the imported function, not this method. Nothing is pointed at unless
    // the stored step is 8 and no other guide is showing; the tap stores 9, so the hint does not
    // return.
    if (playerData.guideData[GuideType.Skill] !== 8 || guideMask()?.isGuide) return;
    const tapped = () => playerData.setGuideData(GuideType.Skill, 9);
    pointAt(this.starTab.node, { view: this, tapped });
  }

  override getViewName(): string {
    return 'SkillUpgradeView';
  }
}
