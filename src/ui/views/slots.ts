import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import type { ItemChange } from '#messages/records/item-change';
import type { ViewObject } from './view-object';

/** The tutorial's overlay, as far as views have to do with it. The tutorial derives its own from this. */
export abstract class GuideOverlay extends Component {
  /** A step is being shown. */
  isGuide = false;
  /** Only what it points at can be touched. */
  force = true;
  abstract close(): void;
  /** It points into a view that the player can't see yet. */
  get isWaiting(): boolean {
    return false;
  }
  /** What it says stands where the node is. */
  speaksAt(_node: Node): boolean {
    return false;
  }
}

/** Lists what a reward brought in, for some seconds. The feature that fills it derives its own from this. */
export abstract class ItemsGotTips extends Component {
  /** Over this view it shows; while another covers that, it waits. */
  view: ViewObject | null = null;
  abstract showMsg(entries: readonly ItemChange[]): void;
}

/** The countdowns of the home screen, which enters itself at the view manager. Kinds are those of the cycle counters. */
export interface HomeTimer {
  /** Server seconds. */
  getEndTime(kind: number): number;
  getCountdown(kind: number): number;
  upCountdown(): void;
}

/** The main line's fight, which goes on unseen under views that fill the screen. */
interface FightField {
  _hideFF(): void;
  _showFF(): void;
}

/** Absent until the fight is plugged in. */
export let ffManage: FightField | null = null;

export function useFightField(field: FightField | null): void {
  ffManage = field;
}
