import { resources } from '#engine/bundles';
import { instantiate, type Prefab } from '#engine/prefab';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { type FSkillData, SkillType } from '../units/casts/f-skill-data';
import { FSkillRes } from './f-skill-res';

/** Skills whose effects are loaded before the fight begins; those of others come with their first use. */
const preloaded: readonly number[] = [
  SkillType.active,
  SkillType.career,
  SkillType.weapon,
  SkillType.followUp,
];

/** Stands for a set that is on its way. After a failure it stays: the name is not tried again in this fight. */
const LOADING = 'temp';

type Entry = FSkillRes | typeof LOADING | null;

const isLoaded = (entry: Entry | undefined): entry is FSkillRes => !!entry && entry !== LOADING;

/** The effect sets of one fight, by the names that skills give them. */
export class FSkillCache {
  /** Nothing once the fight is over. */
  cacheMap: Map<string, Entry> | null = new Map();

  #loads = 0;

  /** Holds exactly what these skills need, of the kinds that are loaded beforehand. The last call counts. */
  async load(skills: readonly FSkillData[]): Promise<void> {
    const turn = ++this.#loads;
    const wanted = new Map<string, Entry>();
    for (const skill of skills) {
      const name = skill.__skill.specialEffects;
      if (!preloaded.includes(skill.__skill.type) || wanted.has(name)) continue;
      wanted.set(name, await this.loadSkill(skill));
    }
    const held = turn === this.#loads ? this.cacheMap : null;
    for (const [name, entry] of wanted) {
      // It may have come by another way as well, or too late.
      const now = this.cacheMap?.get(name);
      if (now === entry) continue;
      if (held && !now) continue;
      release(entry);
      if (now) wanted.set(name, now);
    }
    if (!held) return;
    for (const [name, entry] of held) if (!wanted.has(name)) release(entry);
    this.cacheMap = wanted;
  }

  /** For skills of units that join later. */
  async addSkill(skills: readonly FSkillData[]): Promise<void> {
    for (const skill of skills) this.#keep(skill.__skill.specialEffects, await this.loadSkill(skill));
  }

  /** Nothing while the set is on its way. */
  getSkillRes(skill: FSkillData): FSkillRes | null {
    const entry = this.cacheMap?.get(skill.__skill.specialEffects);
    if (isLoaded(entry)) return entry;
    if (entry !== LOADING && this.cacheMap) {
      this.cacheMap.set(skill.__skill.specialEffects, LOADING);
      void this.addBossSkill(skill);
    }
    return null;
  }

  async loadSkill(skill: FSkillData): Promise<Entry> {
    const { specialEffects: name, Id } = skill.__skill;
    const known = this.cacheMap?.get(name);
    if (known) return known;
    const set = await this.loadSet(effectPath(name), Id);
    return set instanceof Error ? null : set;
  }

  async addBossSkill(skill: FSkillData): Promise<void> {
    const { specialEffects: name, Id } = skill.__skill;
    const set = await this.loadSet(effectPath(name), Id);
    if (set && !(set instanceof Error)) this.#keep(name, set);
  }

  /** Two ways may bring the same set: the first one stays. */
  #keep(name: string, entry: Entry): void {
    const known = this.cacheMap?.get(name);
    if (!this.cacheMap || isLoaded(known)) {
      if (entry !== known) release(entry);
    } else this.cacheMap.set(name, entry);
  }

  peek(path: string): FSkillRes | null {
    const entry = this.cacheMap?.get(path);
    return isLoaded(entry) ? entry : null;
  }

  /** For a set that belongs to no skill; it is kept by its path. */
  async addSet(path: string): Promise<FSkillRes | Error | null> {
    const set = this.peek(path) ?? (await this.loadSet(path));
    if (set instanceof Error) return set;
    this.#keep(path, set);
    return this.peek(path);
  }

  /** Nothing when the fight has ended meanwhile. */
  async loadSet(path: string, skillId = 0): Promise<FSkillRes | Error | null> {
    const prefab = await resources.load('prefab', path);
    if (prefab instanceof Error) return prefab;
    if (this.cacheMap) return makeSet(prefab, skillId);
    resources.release(prefab);
    return null;
  }

  destroy(): void {
    for (const entry of this.cacheMap?.values() ?? []) release(entry);
    this.cacheMap = null;
  }
}

/** Of the quality that the player has chosen. */
export const effectPath = (name: string): string => `${DRD.effect.skillPath}${name}${playerData.modelLevel}`;

function makeSet(prefab: Prefab, skillId: number): FSkillRes | null {
  const set = instantiate(prefab).getComponent(FSkillRes);
  if (!set) return null;
  set.skillId = skillId;
  set.prefab = prefab;
  prefab.addRef();
  return set;
}

function release(entry: Entry): void {
  if (!isLoaded(entry)) return;
  entry.clear();
  entry.prefab?.decRef();
  entry.node.destroy();
}
