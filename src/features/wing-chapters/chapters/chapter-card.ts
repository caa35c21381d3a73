/*
 * Draws one chapter's progress, goal, lock and red point, and decides on a click whether to
 * refuse, go straight in or offer the difficulties first. setData has to come before a click,
 * since the click and the lock text both read the row it stores. The player's entry isn't stored:
 * the click fetches it again, so it judges by the state of that moment and not of the last
 * drawing.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite, showRedPoint } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import type { WingLevelRow } from '../rows';
import { WingCoinMain } from './wing-coin';

/** A chapter in the list: how far the player is, and the way in. */
export class ChapterCard extends Component {
  picture = ref(Sprite);
  label_name = ref(Label);
  label_count = ref(Label);
  bar = ref(ProgressBar);
  goal = ref(WingCoinMain);
  /** Over a chapter that is still closed. */
  lock = ref(Node);
  label_lock = ref(Label);
  #row!: WingLevelRow;

  setData(row: WingLevelRow): void {
    const { wingLevelData } = playerData;
    const { sysWingLevel } = sysData;
    this.#row = row;
    const entry = wingLevelData.getFbListChapter(row.id);
    // A chapter without an entry counts as 0 nodes passed, and further down it gets no red point.
    const passed = entry?.passNode?.length ?? 0;
    const nodes = sysWingLevel.mapHasNodeNum.get(row.mapId) ?? 0;
    void setSprite(this.picture, row.icon);
    this.label_name.text = row.name;
    this.label_count.text = `${passed}/${nodes}`;
    // The divisor is at least 1, so a map without a node count gives 0 and not NaN. With 3 of 12
    // passed the bar stands at 0.25.
    this.bar.progress = passed / Math.max(1, nodes);
    this.goal.setData(row.winTask, 1, wingLevelData.isPassed(row.id) ? 1 : 0);
    this.lock.active = !wingLevelData.fbCanInto(row, entry);
    this.label_lock.text = this.#lockText;
    showRedPoint(this.node, !!entry && wingLevelData.isRed(entry));
  }

  /**
   * Names the chapter to be passed first, or gives a general text if no such chapter is found in
   * the config.
   */
  get #lockText(): string {
    const before = sysData.sysWingLevel.getLevelConf(this.#row.before ?? 0);
    return before ? `通过${before.name}后开启` : '暂未开启';
  }

  onClick(): void {
    const { wingLevelData } = playerData;
    const row = this.#row;
    const entry = wingLevelData.getFbListChapter(row.id);
    if (!wingLevelData.fbCanInto(row, entry)) {
      viewManage.showTips(this.#lockText);
      return;
    }
    // The window opens only if no difficulty above 0 is known and award2 has at least two entries.
    // With a model of 2, or with a single award, the player goes straight in, and the difficulty
    // is set before the scene opens.
    const model = entry ? wingLevelData.difficultyOf(entry) : 0;
    if (model > 0 || row.award2.length < 2) {
      wingLevelData.setDiffculty(model);
      wingLevelData.openWingLevelScene(row);
      return;
    }
    viewManage.open('view/wing_chapter/difficulty', view => view.initData(row));
  }
}
