import { tween } from '#engine/motion/tween';
import { type Vec3, vec3 } from '#engine/vec3';
import { CCWarn } from '#startup/cc-log';
import { HoverState } from '../effects/hover-state';
import { IconType, NumType } from '../effects/tip-kinds';
import type { CObject } from './c-object';
import { AnimationName, StatusType } from './unit-kinds';

/** Lanes in which units fight. */
const LANES = 1;

/** Units of the field a second, for a `repel_force` of 1. */
const PUSH_SPEED = 3;

/** Units of the field for a knock-back of 1: enough to be seen, yet the struck stay in reach. */
const PUSH = 0.5;

/** Pets push twice as hard as the heaviest blow, and with every shot: they would drive the fighters off the screen. */
const HARDEST = 1;

const THROW_SPEED = 11;

/** What moves a unit beside its own will, then its walk. */
export function advance(unit: CObject, dt: number): void {
  if (unit.applyForceX !== 0) {
    const step = Math.min(Math.abs(unit.applyForceX), unit.repel_force * PUSH_SPEED * dt);
    const way = Math.sign(unit.applyForceX) * step;
    unit.applyForceX -= way;
    unit.node.x += way;
  }
  if (unit.currentState === StatusType.run) unit.walk(dt * (unit.ff?.timeScale ?? 1));
}

/** From a place toward a goal, no further. */
export function toward(from: number, goal: number, step: number): number {
  const way = goal - from;
  return Math.abs(way) <= step ? goal : from + Math.sign(way) * step;
}

export function walk(unit: CObject, seconds: number): void {
  const { node, targetPosition: goal, linearVelocity: speed } = unit;
  const x = toward(node.x, goal.x, Math.abs(speed.x) * seconds);
  const z = toward(node.z, goal.z, Math.abs(speed.z) * seconds);
  node.setPosition(x, 0, z);
}

export function face(unit: CObject, right: boolean): void {
  unit.eulerAngles = vec3(0, right ? 90 : -90, 0);
  unit.skeletalAnimation.node.eulerAngles = unit.eulerAngles;
}

export const facesRight = (unit: CObject): boolean => unit.eulerAngles.y > 0;

/** 1 to the right, -1 to the left. */
export const facing = (unit: CObject): number => (facesRight(unit) ? 1 : -1);

export function moveTo(unit: CObject, position: Readonly<Vec3>, reach: number): void {
  if (unit.currentState === StatusType.dead) {
    CCWarn('死亡了还在调用移动...');
    return;
  }
  if (unit.isJg) return;
  if (unit.currentState !== StatusType.idle && unit.currentState !== StatusType.run) {
    CCWarn('特殊状态下调用了移动...');
    return;
  }
  const { x, z } = unit.node;
  const goalX = Math.abs(x - position.x) < reach ? x : position.x;
  const goalZ = Math.abs(z - position.z) < unit.atkRadiusZ ? z : position.z;
  unit.targetPosition = vec3(goalX, 0, Math.min(Math.max(goalZ, -LANES), LANES));
  if (unit.targetPosition.x !== x) unit.vt.x = unit.targetPosition.x > x ? 1 : -1;
  if (unit.targetPosition.z !== z) unit.vt.z = unit.targetPosition.z > z ? 2 : -2;
  unit.linearVelocity = vec3(unit.vt.x * unit.pace, 0, unit.vt.z);
  unit.setLR(position.x > x);
  unit.playAnimation(AnimationName.Run);
  unit.currentState = StatusType.run;
}

/** The enemy comes within reach at once. */
export function leapTo(unit: CObject, enemy: CObject | null): void {
  if (!enemy) return;
  const side = unit.node.x < enemy.node.x ? -1 : 1;
  slide(unit, enemy.node.x + side * unit.atkRadiusX - unit.node.x, 0.1);
}

/** Moves a unit along x in real seconds, whatever it does meanwhile. */
export function slide(unit: CObject, way: number, seconds: number): void {
  tween(unit.node).by(seconds, { x: way }).start();
}

// Clips

export function playAnimation(unit: CObject, clip: string, force: boolean): boolean {
  if (unit._canAnimation) return false;
  unit.onColliderEvent = null;
  if (unit.currentState === StatusType.ice || unit.currState === AnimationName.Die) return false;
  if ((unit.currState === clip && !force) || !unit.ff) return false;
  return playClip(unit, clip, unit.ff.timeScale);
}

/** The unit's state of mind is not asked. */
export function playClip(unit: CObject, name: string, speed: number): boolean {
  const { clips } = unit.skeletalAnimation;
  const clip = clips.get(name);
  if (!clip) {
    CCWarn('没有对应的动作...', name);
    return false;
  }
  unit.currState = name;
  clip.speed = speed;
  return clips.crossFade(name);
}

/** Both stand still for a moment when a heavy blow lands. */
export function pauseClip(unit: CObject, seconds: number): void {
  const { clips } = unit.skeletalAnimation;
  clips.pause();
  unit.scheduleOnce(() => {
    if (unit.currentState !== StatusType.ice) clips.resume();
  }, seconds);
}

/** Colours the figure for a moment. */
export function flash(unit: CObject, seconds: number): void {
  if (!unit.ff?.isWatched) return;
  const figure = unit.skeletalAnimation;
  figure.color = '#ffb0a0';
  tween(figure)
    .delay(seconds)
    .call(() => {
      figure.color = '#ffffff';
    })
    .start();
}

// Controls

/** Back to the ground at once. True when the unit was in the air. */
export function land(unit: CObject): boolean {
  const flight = flightOf(unit);
  if (!flight) return false;
  flight.end();
  unit.node.y = 0;
  return true;
}

export function flightOf(unit: CObject): HoverState | null {
  // One that has just ended stays on the node for the rest of the frame.
  return unit.node.getComponents(HoverState).find(flight => flight.enabled) ?? null;
}

export function freeze(unit: CObject): void {
  if (!unit.isAlive || unit.currentState === StatusType.dead) return;
  if (land(unit)) {
    unit.__tempState = StatusType.idle;
    unit.playAnimation(AnimationName.Idle, true);
  } else rememberState(unit);
  unit.floatWord(IconType.bd, NumType.none, 0);
  unit.skeletalAnimation.clips.pause();
  hold(unit);
}

export function stun(unit: CObject): void {
  if (!unit.isAlive || unit.currentState === StatusType.dead) return;
  const wasFlying = land(unit);
  unit.__tempState = StatusType.idle;
  unit.playAnimation(AnimationName.Idle, wasFlying);
  unit.floatWord(IconType.jy, NumType.none, 0);
  hold(unit);
}

function rememberState(unit: CObject): void {
  unit.__tempState = unit.currentState === StatusType.ice ? StatusType.idle : unit.currentState;
}

function hold(unit: CObject): void {
  unit.currentState = StatusType.ice;
  unit.linearVelocity = vec3();
  unit.applyForceX = 0;
}

export function restore(unit: CObject): void {
  if (unit.currentState === StatusType.ice) unit.currentState = unit.__tempState;
  // Also when something else has ended the state meanwhile: a figure that stands still ends no cast.
  unit.skeletalAnimation.clips.resume();
}

// Blows

/** Above 0 pushed back, -1 thrown into the air. */
export function repel(unit: CObject, hitBack: number): void {
  if (hitBack === -1) {
    unit.hover();
    return;
  }
  if (hitBack > 0 && !unit.isJg) unit.applyForceX = -facing(unit) * Math.min(hitBack, HARDEST) * PUSH;
  unit.playHit();
}

export function throwUp(unit: CObject): void {
  const flight = flightOf(unit);
  if (flight) {
    flight.setSpeedY2();
    return;
  }
  unit.playAnimation(AnimationName.FlyUp);
  unit.currentState = StatusType.hover;
  unit.linearVelocity = vec3();
  const rise = unit.node.addComponent(HoverState);
  rise.setSpeedY(THROW_SPEED);
  rise.onChange = () => unit.playAnimation(AnimationName.FlyDown);
  rise.onEvent = () => {
    if (unit.currentState !== StatusType.hover) return;
    unit.currentState = StatusType.idle;
    unit.playAnimation(AnimationName.Idle, true);
  };
}
