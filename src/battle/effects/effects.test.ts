/*
 * Runs effects, clip marks, shots and flights in small simulated fights and checks whom they hit,
 * when, and when their nodes are gone. Most cases build a fresh fight, place units by hand,
 * advance it by seconds and compare the recorded hits. Since running a fight returns the fight
 * itself, many expectations advance the time and read the outcome in one expression, so the order
 * within them matters.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { BoxCollider } from '#engine/field/collider';
import { game } from '#engine/game';
import { ModelView } from '#engine/motion/model';
import { Model } from '#engine/motion/rig';
import { Node } from '#engine/node';
import { BuffType } from '../buffs/buff-type';
import { Bout, buffRow, makeUnit, skillOf } from '../testing/bout';
import type { CObject } from '../units/c-object';
import { PetObject } from '../units/pet-object';
import { CampType } from '../units/unit-kinds';
import { CircleColliderEvent, ColliderEvent, MultipleColliderEvent } from './collider-event';
import { FrameEvent } from './frame-event';
import { HoverState } from './hover-state';
import { Projectile } from './projectile';
import { SkillFrameEvent } from './skill-frame-event';
import { ThrowState } from './throw-state';

// Undoes the spy on the hero's method, so that a stubbed call can't leak into a later case.
afterEach(() => vi.restoreAllMocks());

/** A shape as broad as the field, over all units. */
function shapeIn(parent: Node, fields: Partial<ColliderEvent> = {}): ColliderEvent {
  const node = new Node('shape');
  parent.addChild(node);
  node.addComponent(BoxCollider, { size: { x: 50, y: 5, z: 5 } });
  // The box is not handed over as `collider`, so these cases also cover the lookup that a shape
  // does on start.
  return node.addComponent(ColliderEvent, fields);
}

describe('the shape of an effect', () => {
  it.each([CampType.A, CampType.B])('of camp %i touches the other camp alone, and each unit once', camp => {
    const bout = new Bout();
    const { field, hero, foe } = bout;
    const other = makeUnit();
    field.addCObject(other, CampType.B, true);
    const hits: CObject[] = [];
    const owner = camp === CampType.A ? hero : foe;
    const shape = shapeIn(field.sprineNode, { hitEvent: (_skill, unit) => hits.push(unit), hitValue: 3 });
    // The owner must be set before the fight runs, because start reads the camp from it.
    shape.cobject = owner;
    shape.setCurrentSkill(skillOf());
    bout.run(1);
    expect(new Set(hits)).toEqual(new Set(camp === CampType.A ? [foe, other] : [hero]));
    expect(hits).toHaveLength(camp === CampType.A ? 2 : 1);
    // A shape without a clip lasts 2 seconds; 1 and 1.1 together go past that. The run comes first
    // in the expression, then the check.
    expect(bout.run(1.1) && shape.valid).toBe(false);
  });

  it('goes with its caster', () => {
    const bout = new Bout();
    const shape = shapeIn(bout.field.sprineNode);
    shape.cobject = bout.hero;
    bout.run(0.1);
    // Far short of the 2 second limit, so only the death of the caster can explain the missing
    // node.
    bout.hero.hp = 0;
    expect(bout.run(0) && shape.valid).toBe(false);
  });

  const sets = (type: typeof MultipleColliderEvent, fields: Partial<ColliderEvent>[]) => {
    const bout = new Bout();
    const second = makeUnit();
    bout.field.addCObject(second, CampType.B, true);
    const root = new Node('set');
    bout.field.sprineNode.addChild(root);
    const colliderEvents = fields.map(each => shapeIn(root, each));
    const skill = skillOf();
    skill.cobject = bout.hero;
    const hits: string[] = [];
    root.addComponent(type, { colliderEvents }).init(skill, (_skill, unit, segment) => {
      if (unit === bout.foe) hits.push(`${segment}@${bout.field.getRunTime().toFixed(1)}`);
      else hits.push('second');
    });
    bout.run(1.5);
    return hits;
  };

  it('strikes after others in a set, for a share of its own', () => {
    const hits = sets(MultipleColliderEvent, [{}, { delayed: 0.5 }, { delayed: 1 }]);
    // Each shape hits the foe once, at its own delay, and carries its place in the list as the
    // segment.
    expect(hits.filter(hit => hit !== 'second')).toEqual(['0@0.0', '1@0.5', '2@1.0']);
  });

  it('hits a single unit in a circle', () => {
    // Two shapes that both reach two enemies would make four hits; switching each off after its
    // first leaves two.
    expect(sets(CircleColliderEvent, [{}, {}])).toHaveLength(2);
  });
});

it('an effect strikes by the marks of its clip, up to six steps before its caster', () => {
  const bout = new Bout();
  const { field, hero, foe } = bout;
  const [far, behind] = [makeUnit(), makeUnit()];
  field.setAB(hero, [hero], [foe, far, behind]);
  far.node.x = 6;
  behind.node.x = -1;
  // Each mark passes its own time as the push, which lets the result show which mark made which
  // strike.
  const marks = [0.1, 0.2, 0.3].map(time => ({ time, method: 'onHitEvent', args: [time] }));
  const data = {
    size: [1, 1],
    root: { name: 'root' },
    clips: { play: { length: 0.5, loop: true, tracks: {}, marks } },
  };
  const node = new Node('effect');
  node.addComponent(ModelView, { firstClip: 'play', model: new Model('test', data as never, new Map()) });
  const strikes: unknown[] = [];
  const effect = node.addComponent(SkillFrameEvent, {
    hitEvent: (_skill, unit, segment, { hitBack }) => strikes.push([unit === foe, segment, hitBack]),
  });
  effect.cobject = hero;
  effect.setCurrentSkill(skillOf());
  field.sprineNode.addChild(node);
  // The clip loops every 0.5 seconds, so 0.65 covers all three marks and, at 0.6, the first one
  // again.
  bout.run(0.65);
  // Every strike has to be on the foe: one on either of the other two would put `false` in the
  // list. The pushes expected are 0.1, 0.2 and 0.3.
  const round = [0, 1, 2].map(segment => [true, segment, expect.closeTo((segment + 1) / 10)]);
  expect(strikes).toEqual([...round, round[0]]);
});

it('a mark calls a second creature by a buff, half a second later', () => {
  const bout = new Bout();
  const { hero } = bout;
  hero.addBuff(hero, buffRow({ type: BuffType.ewzh, addAttr: [100_000] }));
  // Stubbed, so the calls are counted without any creature being made.
  const call = vi.spyOn(hero, 'callMonster').mockImplementation(() => {});
  hero.skeletalAnimation.getComponent(FrameEvent)!.callMonster();
  // Elements are evaluated from left to right: the first count is taken at once, the second after
  // 0.4 seconds, still short of the 0.5 second delay.
  expect([call.mock.calls.length, bout.run(0.4) && call.mock.calls.length]).toEqual([1, 1]);
  expect(bout.run(0.2) && call.mock.calls.length).toBe(2);
});

describe('a shot of a pet', () => {
  const shot = (aim: number) => {
    const bout = new Bout();
    const pet = new Node('pet').addComponent(PetObject, {
      skeletalAnimation: new Node('figure').addComponent(ModelView),
      ff: bout.field,
      cobject: bout.hero,
    });
    const node = new Node('shot');
    node.setPosition(0, 1.2, 0);
    node.addChild(new Node('picture'));
    const collider = node.addComponent(BoxCollider);
    const flight = node.addComponent(Projectile, { collider, AA: pet, my: bout.hero, ratio: 0.5 });
    bout.field.sprineNode.addChild(node);
    // The foe is moved before the shot is fired, as the aim is what the case varies.
    bout.foe.node.x = aim;
    flight.fire(bout.foe);
    return { bout, node };
  };

  it('hits whom it meets', () => {
    const { bout, node } = shot(3);
    expect([bout.run(0.5).foe.hp, node.valid]).toEqual([9500, false]);
  });

  it.each([
    [9, 0],
    [-9, 180],
  ])('toward %i is turned by %i, and ends 75 steps away', (aim, angle) => {
    const { bout, node } = shot(aim);
    // The turn is on the picture, the first child, and not on the node that flies.
    expect(node.children[0]!.angle).toBeCloseTo(angle);
    // Lifts the foe out of the way, so that the shot meets nobody and ends by distance alone.
    bout.foe.node.y = 50;
    bout.run(4.9);
    expect(node.valid).toBe(true);
    bout.run(0.2);
    // Gone between 4.9 and 5 seconds or just after, at 75 steps: about 15 steps a second.
    expect([node.valid, Math.round(node.x)]).toEqual([false, Math.sign(aim) * 75]);
  });
});

it('what is thrown lands after its time', () => {
  new Bout();
  const node = new Node('grenade');
  game.scene.addChild(node);
  node.setPosition(0, 1.2, 0);
  const landed = vi.fn();
  const flight = node.addComponent(ThrowState, { onLand: landed });
  flight.setSpeedY(5);
  flight.setSpeedX(2);
  expect(flight.getThrowTime()).toBeCloseTo(10 / 22 + 0.24);
  // Sixty steps make one second, well past the landing at about 0.69.
  for (let i = 0; i < 60; i++) game.step(1 / 60);
  expect([landed.mock.calls.length, node.valid]).toEqual([1, false]);
});

it('a flight can be driven on, and rests at its top unless it is the last', () => {
  const flight = new HoverState();
  flight.setSpeedY3(13);
  expect(flight.currentSpeedY).toBe(13);
  flight.currentSpeedY = -4;
  flight.setSpeedY3(13);
  // 13 less the 4 it was already falling with.
  expect(flight.currentSpeedY).toBe(9);
  const timeUp = (die: boolean) => {
    const bout = new Bout();
    // The empty `onChange` is needed: a flight without one never enters the branch that sets the
    // rest.
    const rise = bout.hero.node.addComponent(HoverState, { die, onChange: () => {} });
    rise.setSpeedY(8);
    let frames = 0;
    // The cap of 200 frames keeps a flight that never lands from hanging the run.
    while (rise.valid && frames < 200) {
      game.step(1 / 60);
      frames++;
    }
    return frames / 60;
  };
  // Both flights rise and fall alike, so the difference is the rest of 0.35 seconds, here within
  // 0.05.
  expect(timeUp(false) - timeUp(true)).toBeCloseTo(0.35, 1);
});
