/*
 * Turns marks of a clip, blasts and strikes of buffs into effect nodes in the field. The common
 * path takes an effect from the skill's resource, lets bind tie its collider to the unit and the
 * skill, and has place set it down. Damage comes out of the callbacks left on the collider, not
 * out of the call that made the effect. Where the resource or the effect is missing, the marks do
 * nothing.
 */
import { resources } from '#engine/bundles';
import { tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';
import type { Vec3 } from '#engine/vec3';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { instanceOf } from '#state/prefab-manage';
import { BuffType } from '../../buffs/buff-type';
import { ColliderEvent, type HitEvent, MultipleColliderEvent } from '../../effects/collider-event';
import { destroyAfter, mirror, placeUnder, resize, setEffectSpeed } from '../../effects/placing';
import { IconType } from '../../effects/tip-kinds';
import type { FSkillRes } from '../../field/f-skill-res';
import type { CObject } from '../c-object';
import { calDamage } from '../damage/damage-formulas';
import { WHOLE } from '../damage/fight-attr';
import { facesRight, facing } from '../moves';
import type { FSkillData } from './f-skill-data';

/** Height at which shots leave a unit. */
const SHOT_HEIGHT = 1.2;

/**
 * Null without a current skill, without a field, or when the cache has nothing for the skill.
 */
export const resourceOf = ({ currentSkill, ff }: CObject): FSkillRes | null =>
  (currentSkill && ff?.skillCache.getSkillRes(currentSkill)) ?? null;

/** The usual hit: the share of the skill that the shape stands for. */
export const usualHit =
  (unit: CObject): HitEvent =>
  (skill, target, segment, { hitBack }) =>
    unit.hitBySkill(skill, target, segment, hitBack);

/** What an effect touches is hit by the skill, in the name of the unit. */
export function bind(
  unit: CObject,
  effect: Node,
  hit: HitEvent = usualHit(unit),
  skill = unit.currentSkill,
): ColliderEvent | null {
  const shape = effect.getComponent(ColliderEvent);
  // Null tells onSend and onPlayEventMy that this effect has no such collider, and they choose
  // another course.
  if (!shape) return null;
  shape.cobject = unit;
  shape.setCurrentSkill(skill);
  shape.hitEvent = hit;
  return shape;
}

/** Puts an effect on its place; by itself beside the unit, in the field. */
export function place(unit: CObject, effect: Node, at: Readonly<Vec3>, parent = unit.node.parent): void {
  // A unit whose node hangs nowhere has no field to show the effect in, so the effect is not left
  // without a parent.
  if (!parent) {
    effect.destroy();
    return;
  }
  effect.position = at;
  setEffectSpeed(effect, unit.ff?.timeScale ?? 1, !unit.showParticle);
  placeUnder(parent, effect);
}

/** For effects that are drawn for casters who face right. */
export function turn(unit: CObject, effect: Node): void {
  if (!facesRight(unit)) mirror(effect);
}

export const groundAt = ({ x, z }: Node): Vec3 => ({ x, y: 0, z });

/** Sends an effect along the way that the unit faces; it ends with its flight. */
export function fly(unit: CObject, effect: Node, distance: number, seconds: number): void {
  tween(effect)
    .by(seconds, { x: distance * facing(unit) })
    .call(() => effect.destroy())
    .start();
}

/** A flying effect hits what it touches, or bursts there when the skill has a blast. */
export function burstOrHit(unit: CObject, effect: Node, resource: FSkillRes): HitEvent {
  return (skill, target, segment, { hitBack }) => {
    // The blast is asked for at the touch, not at launch. Without one the effect flies on and can
    // hit others; with one the touch ends it, but only after its node has been handed to explode.
    const bomb = resource.getBombEffects();
    if (!bomb) {
      unit.hitBySkill(skill, target, segment, hitBack);
      return;
    }
    unit.explode(bomb, skill, effect, hitBack);
    effect.destroy();
  };
}

// Marks of the clips

export function onEffect(unit: CObject): void {
  const effect = resourceOf(unit)?.getWaste();
  if (!effect) return;
  turn(unit, effect);
  bind(unit, effect);
  place(unit, effect, { x: 0, y: 0, z: 0 }, unit.node);
  destroyAfter(effect, 5);
}

/** Mode 1 stands for a while, and each of its hits is the first of the skill. */
export function onPlayEvent(unit: CObject, mode: number): void {
  const enemy = unit.findEnemy();
  if (enemy) playAt(unit, enemy, mode);
}

export function onPlayEventAll(unit: CObject): void {
  for (const enemy of unit.inTrigger) playAt(unit, enemy, 0);
}

function playAt(unit: CObject, enemy: CObject, mode: number): void {
  const effect = resourceOf(unit)?.getEffect();
  if (!effect) return;
  // In mode 1 each touch counts as segment 0, so hitBySkill takes the first share and does what
  // belongs to a first hit every time. The push is 0 whatever the collider reports.
  bind(unit, effect, (skill, target, segment) => {
    unit.hitBySkill(skill, target, mode === 1 ? 0 : segment, 0);
  });
  place(unit, effect, groundAt(enemy.node));
  if (mode === 1) destroyAfter(effect, unit.currentSkill?.__skill.skillTime ?? 0);
}

export function onPlayEventMy(unit: CObject, skill = unit.currentSkill, resource = resourceOf(unit)): void {
  const effect = resource?.getEffect();
  if (!skill || !resource || !effect) return;
  turn(unit, effect);
  resize(effect, unit.__callNodeScale);
  unit.addWeaponEffect(resource.getWeaponEffects());
  const shapes = effect.getComponent(MultipleColliderEvent);
  // A ColliderEvent goes before a MultipleColliderEvent and gets no timer here. Without it the
  // effect is removed after 5 if the other shape is there to hit, or after 3 if there is neither.
  if (!bind(unit, effect, usualHit(unit), skill)) {
    shapes?.init(skill, usualHit(unit));
    destroyAfter(effect, shapes ? 5 : 3);
  }
  place(unit, effect, groundAt(unit.node));
}

export function onSend(unit: CObject, distance: number, seconds: number): void {
  const resource = resourceOf(unit);
  const effect = resource?.getEffect();
  if (!effect) return;
  if (!bind(unit, effect, burstOrHit(unit, effect, resource!))) {
    effect.destroy();
    return;
  }
  turn(unit, effect);
  place(unit, effect, { ...unit.node.position, y: SHOT_HEIGHT });
  fly(unit, effect, distance, seconds);
}

// Blasts

export function explode(unit: CObject, bomb: Node, skill: FSkillData, at: Node, hitBack: number): void {
  // showHit looks for the hit effect through skill.cobject, so the skill must name the unit that
  // blasts.
  skill.cobject = unit;
  burst(unit, bomb, skill, at, (target, segment) => unit.hitBySkill(skill, target, segment, hitBack));
}

/** Of a creature: some owners make it tear the more, the more health its victims have. */
export function zhwExplode(unit: CObject, bomb: Node, skill: FSkillData, at: Node, hitBack: number): void {
  burst(unit, bomb, skill, at, (target, segment) => {
    unit.hitBySkill(skill, target, segment, hitBack);
    if (target.isAlive) tear(unit, target);
  });
}

function burst(
  unit: CObject,
  bomb: Node,
  skill: FSkillData,
  at: Node,
  hit: (target: CObject, segment: number) => void,
): void {
  // The skill is fixed when the blast starts; a unit that has gone on to another skill still hits
  // with this one.
  bind(unit, bomb, (_skill, target, segment) => hit(target, segment), skill);
  place(unit, bomb, at.position);
  destroyAfter(bomb, 5);
}

function tear(unit: CObject, target: CObject): void {
  const buff = unit.getBuffByType(BuffType.zb);
  if (!buff || !unit.ff) return;
  if (buff.values.length < 3) {
    CCError('buff type 87 数值配置错误!!');
    return;
  }
  const [share, upper, lower] = [buff.value(0), buff.value(1), buff.value(2)];
  const plain = calDamage(unit.attr, target.attr, 1, 1, unit.ff);
  // The floor is put on first and the ceiling last. With WHOLE at 100,000, values of 5, 150,000
  // and 50,000, fin_hp 100,000 and a plain blow of 1000: 100,000 / 5 / 10 is 2000, at least 500
  // and at most 1500, so 1500 is torn.
  const torn = Math.max(Math.floor(target.attr.fin_hp / share / 10), Math.floor((plain * lower) / WHOLE));
  target.dedHp(Math.min(torn, Math.floor((plain * upper) / WHOLE)), IconType.none, 0, unit);
}

export function callBomb(creature: CObject): void {
  // Skill and blast are the creature's own, but the blast goes off in the name of its parent, if
  // it has one.
  const owner = creature.extends.parent ?? creature;
  const skill = creature.currentSkill;
  const bomb = resourceOf(creature)?.getBombEffects();
  if (bomb && skill) owner.zhwExplode(bomb, skill, creature.node, 1);
}

/** A strike that a buff brings down on the enemy. */
export async function buffSkill(unit: CObject, path: string, ratio: number): Promise<void> {
  const cache = unit.ff?.skillCache;
  // Waits only when the cache does not hold the path. The unit's end is checked and the enemy
  // looked for after the wait, since both may have changed by then.
  const resource = cache?.peek(path) ?? (await cache?.addSet(path));
  if (resource instanceof Error) CCError('buffSkill 载入技能失败:', resource);
  const enemy = unit.node.ending ? null : unit.findEnemy();
  const effect = enemy && resource && !(resource instanceof Error) ? resource.getEffect() : null;
  if (!enemy || !effect) return;
  const shape = effect.getComponent(ColliderEvent);
  if (shape) {
    shape.cobject = unit;
    // No skill stands behind this strike, so touched is used and not hitEvent. Damage is worked
    // out at the touch: a unit that has died by then deals none.
    shape.touched = target => {
      const damage = unit.isAlive && unit.ff ? calDamage(unit.attr, target.attr, ratio, 1, unit.ff) : 0;
      if (damage > 0) target.dedHp(damage, IconType.none, 0, unit);
    };
  }
  place(unit, effect, groundAt(enemy.node));
}

/** For the eye alone. */
export async function playExEffect(unit: CObject, name: string, position: Readonly<Vec3>): Promise<void> {
  if (!unit.ff?.isWatched) return;
  // Copied before the wait, as the caller may change the vector while the prefab loads.
  const at = { ...position };
  const prefab = await resources.load('prefab', `${DRD.effect.skillPath}${name}`);
  if (prefab instanceof Error) CCError(prefab.message);
  else if (!unit.node.ending && unit.node.parent) {
    const effect = instanceOf(prefab);
    place(unit, effect, at);
    destroyAfter(effect, 3);
  }
}
