/*
 * Turns the state of a run into JSON texts, one per key, and types what comes back from them.
 * `saveRecord` calls `textOf` for each key and adds the fairies and the id counter that
 * `TFGameData` holds. Fields are picked by name, so a new one is not saved until it is listed
 * here.
 */
import type { TFGameSaveKey } from '../save-keys';
import type { RunInfo } from './run-info';
import type { TakenTerm } from './tf-fight-term-mgr';
import type { RunElf, TFSpriteData } from './tf-sprite-data';

/** The numbers of a run that the server keeps, in this order. */
const KEPT = [
  ...['chapter', 'wave', 'level', 'exp', 'refreshTime', 'advancedRefreshWave', 'gold', 'boots', 'adCount'],
  ...['refreshTermCount', 'getAllTermCount', 'damage', 'damgeRecord', 'spriteAddId', 'reviveTime'],
  ...['replayTime', 'termReviveTime', 'haloLv', 'haloLHTotalLv', 'mainlandIndex'],
] as readonly (keyof SavedInfo)[];

/**
 * `spriteAddId` goes along so that pieces made after loading get ids beyond those already given
 * out.
 */
export type SavedInfo = Omit<
  RunInfo,
  'hp' | 'maxHp' | 'shield' | 'maxShield' | 'maxExp' | 'maxLevel' | 'maxWave' | 'waveNum' | 'waveMaxNum'
> & { spriteAddId: number };

export type SavedPiece = Pick<TFSpriteData, 'id' | 'type' | 'level' | 'anchorIndex' | 'isTile' | 'shapeType'>;

/** What the texts of a run hold. */
export interface Saved {
  Info: SavedInfo;
  SpriteRef: Pick<RunElf, 'type' | 'lvAdvance' | 'maxLevel'>[];
  Sprite: SavedPiece[];
  Term: TakenTerm[];
}

/** Whatever the keys name has to be there. */
export interface RunState {
  info?: RunInfo;
  sprite?: readonly TFSpriteData[];
  term?: readonly TakenTerm[];
}

export function textOf(
  key: TFGameSaveKey,
  { info, sprite = [], term = [] }: RunState,
  refs: readonly RunElf[],
  spriteAddId: number,
): string {
  const texts = {
    // Without `info`, JSON drops the undefined values and leaves only `spriteAddId`, which
    // `hasFight` would still count as a run.
    Info: () =>
      Object.fromEntries(KEPT.map(name => [name, name === 'spriteAddId' ? spriteAddId : info?.[name]])),
    // `cfg` stays out: `setOnFightElfRefs` finds it again from `type` and `maxLevel`.
    SpriteRef: () => refs.map(({ type, lvAdvance, maxLevel }) => ({ type, lvAdvance, maxLevel })),
    Sprite: () =>
      sprite.map(({ id, type, level, anchorIndex, isTile, shapeType }) => ({
        id,
        type,
        level,
        anchorIndex,
        isTile,
        shapeType,
      })),
    Term: () => term.map(({ id, elfType, num }) => ({ id, elfType, num })),
  };
  return JSON.stringify(texts[key]());
}
