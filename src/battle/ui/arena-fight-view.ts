import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import type { FighterRecord } from '#messages/records/fight-record';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { setNodeGray } from '#state/utils';
import { FF } from '../field/ff';
import { FightScreen } from './fight-screen';
import { PVPHpBar } from './pvp-hp-bar';

/** Seconds for which a fight may last. */
const LONGEST = 120;

/** Seconds before the player may skip it; the last of them is not waited for. */
const WAIT = 4;
const LONG_WAIT = 15;
/** From this level on nobody waits long. */
const EXPERIENCED = 50;

const MONTH_CARD = 1003;
const JUMP_JJC = 1021;

const shown = (seconds: number): string => `${Math.ceil(seconds)}s`;

/** Fights between players. What the end of the clock and a skip mean is up to the mode that has opened the fight. */
export class ArenaFightView extends FightScreen {
  timeLabel = ref(Label);
  jumpBt = ref(Button);
  hpBar1 = ref(PVPHpBar);
  hpBar2 = ref(PVPHpBar);
  /** Explains a long wait. */
  jumpTips = ref(Node);

  maxTime = LONGEST;
  time = LONGEST;
  jumpTime = WAIT;
  timeOverCb: (() => void) | null = null;
  jumpCb: (() => void) | null = null;
  ff: FF | null = null;

  override start(): void {
    this.ff = fieldAround(this.node);
    overallEventTarget.on('ReConnect', this.#goOn, this);
    const waits = !maySkip() && (playerData.role?._roleData.level ?? 0) < EXPERIENCED;
    this.jumpTips.active = waits;
    this.jumpTime = waits ? LONG_WAIT : WAIT;
    this.time = this.maxTime;
    this.#lock(true);
    this.#jumpLabel.text = shown(this.jumpTime);
    this.timeLabel.text = shown(this.time);
  }

  /** A hero who finds nobody for long stops the fight; here the clock has to end it. */
  #goOn(): void {
    if (this.ff && this.ff.runTime >= 0) this.ff.pause = false;
  }

  override update(dt: number): void {
    if (!this.ff || this.ff.pause) return;
    this.time -= dt;
    if (this.time <= 0) this.#end();
    else this.timeLabel.text = shown(this.time);
    if (this.jumpTime > 0) this.#wait(dt);
  }

  #end(): void {
    const callback = this.timeOverCb;
    this.timeOverCb = null;
    this.timeLabel.text = '';
    callback?.();
  }

  #wait(dt: number): void {
    this.jumpTime -= dt;
    if (this.jumpTime > 1) {
      this.#jumpLabel.text = shown(this.jumpTime);
      return;
    }
    this.jumpTime = 0;
    this.#lock(false);
    this.#jumpLabel.text = '跳过';
  }

  get #jumpLabel(): Label {
    return this.jumpBt.node.getComponentInChildren(Label)!;
  }

  #lock(isLocked: boolean): void {
    this.jumpBt.interactable = !isLocked;
    setNodeGray(this.jumpBt.node, isLocked);
  }

  override setFightData(left: readonly FighterRecord[], right: readonly FighterRecord[]): void {
    const field = this.ff ?? fieldAround(this.node);
    const sides = [
      [this.hpBar1, left[0], field?.A[0]],
      [this.hpBar2, right[0], field?.B[0]],
    ] as const;
    for (const [bar, fighter, unit] of sides) {
      if (fighter) bar.setData(fighter);
      unit?.statsView?.setPVPHpBar(bar);
    }
  }

  setHpBarActive(isShown: boolean): void {
    this.hpBar1.node.active = isShown;
    this.hpBar2.node.active = isShown;
  }

  clearBuffBar(): void {
    for (const unit of [this.ff?.A[0], this.ff?.B[0]]) {
      if (unit?.statsView) Object.assign(unit.statsView, { buffBar: null, buffTips: null });
    }
  }

  /** Other screens of fights have a title. */
  changeTitle(_title: string): void {}

  onJump(): void {
    this.jumpCb?.();
  }
}

/** A month card may spare the wait. */
const maySkip = (): boolean => playerData.activityRechargeData?.cardBonus(MONTH_CARD, JUMP_JJC) > 0;

function fieldAround(node: Node): FF | null {
  for (let above: Node | null = node; above; above = above.parent) {
    const field = above.getComponent(FF);
    if (field) return field;
  }
  return null;
}
