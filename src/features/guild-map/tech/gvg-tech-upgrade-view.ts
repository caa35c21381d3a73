/*
 * Shows the technology tree of the present map, the details of the focused technology and the way
 * to upgrade it. `init` goes through the table rows, fills the matching seats and lights the
 * branches, then settles the focus and writes the details. A tap on a seat moves only the focus
 * and the details. Levels and supplies are read from the guild's data at each use, so a redraw is
 * enough to follow a change. An upgrade passes the checks, a question and the server before the
 * tree is drawn again.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { gameApi } from '#startup/game-api';
import { sysData } from '#state/sys-data';
import { Branch } from '#ui/kit/branch';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { setItemIcon } from '#ui/widgets/item-icon';
import { isOfficer } from '../cities/officer';
import { GvgTechUpgradeState } from '../kinds';
import type { TechRow } from '../rows';
import { GvgTechUpgradeItem } from './gvg-tech-upgrade-item';
import type { GvgTechView } from './gvg-tech-view';
import { conditionsOf, effectText, stateOf } from './tech-rules';

/**
 * Number of the item whose icon stands beside the price.
 */
const SUPPLIES = 71_001;
const QUESTION = 190_004;
const [ENOUGH, TOO_FEW] = ['#654E30', '#E63636'];
/**
 * Names such as node_line_2-5: the second number is the technology that the branch leads to.
 */
const LINE = /^node_line_(\d+)-(\d+)$/;

/** The tree of technologies of the present map. */
export class GvgTechUpgradeView extends Component {
  /** In the order of their numbers. */
  items = refs(GvgTechUpgradeItem);
  techPath = refs(Branch);
  techName = ref(Label);
  techDetail = ref(RichText);
  techUnLockNode = ref(Node);
  itemIcon = ref(Sprite);
  itemlabel = ref(Label);
  techLockTips = ref(RichText);
  #view!: GvgTechView;
  /**
   * Id of the chosen technology; -1 until there is one.
   */
  #focused = -1;

  get view(): GvgTechView {
    return this.#view;
  }

  get #mapId(): number {
    return this.#view.gvgMainView.gvgData.mapId;
  }

  get #levels() {
    return this.#view.gvgMainView.gvgData.guild.technologys ?? {};
  }

  /** Number of a technology within its map, from 1. */
  #numberOf(id: number): number {
    // Each map has a block of 100 ids: id 103 on map 2 gives 103 - 100 = 3, and its seat is
    // `items[2]`.
    return id - 100 * (this.#mapId - 1);
  }

  /** Without an id the focus stays, or goes to the last one that can be learnt. */
  init(view: GvgTechView, id?: number, _scrolls = true): void {
    // Comes first, since map and levels are both read through `#view`.
    this.#view = view;
    let last = -1;
    for (const row of sysData.sysCrossGVG.crossGVGTechConfig.filter(({ mapId }) => mapId === this.#mapId)) {
      const item = this.items[this.#numberOf(row.id) - 1];
      // A row without a seat in the layout is passed over and cannot become the default focus.
      if (!item) continue;
      const state = this.getTechState(row);
      const [level, maxLevel] = this.getTechLevelInfo(row.id);
      const isOpen = state === GvgTechUpgradeState.TASKING_EFFECT;
      // Later rows overwrite earlier ones, so the last open one in table order remains, or -1 if
      // none is open.
      if (isOpen) last = row.id;
      this.showTechPath(row.id, isOpen);
      item.init({ id: row.id, state, level, maxLevel }, this);
      // Clears every seat, so the one that had the focus before needs no separate step.
      item.setFocus(false);
    }
    if (id !== undefined || this.#focused < 0) this.#focused = id ?? last;
    this.items[this.#numberOf(this.#focused) - 1]?.setFocus(true);
    this.flushTechDetail();
    view.updateGuildSource();
  }

  getTechLevelInfo(id: number): [level: number, maxLevel: number] {
    return [this.#levels[id] ?? 0, sysData.sysCrossGVG.getTechMaxLv(id)];
  }

  getTechState(row: TechRow): number {
    return stateOf(row, this.#levels);
  }

  showTechPath(id: number, isLit: boolean): void {
    for (const branch of this.techPath) {
      const [, , to] = LINE.exec(branch.node.name) ?? [];
      // For a node of any other name `to` is undefined, which becomes NaN and equals no number.
      if (Number(to) === this.#numberOf(id)) branch.lit = isLit;
    }
  }

  onclickTechItem(id: number): void {
    // A tap on the focused seat would only redraw the same details.
    if (id === this.#focused) return;
    this.items[this.#numberOf(this.#focused) - 1]?.setFocus(false);
    this.#focused = id;
    this.items[this.#numberOf(id) - 1]?.setFocus(true);
    this.flushTechDetail();
  }

  flushTechDetail(): void {
    const row = sysData.sysCrossGVG.getTechConfig(this.#focused, this.#mapId);
    // With the focus at -1 no row is found, and the details stay as they were.
    if (!row) return;
    const [level, maxLevel] = this.getTechLevelInfo(row.id);
    const isOpen = this.getTechState(row) === GvgTechUpgradeState.TASKING_EFFECT;
    const next = sysData.sysCrossGVG.getTechLvConfig(row.id, level + 1);
    // At full level there is no next row, so the upgrade part is hidden although the technology is
    // open.
    this.techUnLockNode.active = isOpen && !!next;
    this.techLockTips.node.active = !isOpen;
    this.techName.text = `${row.name}(${level}/${maxLevel})`;
    this.techDetail.text = effectText(row, level);
    if (!isOpen) this.techLockTips.text = conditionsOf(row);
    // The rest deals with the price, which exists only when there is a next level.
    if (!next) return;
    const { source = 0 } = this.#view.gvgMainView.gvgData.guild;
    setItemIcon(this.itemIcon, SUPPLIES);
    this.itemlabel.text = String(next.consume);
    // Supplies equal to the price are enough, in line with the check in `onclickUpgrade`.
    this.itemlabel.color = source >= next.consume ? ENOUGH! : TOO_FEW!;
  }

  onclickUpgrade(): void {
    if (!isOfficer()) {
      viewManage.showTips('只有会长和副会长才可以操作');
      return;
    }
    // Held in a constant so that the answer applies to the technology in the question, even if the
    // focus moves meanwhile.
    const id = this.#focused;
    const row = sysData.sysCrossGVG.getTechConfig(id, this.#mapId);
    // Level 2 looks up the row of level 3; at the highest level none is found and the tap ends
    // quietly.
    const next = sysData.sysCrossGVG.getTechLvConfig(id, this.getTechLevelInfo(id)[0] + 1);
    if (!row || !next) return;
    // Checked before the question, so nobody is asked to confirm an upgrade that the guild cannot
    // pay.
    if (next.consume > (this.#view.gvgMainView.gvgData.guild.source ?? 0)) {
      viewManage.showTips('公会物资不足，无法升级');
      return;
    }
    confirmByTips(QUESTION, () => void this.#upgrade(id), { values: [next.consume, row.name] });
  }

  /** The new level comes with the news of the guild. */
  async #upgrade(id: number): Promise<void> {
    const reply = await gameApi.gvgApi.technologyUp(id);
    // Draws from the guild's data as it stands and writes no level itself. Passing the id brings
    // the focus back if another seat was tapped during the wait.
    if (reply && this.valid) this.init(this.#view, id, false);
  }
}
