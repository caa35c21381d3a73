import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { PropItem } from '#ui/widgets/prop-item';
import type { CopyLevelRow } from '../rows';
import { CopyTeamLevelItem } from './copy-team-level-item';

/** What the player can choose from. */
export interface Ladder {
  rows: readonly CopyLevelRow[];
  /** The hardest level that he can play. */
  maxLevel: number;
  /** He has yet to notice that it is open. */
  isNew: boolean;
}

/** Seconds. */
const SCROLL = 0.1;

/** The levels of a copy side by side; the next special reward beyond the edge is pointed out. */
export class LevelStrip extends Component {
  svLevel = ref(ScrollView);
  pfItem = ref(Prefab);
  nodePreview = ref(Node);
  comPreview = ref(PropItem);
  txtPreviewLayer = ref(Label);
  /** Gets the level, from 1. */
  chosen: ((level: number) => unknown) | null = null;
  #list: XScrollView | null = null;
  #ladder: Ladder = { rows: [], maxLevel: 1, isNew: false };
  #level = 1;
  /** Index of the level whose reward is pointed out. */
  previewIndex = -1;

  override onLoad(): void {
    this.nodePreview.active = false;
    this.svLevel.node.on('scrolling', this.#onScrollView, this);
  }

  /** In place of all there was; the chosen level comes into sight. */
  updateLevel(ladder: Ladder, level: number): void {
    this.#ladder = ladder;
    this.#level = level;
    this.#list ??= new XScrollView(this.svLevel);
    this.#list.showRows(ladder.rows, this.pfItem, CopyTeamLevelItem, (item, row, index) => {
      item.cbClick = i => this.chosen?.(i + 1);
      this.#fill(item, row, index);
    });
    this.svLevel.stopAutoScroll();
    this.scheduleOnce(this.#findLevel, 0);
  }

  /** The same levels; another one is chosen, or more are open. */
  flushLevelItems(ladder: Ladder, level: number): void {
    this.#ladder = ladder;
    this.#level = level;
    for (const item of this.svLevel.node.getComponentsInChildren(CopyTeamLevelItem)) {
      const row = ladder.rows[item.index];
      if (row) this.#fill(item, row, item.index);
    }
  }

  #fill(item: CopyTeamLevelItem, row: CopyLevelRow, index: number): void {
    const { maxLevel, isNew } = this.#ladder;
    item.setData(index, row, maxLevel);
    item.setSelect(this.#level - 1);
    item.setIsNew(isNew && index + 1 === maxLevel);
  }

  #findLevel = (): void => {
    const { length } = this.#ladder.rows;
    this.svLevel.scrollToPercentHorizontal(this.#level < length ? (this.#level - 1) / length : 1, SCROLL);
    this.#onScrollView();
  };

  #onScrollView = (): void => {
    const { svLevel, nodePreview, comPreview, txtPreviewLayer } = this;
    const { rows } = this.#ladder;
    const edge = svLevel.offset.x + svLevel.node.width;
    const step = svLevel.content.width / rows.length;
    const index = rows.findIndex(({ SPReward }, i) => !!SPReward?.length && (i + 0.5) * step > edge);
    nodePreview.active = index >= 0;
    if (index < 0 || index === this.previewIndex) return;
    this.previewIndex = index;
    comPreview.setData(rows[index]!.SPReward![0]!, false);
    txtPreviewLayer.text = `第${index + 1}层`;
  };
}
