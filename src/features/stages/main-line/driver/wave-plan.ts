import type { Arrival } from '../../fight/arrivals';

/** A monster that a wave still has to bring. */
export interface ComingMonster extends Arrival {
  /** What it carries; 1 is what all others carry. */
  dropId: number;
  /** It belongs to an elite wave. */
  xxe: boolean;
}

export interface WaveSetting {
  stageId: number;
  chapterId: number;
  /** Monsters of a usual wave of this stage, and their level. */
  monsterCount: number;
  monsterLv: number;
  /** Waves that are cleared. */
  baseCampIndex: number;
  isBossDue: boolean;
  candidates: readonly number[];
  /** Kinds of drops, and how many monsters are still to carry each; what is planned is taken off. */
  dropCounts: Record<number, number>;
  /** Monsters that carry a kind, where not the usual ones do. */
  carriersOf(dropId: number): readonly number[] | undefined;
  /** From 0 up to, but not, 1. */
  random(): number;
}

export const USUAL_DROP = 1;

/** Up to this stage all monsters of a wave come. Later fewer do, each of them stronger. */
const LAST_WHOLE_STAGE = 10_100;
const USUAL_SIZE = 7;
const ELITE_SIZE = 2;
/** From this chapter on there are more elite monsters. */
const CROWDED_CHAPTER = 10;
const MOST_HEALTH = 3;

function sizeOf(setting: WaveSetting, isElite: boolean): number {
  const { stageId, chapterId, monsterCount, random } = setting;
  if (stageId <= LAST_WHOLE_STAGE) return monsterCount;
  const elites = chapterId >= CROWDED_CHAPTER ? 3 + Math.floor(random() * 2) : ELITE_SIZE;
  return Math.min(isElite ? elites : USUAL_SIZE, monsterCount);
}

/** Nothing once all that boxes held is taken. */
function takeDrop({ dropCounts, random }: WaveSetting): number | undefined {
  const kinds = Object.keys(dropCounts).map(Number);
  const kind = kinds[Math.floor(random() * kinds.length)];
  if (kind === undefined) return undefined;
  const left = (dropCounts[kind] ?? 0) - 1;
  if (left > 0) dropCounts[kind] = left;
  else delete dropCounts[kind];
  return kind;
}

/** Every second wave is one of few strong monsters, or by chance while the boss waits. */
export function planWave(setting: WaveSetting): ComingMonster[] {
  const { monsterCount, monsterLv, baseCampIndex, isBossDue, random } = setting;
  const isElite = isBossDue ? random() < 0.5 : baseCampIndex % 2 === 1;
  const size = sizeOf(setting, isElite);
  const hpb = Math.min(MOST_HEALTH, 1 + (monsterCount - size) / size);
  return Array.from({ length: size }, () => {
    const kind = takeDrop(setting);
    const candidates = (kind && setting.carriersOf(kind)) || setting.candidates;
    const id = candidates[Math.floor(random() * candidates.length)] ?? 0;
    return { id, lv: monsterLv, dropId: kind ?? USUAL_DROP, hpb, xxe: isElite };
  });
}
