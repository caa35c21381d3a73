import { readFileSync } from 'node:fs';
import { FIELD_UNIT } from '#engine/field/projection';
import type { AssetRef, ComponentData, NodeData, PrefabData } from '#engine/prefab-data';
import { type PrefabRoots, prefabsOf } from '../prefab-roots';

/** Extent of a shape in units of the field. */
type Extent = [x: number, y: number, z: number];

/** A part of effect sets. One that strikes does so by the marks of its clip, one that touches by its shape. */
interface EffectPart {
  model: string;
  strikes?: boolean;
  touches?: Extent;
  /** How far a touch pushes back. */
  push?: number;
}

/** The places of a set, as tables name them and as the game does. */
const places = {
  effect: 'specialEffects',
  hit: 'hitEffects',
  array: 'arrayEffects',
  burst: 'burstEffects',
  weapon: 'weaponEffects',
  waste: 'wasteEffects',
  grenade: 'grenadeEffects',
  bomb: 'bombEffects',
} as const;

/** By the suffix of the quality that the player has chosen: what it does without. All that hits is always there. */
const qualities: Record<string, readonly string[]> = { '': [], _JJ: ['waste'], _MN: ['waste', 'hit'] };

interface FightEffects {
  parts: Record<string, EffectPart>;
  /** What skills name in `specialEffects`. */
  sets: Record<string, Partial<Record<keyof typeof places, string>>>;
  /** Effects for the eye alone: paths, and their models. */
  shows: Record<string, string>;
}

const read = (): FightEffects =>
  JSON.parse(readFileSync(`${import.meta.dirname}/../../assets/models/fight-effects.json`, 'utf8'));

const figure = (model: string): ComponentData => ({
  type: 'ModelView',
  props: { firstClip: 'play' },
  assets: { model: { kind: 'model', path: `model/effect/${model}` } },
});

/** Flat shapes keep their depth: only what is drawn is made smaller. */
const boxOf = ([x, y, z]: Extent, unit = FIELD_UNIT): ComponentData => ({
  type: 'BoxCollider',
  props: { size: { x: x * unit, y: y * unit, z } },
});

function partOf({ model, strikes, touches, push }: EffectPart): Omit<NodeData, 'name'> {
  const components = [figure(model)];
  if (touches) components.push(boxOf(touches), { type: 'ColliderEvent', props: { hitValue: push ?? 0 } });
  if (strikes) components.push({ type: 'SkillFrameEvent' });
  return { scale: 1 / FIELD_UNIT, components };
}

/** What skills, buffs and pets put into a fight. */
export function fightEffects(): Record<string, PrefabData> {
  const { parts, sets, shows } = read();
  const roots: PrefabRoots = {};
  for (const [name, part] of Object.entries(parts)) roots[`effect/part/${name}`] = partOf(part);
  for (const [name, set] of Object.entries(sets)) {
    for (const [level, omitted] of Object.entries(qualities)) {
      const assets: Record<string, AssetRef> = {};
      for (const [place, part] of Object.entries(set)) {
        if (!parts[part]) throw new Error(`The effect set "${name}" names no known part "${part}"`);
        if (omitted.includes(place)) continue;
        assets[places[place as keyof typeof places]] = { kind: 'prefab', path: `effect/part/${part}` };
      }
      roots[`effect/skill/${name}${level}`] = { components: [{ type: 'FSkillRes', assets }] };
    }
  }
  for (const [path, model] of Object.entries(shows)) {
    const isEntrance = path.startsWith('effect/monster/');
    const components = [figure(model), ...(isEntrance ? [{ type: 'BossEvent' }] : [])];
    roots[path] = { scale: 1 / FIELD_UNIT, components };
  }
  roots['effect/pet/shot'] = {
    components: [{ type: 'Projectile', refs: { collider: [0, 1] } }, boxOf([0.6, 0.6, 4], 1)],
    children: [{ name: 'picture', scale: 1 / FIELD_UNIT, components: [figure('bolt')] }],
  };
  return prefabsOf(roots);
}
