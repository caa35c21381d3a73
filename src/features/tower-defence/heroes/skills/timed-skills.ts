import type { TDHeroCtrl } from '../td-hero-ctrl';
import {
  TDSkill101,
  TDSkill102,
  TDSkill103,
  TDSkill104,
  TDSkill105,
  TDSkill106,
  TDSkill107,
} from './special-skills';

// The same skills after some seconds of the run, with which `addAttr1` begins.

class Clock {
  seconds = 0;

  pass({ gameCtrl }: TDHeroCtrl, dt: number): void {
    if (!gameCtrl.pause) this.seconds += dt * gameCtrl.timeScale;
  }

  isDue(needed = 0): boolean {
    return this.seconds >= needed;
  }

  isOver(needed?: number): boolean {
    if (!this.isDue(needed)) return false;
    this.seconds = 0;
    return true;
  }
}

export class TDSkill121 extends TDSkill101 {
  readonly #clock = new Clock();

  get skillTime(): number {
    return this.#clock.seconds;
  }

  override update(dt: number): void {
    this.#clock.pass(this.heroCtrl, dt);
  }

  override skillOK(): boolean {
    return this.#clock.isOver(this.skillRef.addAttr1[0]);
  }
}

export class TDSkill122 extends TDSkill102 {
  readonly #clock = new Clock();

  get skillTime(): number {
    return this.#clock.seconds;
  }

  override update(dt: number): void {
    this.#clock.pass(this.heroCtrl, dt);
  }

  override skillOK(): boolean {
    return this.#clock.isOver(this.skillRef.addAttr1[0]);
  }
}

export class TDSkill123 extends TDSkill103 {
  readonly #clock = new Clock();

  get skillTime(): number {
    return this.#clock.seconds;
  }

  override update(dt: number): void {
    this.#clock.pass(this.heroCtrl, dt);
  }

  override skillOK(): boolean {
    return this.#clock.isOver(this.skillRef.addAttr1[0]);
  }
}

export class TDSkill124 extends TDSkill104 {
  readonly #clock = new Clock();

  get skillTime(): number {
    return this.#clock.seconds;
  }

  override update(dt: number): void {
    this.#clock.pass(this.heroCtrl, dt);
  }

  override skillOK(): boolean {
    return this.#clock.isOver(this.skillRef.addAttr1[0]);
  }
}

export class TDSkill125 extends TDSkill105 {
  readonly #clock = new Clock();

  get skillTime(): number {
    return this.#clock.seconds;
  }

  override update(dt: number): void {
    super.update(dt);
    this.#clock.pass(this.heroCtrl, dt);
  }

  override skillOK(): boolean {
    return this.#clock.isOver(this.skillRef.addAttr1[0]);
  }
}

export class TDSkill126 extends TDSkill106 {
  readonly #clock = new Clock();

  get skillTime(): number {
    return this.#clock.seconds;
  }

  override update(dt: number): void {
    this.#clock.pass(this.heroCtrl, dt);
  }

  override skillOK(): boolean {
    return this.#clock.isDue(this.skillRef.addAttr1[0]);
  }

  /** Its time begins anew only when it has found somebody; the attack counts in any case. */
  override useSkill(): boolean {
    if (super.useSkill()) this.#clock.seconds = 0;
    return true;
  }
}

export class TDSkill127 extends TDSkill107 {
  readonly #clock = new Clock();

  get skillTime(): number {
    return this.#clock.seconds;
  }

  override update(dt: number): void {
    this.#clock.pass(this.heroCtrl, dt);
  }

  override skillOK(): boolean {
    return this.#clock.isOver(this.skillRef.addAttr1[0]);
  }
}
