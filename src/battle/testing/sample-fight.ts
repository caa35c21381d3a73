/*
 * Builds fights that tests can run without a browser or real pictures. `prepare` serves a bundle
 * from memory and fills the shared `sysData` with real tables and small substitutes; it has to run
 * before anything is loaded. `startSampleFight` does so itself, then loads a field, heroes and
 * pets, and hands the field back running. Waiting goes through `arrived`, which keeps the game
 * stepping until a load has settled.
 */
import { readFileSync } from 'node:fs';
import '#engine/components';
import { type BundleSource, memorySource, setBundleSource } from '#engine/bundle-source';
import { game } from '#engine/game';
import type { PrefabData } from '#engine/prefab-data';
import { registerComponents } from '#engine/registry';
import type { FighterRecord } from '#messages/records/fight-record';
import { plugIn } from '#state/feature';
import { ModelObject } from '#state/model-object';
import { type Ports, usePorts } from '#state/ports';
import { PrefabManage } from '#state/prefab-manage';
import { sysData } from '#state/sys-data';
import { modelPrefabs } from '../../../tools/art/model-prefabs';
import { loadModels, modelPictures } from '../../../tools/art/models';
import { fightEffects } from '../../../tools/fight/effects';
import { fieldAround } from '../../../tools/fight/field';
import { readTables } from '../../../tools/tables/read-tables';
import { BattleResult, type FF } from '../field/ff';
import { ffManage } from '../field/ff-manage';
import { loadEffects } from '../field/preload';
import { SkillTables } from '../field/skill-tables';
import { SysMonster } from '../field/sys-monster';
import { battle } from '../index';
import type { CObject } from '../units/c-object';

const tables = readTables();

/** By career, from 1: sword, magic, gun. The first role of each, and its model. */
const roles = [0, 1, 11, 20];
const heroes = ['', 'jian', 'fashi', 'qiang'];

/** The bundle of a real build as far as fights need it, without a single pixel. */
function files(): Record<string, string> {
  const models = loadModels();
  const fields = Object.fromEntries(
    ['jjcFight', 'jarFight'].map(name => [`fight/${name}`, fieldAround(name)]),
  );
  // These prefabs consist of a bare root node, enough to be loaded by name.
  const unseen = ['skill_hit', 'stats_view', 'monster_bubble'].map(name => `view/home/battle/${name}`);
  const prefabs: Record<string, PrefabData> = {
    ...modelPrefabs(models),
    ...fightEffects(),
    ...fields,
    ...Object.fromEntries(unseen.map(name => [name, { name, root: { name } }])),
  };
  // The path is relative to the working directory, so tests have to start from the project's root.
  const sounds = Object.keys(JSON.parse(readFileSync('assets/sounds/effects.json', 'utf8')));
  // All pictures share this one frame, since only their names have to be found.
  const frame = { x: 0, y: 0, w: 1, h: 1, width: 1, height: 1 };
  const framesOf = (names: readonly string[]) => Object.fromEntries(names.map(name => [name, frame]));
  const atlas = (names: readonly string[]) => [{ image: 'page', frames: framesOf(names) }];
  // Paths here must match the keys returned below: `fight/jjcFight` points to
  // `prefabs/fight/jjcFight`, whose content is stored as `resources/prefabs/fight/jjcFight`.
  const index = {
    prefabs: Object.fromEntries(Object.keys(prefabs).map(path => [path, `prefabs/${path}`])),
    models: Object.fromEntries(Object.keys(models).map(path => [path, path])),
    atlases: atlas(['scene/meadow', ...modelPictures(Object.values(models))]),
    audio: Object.fromEntries(sounds.map(name => [`sound/${name}`, { file: name, length: 0.2 }])),
  };
  return {
    'main/index.json': JSON.stringify({ atlases: atlas(['kit/white']) }),
    'resources/index.json': JSON.stringify(index),
    ...mapEntries(prefabs, path => `resources/prefabs/${path}`),
    ...mapEntries(models, path => `resources/${path}`),
  };
}

const mapEntries = (record: Readonly<Record<string, object>>, place: (key: string) => string) =>
  Object.fromEntries(Object.entries(record).map(([key, value]) => [place(key), JSON.stringify(value)]));

/**
 * Built by the first `prepare` and reused by later ones, as it does not change between fights.
 */
let bundles: BundleSource | undefined;

export function prepare(): void {
  bundles ??= memorySource(files());
  setBundleSource(bundles);
  // Components and the feature are registered once, however often tests call `prepare`. The tables
  // further down are replaced at each call.
  if (!sysData.isPlugged('sysMonster')) {
    registerComponents({ ModelObject, PrefabManage });
    plugIn(battle);
  }
  const looks = {
    // The id is used as a career: 2 gives the model `fashi`.
    findExteriorRefById: (id: number) => ({ model: heroes[id] }),
    getExteriorRefData: () => undefined,
    attrConfigRef: tables.attrConfigRef,
  };
  const careers = {
    findByIdList: (role: number) => {
      // Role 11 has index 2, hence attacks 2001 and 2002 and career skill 2099. A role that is not
      // listed gives index -1 and negative ids, so fighters must use the roles above.
      const career = roles.indexOf(role);
      const first = 1000 * career;
      return { attack: [first + 1, first + 2], careerSkill: first + 99, clothes: [0, 0, career] };
    },
    getPVPrectify: () => 3,
    PVPrectify2: [{ value: 1 }, { value: 0.5 }],
  };
  const companions = {
    findById: (id: number) => tables.companionStarRef.find(row => row.id === id),
    getNowAnyAttr: () => ({ injury: 40_000, atkSpeed: 100_000 }),
    textInterval: [10, 20],
  };
  Object.assign(sysData, {
    sysMonster: new SysMonster(tables),
    sysSkill: new SkillTables(tables),
    sysHero: careers,
    sysEquip: looks,
    sysPet: companions,
  });
  const viewManage = { startShortLoad() {}, endShortLoad() {} };
  // Just these three ports exist; the cast hides from the type checker that the others are
  // undefined.
  usePorts({ gameVersion: '', viewManage, loadMainScene: async () => true } as unknown as Ports);
}

/** A hero with five skills of his career and a pet. */
export function sampleFighter(id: number, career: number, more: Partial<FighterRecord> = {}): FighterRecord {
  // For career 2 these are skills 2101, 2103, 2105, 2107 and 2112.
  const skills = [1, 3, 5, 7, 12].map(n => ({ id: 1000 * career + 100 + n, value: 5, valueEx: 1, type: 1 }));
  // Spread after the inborn attributes, so these values win where both name the same key.
  const attrs = { 1: 1000, 2: 60_000, 3: 200, 14: 20_000, 15: 10_000, 27: 15_000, 28: 15_000 };
  // `more` replaces whole fields: passing `attrs` drops the inborn values and the ones above
  // instead of adding to them.
  return {
    id,
    name: `勇者${id}`,
    level: 30,
    role_type: roles[career]!,
    fightScore: '10000',
    attrs: { ...Object.fromEntries(tables.attrConfigRef.inborn), ...attrs },
    skills,
    companions: [{ id: 11_001 + 100 * career, type: 1, value: 1 }],
    buffs: [],
    ...more,
  };
}

/** Skills of many stars lay the most buffs. */
export function veteran(id: number, career: number): FighterRecord {
  const fighter = sampleFighter(id, career);
  return { ...fighter, skills: fighter.skills?.map(skill => ({ ...skill, valueEx: 5 })) };
}

/** Lets frames pass until what was asked for has come. */
export async function arrived<T>(loading: Promise<T>): Promise<T> {
  let isDone = false;
  const end = () => {
    isDone = true;
  };
  // Failure ends the wait as well; returning `loading` afterwards passes the error on to the
  // caller.
  loading.then(end, end);
  while (!isDone) {
    game.step(1 / 60);
    // Gives pending promises and I/O a turn between frames; a loop of steps alone would never let
    // `isDone` change. A promise that never settles keeps this going without end.
    await new Promise(setImmediate);
  }
  return loading;
}

/** Three heroes with pets on each side, ready to fight, nobody watching. */
export async function startSampleFight(seed: number): Promise<FF> {
  prepare();
  game.loadScene('fight');
  const field = await arrived(ffManage.loadFF('fight/jjcFight'));
  field.isWatched = false;
  field.fType = 2;
  const load = async (role: number, isRight: boolean) => {
    // Ids must differ between the sides: the left has 1 to 3, the right 4 to 6.
    const fighter = veteran(role + (isRight ? 3 : 0), role);
    const unit = await arrived(ffManage.loadRole(field, fighter, undefined, isRight));
    unit.pet = await arrived(ffManage.loadPet(fighter));
    // The sides mirror each other in x: role 1 stands at -2 or 2, role 3 at -4 or 4, and z runs
    // from -1 to 1.
    unit.node.setPosition(isRight ? role + 1 : -role - 1, 0, role - 2);
    unit.setLR(!isRight);
    return unit;
  };
  const left: CObject[] = [];
  const right: CObject[] = [];
  // Units load one after another, so their order is the same in each run.
  for (const role of [1, 2, 3]) {
    left.push(await load(role, false));
    right.push(await load(role, true));
  }
  await arrived(loadEffects(field, [...left, ...right]));
  field.setAB(left[0]!, left, right);
  game.scene.addChild(field.node);
  game.step(1 / 60);
  // Seeded after loading and the first frame, so that random numbers drawn until then cannot
  // change the fight. Equal seeds depend on this order.
  field.seed(seed);
  field.pause = false;
  return field;
}

/**
 * `darw` counts as still running, so a loop on this needs some other result or a limit of its own.
 */
export const isOver = (field: FF): boolean => field.battleResult !== BattleResult.darw;
