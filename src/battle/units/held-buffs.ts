import { Node } from '#engine/node';
import { beginLoad } from '#state/latest-load';
import { setLayer } from '#state/sprites';
import { Buff } from '../buffs/buff';
import type { BuffData } from '../buffs/buff-data';
import { BuffFactory } from '../buffs/buff-factory';
import { BuffType } from '../buffs/buff-type';
import type { BuffValues, SkillBuffRow } from '../buffs/skill-buff-row';
import { IconType, NumType } from '../effects/tip-kinds';
import { tablesOf } from '../neighbours';
import type { CObject } from './c-object';
import type { FSkillData } from './f-skill-data';
import { calAttr, converMapToAttr, WHOLE } from './fight-attr';
import { isSuccess } from './rolls';

const NONE: readonly Buff[] = [];

/** In the order in which they came. Units look for buffs many times with each blow, so the list is kept until it changes. */
export function buffsOf(unit: CObject): readonly Buff[] {
  const { buffNode } = unit;
  if (!buffNode?.valid) return NONE;
  unit.heldBuffs ??= buffNode.children.flatMap(node => node.getComponent(Buff) ?? []);
  return unit.heldBuffs;
}

export function findBuff(unit: CObject, type: number, skill: FSkillData | null = null): Buff | null {
  let free: Buff | null = null;
  for (const buff of buffsOf(unit)) {
    if (buff.__skillBuff.type !== type) continue;
    if (!skill || buff.skillData === skill) return buff;
    if (!buff.skillData) free ??= buff;
  }
  return free;
}

/** Without their ends: the unit is dead or starts afresh. */
export function dropBuffs(unit: CObject): void {
  unit.buffNode?.destroyAllChildren();
  unit.calBuffsAttr();
}

/** The buffs come in the next frame, when the skills are there as well. Of several sets until then the last one counts. */
export function setBuffs(unit: CObject, buffs: readonly BuffData[]): Promise<void> {
  buffNodeOf(unit);
  dropBuffs(unit);
  const isWanted = beginLoad(unit);
  return new Promise(resolve => {
    const add = () => {
      if (!isWanted()) {
        resolve();
        return;
      }
      for (const { __skillbuffRef, values } of buffs) unit.addBuff(unit, __skillbuffRef, values);
      unit.calBuffsAttr1();
      unit.flushSkillSpeed();
      unit._initSkillBuff = false;
      unit.setSkillBuffs();
      resolve();
    };
    unit._initSkillBuff = true;
    unit.scheduleOnce(add);
  });
}

/** What the stars of a skill give its owner lasts as long as the unit, and knows its skill. */
export function bindSkillBuffs(unit: CObject): void {
  for (const skill of unit.skills ?? []) {
    for (const [id, ...values] of skill.star?.buffEffect ?? []) {
      const row = tablesOf().sysSkill?.findBuffById(Number(id));
      const buff = unit.addBuff(unit, row, values.length > 0 ? values : undefined);
      if (buff) buff.skillData = skill;
    }
  }
}

export function addBuff(
  unit: CObject,
  caster: CObject | null,
  row: SkillBuffRow | undefined,
  values: BuffValues | undefined,
  timeFactor: number,
): Buff | null {
  if (unit.hp <= 0 || !row || !unit.ff?.valid) return null;
  let factor = timeFactor;
  if (unit.contorlBuff.includes(row.type)) {
    if (isRefused(unit, caster, row, values, timeFactor)) return null;
    const longer = caster?.getBuffByType(BuffType.xyjs);
    if (longer) factor *= 1 + longer.value(0) / WHOLE;
  }
  const node = new Node(`buff_${row.key}`);
  const buff = BuffFactory.attachBuff(node, row);
  if (!buff) return null;
  setLayer(node, unit.node);
  buffNodeOf(unit).addChild(node);
  buff.init(unit.ff, caster, unit, row, values, factor);
  buff.addBuffEffect();
  caster?.getBuffByType(BuffType.buff728)?.trigger(buff);
  return buff;
}

/** Whether a control is turned back, resisted or used up. */
function isRefused(
  unit: CObject,
  caster: CObject | null,
  row: SkillBuffRow,
  values: BuffValues | undefined,
  timeFactor: number,
): boolean {
  if (caster && caster !== unit) {
    unit.getBuffByType(76)?.exMkFsBuff();
    if (unit.getBuffByType(BuffType.buff714)?.trigger(caster, row, values, timeFactor)) {
      unit.floatWord(IconType.kzft, NumType.none, 0);
      return true;
    }
  }
  const immunity = unit.getBuffByType(BuffType.mk);
  if (immunity && isSuccess(unit.ff?.random, immunity.value(0))) return true;
  const guard = row.type === BuffType.xy ? unit.getBuffByType(BuffType.hf_buff) : null;
  guard?.exHfBuff();
  return guard !== null;
}

function buffNodeOf(unit: CObject): Node {
  if (!unit.buffNode?.valid) {
    unit.buffNode = new Node('BuffNode');
    unit.buffNode.on('children-changed', () => {
      unit.heldBuffs = null;
    });
    unit.heldBuffs = null;
    setLayer(unit.buffNode, unit.node);
    unit.node.addChild(unit.buffNode);
  }
  return unit.buffNode;
}

export function computeAttributes(unit: CObject): void {
  if (!unit.node.valid) return;
  unit._updateBuffBool = false;
  const changes: Record<number, number> = {};
  for (const buff of buffsOf(unit)) {
    if (!unit.attrBuff.includes(buff.__skillBuff.type)) continue;
    const { ids, values } = buff.getAttr() ?? { ids: [], values: [] };
    ids.forEach((id, i) => {
      changes[id] = (changes[id] ?? 0) + values[i]!;
    });
  }
  const attr = { ...unit._attr };
  converMapToAttr(attr, changes);
  calAttr(attr);
  unit.__attrBuff = attr;
  unit.hp = Math.min(unit.hp, attr.fin_hp);
}
