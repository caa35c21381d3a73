/*
 * Draws one manor from whatever record its owner hands out, so the same component serves the
 * player's own manor and a visited one. The owner calls init once, which also binds the plots, and
 * then flush whenever the record has changed; narrower flushes redraw only a part. The field keeps
 * no copy of the record but reads it from the owner at each draw. Plots and houses are matched to
 * the record by their position among the nodes, counted from 1.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import type { ManorCell, ManorInfo } from '#messages/records/manor';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { BuildNodeItem } from '../buildings/build-node-item';
import { GroundItem } from '../field/ground-item';
import { cellOf } from '../manor';
import { EscapeInfoItem } from '../thieves/escape-info-item';

/** Whose manor it is, and what a touch does there. */
export interface ManorOwner {
  readonly s_manorData: ManorInfo | undefined;
  readonly isVisitor: boolean;
  touched(ground: GroundItem): Promise<void> | void;
  onclickOpenBuild(id: number): void;
  /** The server has to say what has become of a thief. */
  flushManorView(): Promise<boolean>;
}

/** Plots, houses and fleeing thieves of a manor, the player's own or another's. */
export class ManorField extends Component {
  lvLabel = ref(Label);
  expProgress = ref(ProgressBar);
  expLabel = ref(Label);
  builds = refs(BuildNodeItem);
  grounds = refs(GroundItem);
  escapeRoot = ref(Node);
  escapeListView = ref(RowList);
  owner!: ManorOwner;

  init(owner: ManorOwner): void {
    this.owner = owner;
    // The first ground becomes plot 1, so the order of the nodes decides which cell each of them
    // shows.
    for (const [i, ground] of this.grounds.entries()) ground.init(this, i + 1);
  }

  getManorCell(plot: number): ManorCell | undefined {
    return cellOf(this.owner.s_manorData, plot);
  }

  /** Nothing shows before the server has told of the manor. */
  flush(): void {
    this.node.active = true;
    this.flushLevel();
    this.flushBuild();
    this.initEscapeList();
  }

  flushLevel(): void {
    const { lv = 1, exp = 0 } = this.owner.s_manorData ?? {};
    // The first row belongs to level 1. Where a level has no row, the experience itself is the
    // limit and the bar is full; with 30 of 120 it stands at 0.25.
    const most = sysData.sysHome.homeManorlvRefs[lv - 1]?.exp ?? exp;
    this.lvLabel.text = `Lv.${lv}`;
    this.expLabel.text = `${exp}/${most}`;
    this.expProgress.progress = most > 0 ? exp / most : 1;
    // The level decides how many plots lie open, so the plots are redrawn with it. The whole flush
    // relies on this and does not call flushGround itself.
    this.flushGround();
  }

  flushGround(): void {
    for (const ground of this.grounds) ground.flush();
  }

  flushBuild(): void {
    for (const [i, build] of this.builds.entries()) {
      // Building ids count from 1 like the plots, and a node without a row in the tables stays
      // hidden.
      const row = sysData.sysHome.getManorBuildById(i + 1);
      build.node.active = !!row;
      if (row) build.init(this, row);
    }
  }

  initEscapeList(): void {
    const { runList = [] } = this.owner.s_manorData ?? {};
    // The server's list can still hold thieves whose time has run out, so they are dropped here.
    // An entry without an end time counts as over.
    const thieves = runList.filter(({ endtime = 0 }) => endtime > getSecond());
    this.escapeRoot.active = thieves.length > 0;
    this.escapeListView.showRows(thieves, EscapeInfoItem, (row, thief) => row.init(thief, this));
  }

  /** His chase is over. */
  escapeSuccess(row: Node): void {
    // The row is hidden, not removed, and this must come first: the next line keeps the whole
    // panel open while a single row is still active.
    row.active = false;
    this.escapeRoot.active = this.escapeListView.content.children.some(({ active }) => active);
  }
}
