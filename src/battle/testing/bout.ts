import type { ClipData } from '#engine/clip-data';
import { Camera } from '#engine/field/camera';
import { CapsuleCollider } from '#engine/field/collider';
import { game } from '#engine/game';
import { ModelView } from '#engine/motion/model';
import { Model } from '#engine/motion/rig';
import { Node } from '#engine/node';
import { sysData } from '#state/sys-data';
import type { Buff } from '../buffs/buff';
import type { SkillBuffRow } from '../buffs/skill-buff-row';
import { FrameEvent } from '../effects/frame-event';
import { IconType } from '../effects/tip-kinds';
import { FF } from '../field/ff';
import { CObject } from '../units/c-object';
import { FSkillData, type SkillRow } from '../units/casts/f-skill-data';
import { calAttr, type FightAttr, getInitAttr } from '../units/damage/fight-attr';

type UnitType<Unit extends CObject> = new () => Unit;

const moving: ClipData = { length: 1, loop: true, tracks: {} };
const once: ClipData = { length: 0.5, tracks: {} };

/** A figure with the clips that all models have, and a blow half way through "attack". */
const figure = new Model(
  'test',
  {
    size: [100, 150],
    root: { name: 'root' },
    clips: {
      idle: moving,
      run: moving,
      hit: once,
      flyUp: once,
      flyDown: once,
      die: once,
      attack: { length: 0.5, tracks: {}, marks: [{ time: 0.25, method: 'onHitEvent' }] },
    },
  },
  new Map(),
);

/** An empty, running field that leaves out what only pleases the eye. */
export function makeField(): FF {
  const root = new Node('ff');
  const child = (name: string) => {
    const node = new Node(name);
    root.addChild(node);
    return node;
  };
  const camera = child('camera').addComponent(Camera);
  const field = root.addComponent(FF, {
    mapCamera: camera,
    cameras: [camera],
    mapNode: child('map'),
    sprineNode: child('units'),
    effectNode: child('effects'),
    isWatched: false,
  });
  field.seed(1);
  field.pause = false;
  game.loadScene('fight').addChild(root);
  return field;
}

/** Attributes are base values; final ones follow. The unit has no AI: it does what the test tells it. */
export function makeUnit<Unit extends CObject = CObject>(
  attrs: Partial<FightAttr> = {},
  type: UnitType<Unit> = CObject as unknown as UnitType<Unit>,
): Unit {
  const node = new Node('unit');
  const model = new Node('model');
  node.addChild(model);
  model.addComponent(FrameEvent);
  const unit = node.addComponent(type as UnitType<CObject>, {
    skeletalAnimation: model.addComponent(ModelView, { model: figure }),
    collider: node.addComponent(CapsuleCollider),
  });
  const attr = { ...getInitAttr(), hp: 10_000, atk: 1000, ...attrs };
  calAttr(attr);
  unit.attr = attr;
  unit.hp = attr.fin_hp;
  unit.makeAI = () => null;
  return unit as Unit;
}

export type BuffFields = Partial<SkillBuffRow> & Pick<SkillBuffRow, 'type'>;

/** A row of `skillbuffRef`: for ever, and whatever else is left out. */
export function buffRow(fields: BuffFields): SkillBuffRow {
  return {
    key: 10,
    attr: [],
    addAttr: [],
    sustainTime: -1,
    specialEffects: '',
    target: 1,
    superposition: 1,
    ...fields,
  };
}

/** The rows that the game finds by their keys. */
export function useBuffRows(...rows: BuffFields[]): void {
  const table = rows.map(buffRow);
  Object.assign(sysData, { sysSkill: { findBuffById: (id: number) => table.find(({ key }) => key === id) } });
}

export const typesOf = (unit: CObject): number[] => unit.getAllBuff().map(buff => buff.__skillBuff.type);

/** A skill of which only what is given matters. */
export function skillOf(row: Partial<SkillRow> = {}): FSkillData {
  return new FSkillData({
    Id: 1,
    name: '技能',
    type: 1,
    attackScope: 3,
    harmRatio: [100_000],
    skillAction: 'attack',
    specialEffects: 'test',
    skillCd: 5,
    ...row,
  });
}

/** A hero on the left and an enemy two steps to his right; both have 10,000 health and 1,000 attack. */
export class Bout {
  readonly field = makeField();
  readonly hero: CObject;
  readonly foe: CObject;

  constructor(hero: Partial<FightAttr> = {}, foe: Partial<FightAttr> = {}) {
    this.hero = makeUnit(hero);
    this.foe = makeUnit(foe);
    this.foe.node.x = 2;
    this.field.setAB(this.hero, [this.hero], [this.foe]);
    this.hero.setLR(true);
    this.foe.setLR(false);
    this.run(0);
  }

  /** Lays a buff on a unit, by itself unless another is named. */
  lay(fields: BuffFields, on = this.hero, by = on): Buff {
    const buff = on.addBuff(by, buffRow(fields));
    if (!buff) throw new Error(`no class serves buffs of the type ${fields.type}, or the unit refuses it`);
    for (const unit of [on, by]) unit.calBuffsAttr1();
    return buff;
  }

  run(seconds: number, frame = 1 / 60): this {
    const frames = Math.max(1, Math.round(seconds / frame));
    for (let i = 0; i < frames; i++) game.step(frame);
    return this;
  }
}

/**
 * What a buff does, the buff itself, what is tried, and what comes of it. The hero bears the buff.
 *
 *     it.each<BuffCase>([
 *       ['grows with each call', { type: 202, addAttr: [10_000, 3] },
 *         ({ hero }) => [1, 2, 3, 4].map(() => hero.getBuffByType(202)?.exJnDjBuff(1000)), [100, 200, 300, 300]],
 *     ])('%s', (_what, buff, act, gives) => expect(act(boutWith(buff))).toEqual(gives));
 */
export type BuffCase = [what: string, buff: BuffFields, act: (bout: Bout) => unknown, gives: unknown];

export function boutWith(buff: BuffFields): Bout {
  const bout = new Bout();
  bout.lay(buff);
  return bout;
}

/** The hero hits with his whole attack. */
export const strike = ({ hero, foe }: Bout): number => hero.hitTarget(foe, 1, 0, null);

/** The foe takes health from the hero. */
export const suffer = ({ hero, foe }: Bout, damage: number): number =>
  hero.dedHp(damage, IconType.none, 0, foe);

/** What comes of doing it again and again. */
export const times = <T>(count: number, act: () => T): T[] => Array.from({ length: count }, act);
