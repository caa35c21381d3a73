/*
 * Puts the effects of a hero's skills and hits into the field and ties them to damage. The
 * handlers for clip marks fetch an effect from the current skill's resource and do nothing if
 * there is none. Effects placed under the unit's node move with it; those placed with groundAt
 * stay where they were put.
 */
import { clipsOf } from '#engine/motion/node-animation';
import { tween } from '#engine/motion/tween';
import { MultipleColliderEvent } from '../effects/collider-event';
import { destroyAfter, placeUnder, setEffectSpeed } from '../effects/placing';
import type { CObject } from './c-object';
import { bind, groundAt, place, resourceOf, turn, usualHit } from './casts/cast-effects';
import type { FSkillData } from './casts/f-skill-data';
import { facing } from './moves';
import { CampType, StatusType } from './unit-kinds';

const HERE = { x: 0, y: 0, z: 0 };

/** The hit effect moves with the hero. */
export function showHit(unit: CObject, skill: FSkillData | null, hitBack: number): void {
  if (unit.node.ending) return;
  const { ff } = unit;
  // The effect comes from the attacker's skill cache, not from that of the unit hit. An unwatched
  // fight skips it, but the tint and the push below still happen.
  const effect = skill && ff?.isWatched && skill.cobject?.ff?.skillCache.getSkillRes(skill)?.getHit();
  if (effect) {
    effect.setPosition(0, 0.5, 0);
    setEffectSpeed(effect, ff.timeScale, !unit.showParticle);
    placeUnder(unit.node, effect);
    // At a time scale of 2 it lasts half a second.
    destroyAfter(effect, 1 / ff.timeScale);
  }
  if (unit.campType !== CampType.A) unit.rimColorBody(0.3);
  // The dead and the frozen are not pushed back.
  if (unit.hp > 0 && unit.currentState !== StatusType.ice) unit.repel(hitBack);
}

/** Moves with the hero. */
export function onPlayEventIn(unit: CObject): void {
  const effect = resourceOf(unit)?.getEffect();
  if (!effect) return;
  turn(unit, effect);
  if (!bind(unit, effect))
    effect.getComponent(MultipleColliderEvent)?.init(unit.currentSkill!, usualHit(unit));
  place(unit, effect, HERE, unit.node);
  destroyAfter(effect, 10);
}

/** First the drawing on the ground, then what rises from it. */
export function onPlayEventArray(unit: CObject & { addArrayNode(skill: FSkillData): void }): void {
  const skill = unit.currentSkill;
  const effect = resourceOf(unit)?.getEffect();
  if (!effect || !skill) return;
  place(unit, effect, groundAt(unit.node));
  // The skill is held from now on, since the current one may have changed 0.3 seconds later.
  unit.scheduleOnce(() => unit.addArrayNode(skill), 0.3);
  destroyAfter(effect, 3.3);
}

export function addArrayNode(unit: CObject, skill: FSkillData): void {
  const effect = resourceOf(unit)?.getArray();
  if (!effect) return;
  turn(unit, effect);
  bind(unit, effect, usualHit(unit), skill);
  place(unit, effect, groundAt(unit.node));
  destroyAfter(effect, 5);
}

/** A wave along the ground. */
export function onSend(unit: CObject, distance: number): void {
  const effect = resourceOf(unit)?.getEffect();
  if (!effect) return;
  turn(unit, effect);
  // The result is kept because only an effect without it gets the two-second limit at the end.
  const shape = bind(unit, effect, (skill, target, segment) => unit.hitBySkill(skill, target, segment, 1));
  place(unit, effect, groundAt(unit.node));
  // What has a clip with an end lives until then.
  const isEndless = clipsOf(effect)?.list[0]?.data.loop ?? false;
  // With a distance of 4 and facing -1 it moves x by -4. A looping clip has no end of its own, so
  // the effect is destroyed on arrival.
  tween(effect)
    .by(0.3, { x: distance * facing(unit) })
    .call(() => {
      if (isEndless) effect.destroy();
    })
    .start();
  if (!shape) destroyAfter(effect, 2);
}

export function onProjectile(unit: CObject, hitBack: number): void {
  const effect = resourceOf(unit)?.getEffect();
  if (!effect) return;
  turn(unit, effect);
  bind(unit, effect, (skill, target, segment) => unit.hitBySkill(skill, target, segment, hitBack));
  place(unit, effect, HERE, unit.node);
}
