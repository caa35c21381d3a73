import { Node } from '#engine/node';
import { beginLoad } from '#state/latest-load';
import { sysData } from '#state/sys-data';
import { groupBy, setLayer } from '#state/utils';
import { Buff } from '../buffs/buff';
import type { BuffData } from '../buffs/buff-data';
import { BuffFactory } from '../buffs/buff-factory';
import { BuffType, controlTypes } from '../buffs/buff-type';
import type { BuffValues, SkillBuffRow } from '../buffs/skill-buff-row';
import { IconType, NumType } from '../effects/tip-kinds';
import type { CObject } from './c-object';
import type { FSkillData } from './casts/f-skill-data';
import { calAttr, converMapToAttr, WHOLE } from './damage/fight-attr';
import { isSuccess } from './damage/rolls';

/** In the order in which they came, and by their kinds: units ask for those many times with each blow. */
export interface HeldBuffs {
  all: readonly Buff[];
  byType: ReadonlyMap<number, readonly Buff[]>;
}

const NOTHING: HeldBuffs = { all: [], byType: new Map() };

/** What has to let go of its bearer, who fights on: controls, and changes of his speed. */
const holds: readonly number[] = [...controlTypes, BuffType.move];

/** Kept until something comes or goes. */
export function heldBy(unit: CObject): HeldBuffs {
  const { buffNode } = unit;
  if (!buffNode?.valid) return NOTHING;
  unit.heldBuffs ??= readBuffs(buffNode.children);
  return unit.heldBuffs;
}

function readBuffs(nodes: readonly Node[]): HeldBuffs {
  const all: Buff[] = [];
  for (const node of nodes) {
    const buff = node.getComponent(Buff);
    if (buff) all.push(buff);
  }
  return { all, byType: groupBy(all, buff => buff.__skillBuff.type) };
}

export const buffsOfType = (unit: CObject, type: number): readonly Buff[] =>
  heldBy(unit).byType.get(type) ?? NOTHING.all;

export function findBuff(unit: CObject, type: number, skill: FSkillData | null = null): Buff | null {
  let free: Buff | null = null;
  for (const buff of buffsOfType(unit, type)) {
    if (!skill || buff.skillData === skill) return buff;
    if (!buff.skillData) free ??= buff;
  }
  return free;
}

/** Without their ends: the unit is dead or starts afresh. */
export function dropBuffs(unit: CObject): void {
  unit.brought = [];
  unit.buffNode?.destroyAllChildren();
  unit.calBuffsAttr();
}

/** What a unit has brought into the fight, also when it is used up. */
export interface Brought {
  /** Tells which of two are the same. */
  name: string;
  row: SkillBuffRow | undefined;
  values: BuffValues | undefined;
  /** It belongs to this one. */
  skill: FSkillData | null;
  buff: Buff | null;
}

const bring = (
  row: SkillBuffRow | undefined,
  values?: BuffValues,
  skill: FSkillData | null = null,
): Brought => ({
  name: JSON.stringify([row?.key, values, skill?.__skill.Id]),
  row,
  values,
  skill,
  buff: null,
});

/** What the stars of a skill give its owner lasts as long as the unit, and knows its skill. */
const ofSkills = ({ skills }: CObject): Brought[] =>
  (skills ?? []).flatMap(skill =>
    (skill.star?.buffEffect ?? []).map(([id, ...values]) =>
      bring(sysData.sysSkill?.findBuffById(Number(id)), values.length > 0 ? values : undefined, skill),
    ),
  );

function layBrought(unit: CObject, brought: Brought): void {
  brought.buff = unit.addBuff(unit, brought.row, brought.values);
  if (brought.buff) brought.buff.skillData = brought.skill;
}

/** In the middle of a fight only what differs comes and goes: what has been used up stays so. */
export function exchangeBuffs(unit: CObject, buffs: readonly BuffData[]): void {
  if (unit._initSkillBuff) {
    void setBuffs(unit, buffs);
    return;
  }
  const before = unit.brought;
  const given = buffs.map(({ __skillbuffRef, values }) => bring(__skillbuffRef, values));
  const now = [...given, ...ofSkills(unit)];
  const fresh = now.filter(each => {
    const known = before.findIndex(({ name }) => name === each.name);
    if (known < 0) return true;
    const [{ buff } = each] = before.splice(known, 1);
    each.buff = buff;
    if (buff) buff.skillData = each.skill;
    return false;
  });
  for (const { buff } of before) if (buff?.valid && !buff.node.ending) buff.remove();
  for (const each of fresh) layBrought(unit, each);
  unit.brought = now;
  unit.calBuffsAttr1();
}

/** The buffs come in the next frame, when the skills are there as well. Of several sets until then the last one counts. */
export function setBuffs(unit: CObject, buffs: readonly BuffData[]): Promise<void> {
  buffNodeOf(unit);
  for (const buff of unit.getAllBuff()) if (holds.includes(buff.__skillBuff.type)) buff.remove();
  dropBuffs(unit);
  const isWanted = beginLoad(unit);
  return new Promise(resolve => {
    const add = () => {
      if (!isWanted()) {
        resolve();
        return;
      }
      const before = unit.attr.fin_hp;
      unit.brought = buffs.map(({ __skillbuffRef, values }) => bring(__skillbuffRef, values));
      for (const each of unit.brought) layBrought(unit, each);
      unit.calBuffsAttr1();
      addHealth(unit, before);
      unit.flushSkillSpeed();
      unit._initSkillBuff = false;
      unit.setSkillBuffs();
      unit.ff?.exBuff223();
      resolve();
    };
    unit._initSkillBuff = true;
    unit.scheduleOnce(add);
  });
}

/** Who comes in full health has all of what his buffs add to it. */
function addHealth(unit: CObject, before: number): void {
  const { fin_hp } = unit.attr;
  if (before <= 0 || fin_hp <= before) return;
  unit.hp = Math.round((unit.hp * fin_hp) / before);
  if (unit.hpView) unit.ff?.bindHpView(unit, unit.hpView, false);
  unit.flushHp();
}

export function bindSkillBuffs(unit: CObject): void {
  const brought = ofSkills(unit);
  for (const each of brought) layBrought(unit, each);
  unit.brought.push(...brought);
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
  for (const counter of caster?.getAllBuffByType(BuffType.buff728) ?? []) counter.trigger(buff);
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
  const chances = unit.getAllBuffByType(BuffType.mk).map(immunity => immunity.value(0));
  if (chances.length > 0 && isSuccess(unit.ff?.random, Math.max(...chances))) return true;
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
  for (const buff of heldBy(unit).all) {
    if (!unit.attrBuff.includes(buff.__skillBuff.type)) continue;
    const { ids, values } = buff.getAttr() ?? { ids: [], values: [] };
    ids.forEach((id, i) => {
      changes[id] = (changes[id] ?? 0) + values[i]!;
    });
  }
  const attr = { ...unit._attr };
  converMapToAttr(attr, changes);
  calAttr(attr);
  if (unit.wholeHealth > 0) attr.fin_hp = unit.wholeHealth;
  unit.__attrBuff = attr;
  unit.hp = Math.min(unit.hp, attr.fin_hp);
}
