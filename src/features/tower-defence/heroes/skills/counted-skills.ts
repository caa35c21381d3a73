import {
  TDSkill101,
  TDSkill102,
  TDSkill103,
  TDSkill104,
  TDSkill105,
  TDSkill106,
  TDSkill107,
} from './special-skills';

// The same skills after a number of attacks, with which `addAttr1` begins.

class Count {
  /** Attacks since the last time. */
  hits = 0;

  isOver(needed = 0): boolean {
    if (this.hits < needed) return false;
    this.hits = 0;
    return true;
  }
}

export class TDSkill111 extends TDSkill101 {
  readonly #count = new Count();

  get hitCount(): number {
    return this.#count.hits;
  }

  override countHit(): void {
    this.#count.hits++;
  }

  override skillOK(): boolean {
    return this.#count.isOver(this.skillRef.addAttr1[0]);
  }
}

export class TDSkill112 extends TDSkill102 {
  readonly #count = new Count();

  get hitCount(): number {
    return this.#count.hits;
  }

  override countHit(): void {
    this.#count.hits++;
  }

  override skillOK(): boolean {
    return this.#count.isOver(this.skillRef.addAttr1[0]);
  }
}

export class TDSkill113 extends TDSkill103 {
  readonly #count = new Count();

  get hitCount(): number {
    return this.#count.hits;
  }

  override countHit(): void {
    this.#count.hits++;
  }

  override skillOK(): boolean {
    return this.#count.isOver(this.skillRef.addAttr1[0]);
  }
}

export class TDSkill114 extends TDSkill104 {
  readonly #count = new Count();

  get hitCount(): number {
    return this.#count.hits;
  }

  override countHit(): void {
    this.#count.hits++;
  }

  override skillOK(): boolean {
    return this.#count.isOver(this.skillRef.addAttr1[0]);
  }
}

export class TDSkill115 extends TDSkill105 {
  readonly #count = new Count();

  get hitCount(): number {
    return this.#count.hits;
  }

  override countHit(): void {
    this.#count.hits++;
  }

  override skillOK(): boolean {
    return this.#count.isOver(this.skillRef.addAttr1[0]);
  }
}

export class TDSkill116 extends TDSkill106 {
  readonly #count = new Count();

  get hitCount(): number {
    return this.#count.hits;
  }

  override countHit(): void {
    this.#count.hits++;
  }

  override skillOK(): boolean {
    return this.#count.isOver(this.skillRef.addAttr1[0]);
  }
}

export class TDSkill117 extends TDSkill107 {
  readonly #count = new Count();

  get hitCount(): number {
    return this.#count.hits;
  }

  override countHit(): void {
    this.#count.hits++;
  }

  override skillOK(): boolean {
    return this.#count.isOver(this.skillRef.addAttr1[0]);
  }
}
