import type { ModelData } from '#engine/clip-data';
import { FIELD_UNIT } from '#engine/field/projection';
import type { AssetRef, ComponentData, NodeData, PrefabData } from '#engine/prefab-data';
import { type PrefabRoots, prefabsOf } from '../prefab-roots';

/** By how the names of heroes begin. */
const HEROES = { jian: 'RoleObject', fashi: 'MagicObject', qiang: 'MusketeerObject' };

/** What pets shoot. */
const shot: ComponentData['assets'] = {
  projectile: { kind: 'prefab', path: 'effect/pet/shot' },
  effect: { kind: 'prefab', path: 'effect/part/hit_magic' },
};

/** Monsters that stand where they are. */
const PROPS = new Set(['jar', 'crate']);

/** Flies off a prop that is hit. */
const splinters: ComponentData['assets'] = { gunziEffect: { kind: 'prefab', path: 'effect/part/hit' } };

/** Bosses that the mode of their fight lets rise again. */
const RISING = new Set(['kraken', 'unicorn']);

/**
 * The prefabs by which the game asks for models: `model/pet/fox` to be looked at, and `hero/`, `monster/` and `pet/`
 * with all that a unit of a fight needs.
 */
export function modelPrefabs(models: Readonly<Record<string, ModelData>>): Record<string, PrefabData> {
  const roots: PrefabRoots = {};
  for (const [path, { size }] of Object.entries(models)) {
    const [, kind, name] = path.split('/') as [string, string, string];
    const figure: ComponentData = {
      type: 'ModelView',
      assets: { model: { kind: 'model', path } as AssetRef },
    };
    const dress: ComponentData[] = kind === 'hero' ? [{ type: 'ModelObject' }] : [];
    const rest: ComponentData[] =
      kind === 'hero' ? [{ type: 'ModelIdleState', refs: { skelAnim: [0, 0] } }] : [];
    roots[path] = { size, anchor: [0.5, 0], components: [figure, ...dress, ...rest] };

    const unit = unitOf(kind, name);
    if (!unit) continue;
    const isPet = kind === 'pet';
    const marks = { type: isPet ? 'PetFrameEvent' : 'FrameEvent' };
    const refs: ComponentData['refs'] = {
      skeletalAnimation: [1, 0],
      ...(isPet ? { gongjian: [2] } : { collider: [0, 1] }),
    };
    const assets = isPet ? shot : PROPS.has(name) ? splinters : undefined;
    roots[`${isPet || kind === 'hero' ? kind : 'monster'}/${name}`] = {
      components: [{ type: unit, refs, ...(assets && { assets }) }, ...(isPet ? [] : [bodyOf(size)])],
      children: [
        {
          name: 'figure',
          size,
          anchor: [0.5, 0],
          components: [figure, marks, ...dress],
          ...(isPet && { children: [muzzleOf(size)] }),
        },
      ],
    };
  }
  return prefabsOf(roots);
}

/** Where the shots of a pet begin: before its face. */
const muzzleOf = ([width, height]: readonly [number, number]): NodeData => ({
  name: 'gongjian',
  at: [Math.round(width * 0.35), Math.round(height * 0.45)],
});

function unitOf(kind: string, name: string): string | undefined {
  if (kind === 'hero') return Object.entries(HEROES).find(([start]) => name.startsWith(start))?.[1];
  if (kind === 'monster') return PROPS.has(name) ? 'StaticObject' : 'EnemyObject';
  if (kind === 'boss' && RISING.has(name)) return 'TaofaBossObject';
  return { boss: 'BossObject', pet: 'PetObject' }[kind];
}

/** What touches a unit touches its model, without what sticks out at the sides. */
function bodyOf([width, height]: readonly [number, number]): ComponentData {
  const radius = (width * 0.4) / FIELD_UNIT;
  const cylinder = Math.max(0, height / FIELD_UNIT - 2 * radius);
  return {
    type: 'CapsuleCollider',
    props: { radius, height: cylinder, offset: { x: 0, y: radius + cylinder / 2, z: 0 } },
  };
}

/** As much of the tables of the tower defence as its models show; absent without that feature. */
export interface DefenceTables {
  companionStarRef?: readonly { id: number; modle: string }[];
  companionlevelAttrRef?: readonly { companion: number; effect: readonly number[] }[];
  companionlevelSkillRef?: readonly { id: number; bullet?: string; hit?: string; show?: string }[];
  companionlevelMonster?: Readonly<Record<number, { modle: string }>>;
}

/** There the figures are smaller than in fights. */
const ON_THE_ISLAND = 0.62;

/** The pets and monsters of the tower defence, for its own bundle: `pet/fox`, `monster/goblin`. */
export function defencePrefabs(
  models: Readonly<Record<string, ModelData>>,
  { companionStarRef = [], companionlevelAttrRef = [], ...tables }: DefenceTables,
): Record<string, PrefabData> {
  const { companionlevelSkillRef = [], companionlevelMonster = {} } = tables;
  const roots: PrefabRoots = {};
  const figure = (path: string, scale: number) => ({
    name: 'figure',
    size: models[path]!.size,
    anchor: [0.5, 0] as [number, number],
    scale,
    components: [
      { type: 'ModelView', assets: { model: { kind: 'model', path, bundle: 'resources' } as AssetRef } },
    ],
  });
  const effect = (name: string | undefined, field: string) =>
    name && { [field]: { kind: 'prefab', path: `model/effect/${name}`, bundle: 'resources' } as AssetRef };

  const pets = new Map(companionStarRef.map(({ id, modle }) => [id, modle]));
  const skillsOf = new Map<string, Set<number>>();
  for (const { companion, effect: skills } of companionlevelAttrRef) {
    const name = pets.get(companion);
    if (name) skillsOf.set(name, new Set([...(skillsOf.get(name) ?? []), ...skills]));
  }
  for (const [name, skills] of skillsOf) {
    const path = `model/pet/${name}`;
    const shown = companionlevelSkillRef.filter(
      ({ id, bullet, hit, show }) => skills.has(id) && (bullet || hit || show),
    );
    roots[`pet/${name}`] = {
      components: [
        { type: 'TDHeroRes', props: { height: models[path]!.size[1] }, refs: { spine: [1, 0] } },
        ...shown.map(
          ({ id, bullet, hit, show }): ComponentData => ({
            type: 'TDSkillRes',
            props: { skillId: id, bscale: 0.6, hscale: 0.5, yscale: 0.7 },
            assets: {
              ...effect(bullet, 'attackEffect'),
              ...effect(hit, 'attackEffect1'),
              ...effect(show, 'attackEffect2'),
            },
          }),
        ),
      ],
      children: [figure(path, 1)],
    };
  }
  for (const { modle } of Object.values(companionlevelMonster)) {
    const path = [`model/monster/${modle}`, `model/boss/${modle}`].find(each => models[each]);
    if (!path) continue;
    const height = Math.round(models[path]!.size[1] * ON_THE_ISLAND);
    roots[`monster/${modle}`] = {
      components: [{ type: 'TDMonsterCtrl', props: { height }, refs: { spine: [1, 0] } }],
      children: [figure(path, ON_THE_ISLAND)],
    };
  }
  return prefabsOf(roots);
}
