import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import type { Prefab } from '#engine/prefab';
import type { Label } from '#engine/ui/label';
import type { ViewObject } from '../views/view-object';

// Pieces of the home screen that features bring. Each derives its own component from the class here and names it in
// the markup of the home screen; the code there knows only the class here, since it may not import features.

/** The hero's equipment and the box, in the lower half. */
export abstract class EquipScreen extends Component {
  /** Both are drawn by the home skin. */
  auto_btn: Node | null = null;
  boxlv: Label | null = null;
  /** A drop is on its way out of the box. */
  abstract _inOpenningBox: boolean;
  abstract onclickButton(event: unknown, code: string): void;
  /** The drop comes out of the box, and the player decides about it. */
  abstract presentDrop(equipId: number): void;
  /** Uncovers the way into a neighbouring feature. */
  abstract showEntrance(functionId: number): Node | null;
}

/** Holds the main line's fight and its controls. */
export abstract class BattleStrip extends Component {
  abstract ff: Prefab;
  auto_ani: Node[] = [];
  auto_ani1: Node | null = null;
  levelSkill: Component | null = null;
}

/** Drives the main line's fight; it sits on the prefab of the strip. */
export abstract class StageDriver extends Component {
  speedBt: Node | null = null;
  speedX: Label | null = null;
  levelInHome: BattleStrip | null = null;
  abstract isFight: boolean;
  /** Enemies stand before him, or the field tells something. */
  abstract readonly isBusy: boolean;
  /** He has lost, and is not yet back. */
  abstract readonly hasFallen: boolean;
  abstract setSpeedActive(): void;
  abstract onclickTimeScale(): void;
}

/** Runs the first tutorial that applies. */
export abstract class HomeGuide extends Component {
  /** The player is still learning how the game goes, also between two steps. */
  abstract readonly isTeaching: boolean;
  abstract exGuide(): void;
}

/** Tells of events that pay for the use of some feature. */
export abstract class ActivityTips extends Component {
  abstract checkAllActive(): void;
}

/** The way to the wild bosses, and what reminds of them. */
export abstract class WildBossEntry extends Component {
  /** The player has come so far that he may know of them. */
  abstract readonly isKnown: boolean;
  abstract checkWildBossPlayerInRoom(home: ViewObject): void;
  abstract onclickWildBoss(): void;
}
