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

// The same skills after a number of attacks, with which `addAttr1` begins.

/** The count begins anew as soon as it has answered true. */
function isCounted(skill: TDSkill): boolean {
  if (skill.hitCount < (skill.skillRef.addAttr1[0] ?? 0)) return false;
  skill.hitCount = 0;
  return true;
}

export class TDSkill111 extends TDSkill101 {
  override skillOK(): boolean {
    return isCounted(this);
  }
}

export class TDSkill112 extends TDSkill102 {
  override skillOK(): boolean {
    return isCounted(this);
  }
}

export class TDSkill113 extends TDSkill103 {
  override skillOK(): boolean {
    return isCounted(this);
  }
}

export class TDSkill114 extends TDSkill104 {
  override skillOK(): boolean {
    return isCounted(this);
  }
}

export class TDSkill115 extends TDSkill105 {
  override skillOK(): boolean {
    return isCounted(this);
  }
}

export class TDSkill116 extends TDSkill106 {
  override skillOK(): boolean {
    return isCounted(this);
  }
}

export class TDSkill117 extends TDSkill107 {
  override skillOK(): boolean {
    return isCounted(this);
  }
}
