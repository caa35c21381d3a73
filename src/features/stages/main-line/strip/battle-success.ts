import { Component } from '#engine/component';
import { optional } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';

const STAYS = 0.5;

/** Tells that a stage has been passed. */
export class BattleSuccess extends Component {
  stageName = optional(Label);
  /** The stage that was passed last. */
  lastStage = 1;
  /** Both when it hides, this one first. */
  cutMap: (() => void) | null = null;
  closeCallback: (() => void) | null = null;

  initState(isShown: boolean): void {
    this.node.active = isShown;
  }

  /** Each call has its own end. */
  showSuccess(stageId: number): void {
    this.lastStage = stageId;
    if (this.stageName) this.stageName.text = sysData.sysLevel.getStageTitle(stageId);
    this.initState(true);
    this.scheduleOnce(() => this.onHide(), STAYS);
  }

  onHide(): void {
    this.initState(false);
    this.cutMap?.();
    this.closeCallback?.();
  }

  getChapter(stageId: number): number {
    return sysData.sysLevel.getChapterId(stageId);
  }

  /** Who fishes is not to be disturbed. */
  enableInterlude(): boolean {
    return viewManage.getViewByName('FishingMainView') === null;
  }
}
