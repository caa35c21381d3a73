import {
  TDSkill101,
  TDSkill102,
  TDSkill103,
  TDSkill104,
  TDSkill105,
  TDSkill106,
  TDSkill107,
} from './special-skills';
import type { TDSkill } from './td-skill';

// The same skills after some seconds of the run, with which `addAttr1` begins.

const isDue = ({ skillTime, skillRef }: TDSkill) => skillTime >= (skillRef.addAttr1[0] ?? 0);

/** The time begins anew as soon as it has answered true. */
function isOver(skill: TDSkill): boolean {
  if (!isDue(skill)) return false;
  skill.skillTime = 0;
  return true;
}

export class TDSkill121 extends TDSkill101 {
  override skillOK(): boolean {
    return isOver(this);
  }
}

export class TDSkill122 extends TDSkill102 {
  override skillOK(): boolean {
    return isOver(this);
  }
}

export class TDSkill123 extends TDSkill103 {
  override skillOK(): boolean {
    return isOver(this);
  }
}

export class TDSkill124 extends TDSkill104 {
  override skillOK(): boolean {
    return isOver(this);
  }
}

export class TDSkill125 extends TDSkill105 {
  override skillOK(): boolean {
    return isOver(this);
  }
}

export class TDSkill126 extends TDSkill106 {
  override skillOK(): boolean {
    return isDue(this);
  }

  /** Its time begins anew only when it has found somebody; the attack counts in any case. */
  override useSkill(): boolean {
    if (super.useSkill()) this.skillTime = 0;
    return true;
  }
}

export class TDSkill127 extends TDSkill107 {
  override skillOK(): boolean {
    return isOver(this);
  }
}
