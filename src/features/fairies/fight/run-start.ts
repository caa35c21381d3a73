/*
 * Builds the state of a run by laying saved values over a full set of defaults, then works out
 * anew the limits that hang on level and chapter.
 */
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { GridPlaceHelper } from '../board/grid-place-helper';
import type { RunInfo } from '../state/run-info';
import type { SavedInfo } from '../state/save-texts';
import { refinedNow } from '../state/tf-sprite-data';

/** The numbers of a chapter that begins anew, or of one that goes on. */
export function initChapterInfo(chapter: number, saved?: SavedInfo): RunInfo {
  const { initialMana, energyMax, energyRecovery, energyCost } = sysData.sysHalo.haloParameter;
  const { haloElfExpRef, haloWaveRef } = sysData.sysTFGame;
  const fresh: RunInfo = {
    chapter,
    hp: 0,
    maxHp: 0,
    shield: 0,
    maxShield: 0,
    damage: 0,
    damgeRecord: {},
    exp: 0,
    maxExp: 0,
    level: 1,
    maxLevel: haloElfExpRef.length,
    wave: 1,
    maxWave: 0,
    waveNum: 0,
    waveMaxNum: 0,
    killNum: 0,
    gold: initialMana,
    boots: energyMax / 2,
    maxBoots: energyMax,
    addBootsCD: 1,
    addBootsNum: energyRecovery,
    useBootsCD: 0.1,
    useBottsNum: energyCost,
    refreshTime: 0,
    advancedRefreshWave: 0,
    adCount: 0,
    refreshTermCount: 0,
    getAllTermCount: 0,
    reviveTime: 0,
    replayTime: 0,
    termReviveTime: 0,
    haloLv: playerData.haloData.getNormalLv(),
    haloLHTotalLv: refinedNow(),
    mainlandIndex: GridPlaceHelper.centerIndex,
  };
  const { spriteAddId: _, ...kept } = saved ?? { spriteAddId: 0 };
  // Saved values win, the chapter included: with 2 passed in and 3 saved, the run is in 3.
  const info = { ...fresh, ...kept };
  // A copy of its own, so that writing to this record leaves the saved one as it was.
  info.damgeRecord = { ...info.damgeRecord };
  // Must follow the merge, since the merged level picks the row. Without a row, no finite exp
  // reaches the limit.
  info.maxExp = sysData.sysTFGame.getExpRef(info.level)?.exp ?? Number.POSITIVE_INFINITY;
  info.maxWave = haloWaveRef.get(info.chapter)?.length ?? 0;
  return info;
}
