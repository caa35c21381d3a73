import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import type { Buff } from '../buffs/buff';
import type { FF } from '../field/ff';
import type { MonsterRow } from '../field/monster-rows';
import type { CObject } from '../units/c-object';

/** What a fight asks of the display over a unit. Its prefab is the `statsPrefab` of the field. */
export abstract class UnitHud extends Component {
  /** Receives the items of the buffs; other screens lend theirs. */
  buffBar: Node | null = null;
  buffTips: Node | null = null;
  buffItemTemp: Node | null = null;
  /** Shown when a boss has died. */
  dieX: Node | null = null;

  /** Also for a unit that it has shown before. */
  abstract init(unit: CObject): void;
  /** Health or shields have changed. */
  abstract flushHp(): void;
  abstract clearBuffBar(): void;
  /** The large bar of a screen shows the same from now on. */
  abstract setPVPHpBar(bar: LifeDisplay): void;
}

/** As shares of the greatest health. */
export interface Life {
  health: number;
  shield: number;
}

/** Shows how a unit stands, in large print. */
export interface LifeDisplay {
  flush(life: Life): void;
  /** Those of one kind together. */
  showBuffs(groups: readonly Buff[][]): void;
}

/** The large health bar of a boss. */
export interface BossHpBar {
  /** The health is shown as so many bars, one after the other. */
  initx(monster: MonsterRow | null, life: number, fullLife: number, level: number, bars: number): void;
  flushx(life: number): void;
}

/** What somebody says, over his head. */
export abstract class SpeechBubble extends Component {
  /** Its time is over. */
  closeHandler: (() => void) | null = null;
  abstract init(target: Node, ff: FF | null, text: string, height: number, side: number): void;
}

/** Adds up the damage of the own hero's skills; each field has one. */
export abstract class SkillDamagePanel extends Component {
  ff: FF | null = null;
  /** For the field of the home screen, which is half as high as others. */
  abstract fitLowField(): void;
}
