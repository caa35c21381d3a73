import { sysData } from '#state/sys-data';
import * as damage from './damage-formulas';
import { calAttr, converMapToAttr, type FightAttr, getInitAttr, sumAttr, WHOLE } from './fight-attr';
import * as rolls from './rolls';

const SLOWEST = 0.5;
const FASTEST = 3.64;

/** Factor on the speed of an attack's clip. Only careers have one. */
function getAtkSpeed(attr: FightAttr): number {
  const config = sysData.sysEquip?.attrConfigRef;
  const isCareer = [1, 2, 3].includes(attr.roleCareerRfid ?? 0);
  if (!config || !isCareer) return 1;
  return Math.min(Math.max(attr.fin_spd / WHOLE / config.attackSpeed, SLOWEST), FASTEST);
}

/** The rules of numbers that fights and attribute screens share. */
export const AttrUtil = {
  getInitAttr,
  converMapToAttr,
  sumAttr,
  calAttr,
  getAtkSpeed,
  ...damage,
  ...rolls,
};
