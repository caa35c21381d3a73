/*
 * Turns a boss's life into a bar count and the fill of the front bar. initx must come first, as it
 * sets the scale for flushx, which changes count and colours only when another bar comes to the
 * front.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { setSprite } from '#state/utils';
import type { MonsterRow } from '../field/monster-rows';
import { showHealth } from './life-bars';
import type { BossHpBar } from './unit-hud';

/** The health of a boss as several bars: under the one that shrinks lies the next. */
export class BossHpView extends Component implements BossHpBar {
  icon = ref(Sprite);
  pName = ref(Label);
  level = ref(Label);
  /** Bars left. */
  count = ref(Label);
  hpBar = ref(ProgressBar);
  lost = ref(Sprite);
  next = ref(Sprite);
  /** Of the last bar, the one before it and so on; they repeat. */
  fills = refs(SpriteFrame);
  #whole = 1;
  #bars = 1;
  #shown = 0;

  initx(monster: MonsterRow | null, life: number, fullLife: number, level: number, bars: number): void {
    this.#whole = Math.max(1, fullLife);
    this.#bars = Math.max(1, bars);
    // Bars count from 1, so 0 makes the flushx below repaint even if the same bar was shown
    // before.
    this.#shown = 0;
    this.pName.text = monster?.name ?? '';
    this.level.text = `Lv.${level}`;
    if (monster) this.setMonster(monster.icon);
    this.flushx(life);
  }

  setMonster(icon: string): void {
    void setSprite(this.icon, DRD.icon.bossIcon + icon);
  }

  flushx(life: number): void {
    const left = (Math.max(0, life) / this.#whole) * this.#bars;
    // With 1000 life in 5 bars, 801 gives 4.005, so bar 5 at 0.005; 800 gives bar 4, full. The
    // tiny subtraction keeps a rounding error from adding a bar.
    const bar = Math.max(1, Math.ceil(left - 1e-9));
    if (bar !== this.#shown) this.#change(bar);
    showHealth(this.hpBar, this.lost, Math.max(0, left - bar + 1));
  }

  #change(bar: number): void {
    this.#shown = bar;
    this.count.text = `x${bar}`;
    this.hpBar.bar.frame = this.#fillOf(bar);
    this.next.node.active = bar > 1;
    this.next.frame = this.#fillOf(bar - 1);
    this.lost.fillAmount = 1;
  }

  #fillOf(bar: number): SpriteFrame {
    // The added length keeps the index from going negative for bar 0, which #change asks for when
    // the last bar is in front.
    return this.fills[(bar - 1 + this.fills.length) % this.fills.length]!;
  }
}
