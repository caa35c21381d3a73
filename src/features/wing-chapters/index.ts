// Maps with events, where wings come from. On the screen: 翼之秘境; in messages: wingChapter.

import { tellRed } from '#state/dots';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { SysWingLevel } from './sys-wing-level';
import { WingLevelData } from './wing-level-data';

function pointsLeft(): string {
  const { bag, wingLevelData } = playerData;
  if (!wingLevelData.isPassedAllNormalFb()) return '';
  const { exploreNum } = sysData.sysWingLevel.LevelConfigRef;
  return `探索点：${bag.getAmount(ItemIdStatic.ItemWingChapterExplore)}/${exploreNum}`;
}

async function fetchPoints(): Promise<void> {
  const { wingLevelData } = playerData;
  if (wingLevelData.needCheckLastTime()) await wingLevelData.requestFindPoint();
}

async function fetchChapters(): Promise<void> {
  await fetchPoints();
  await playerData.wingLevelData.requestChapterList();
  tellRed(RedPointType.home);
}

/** For the next chapter that he has not finished; the last one begins anew by itself. */
function nextRewards(): readonly ItemPair[] {
  const { chapters } = sysData.sysWingLevel;
  const next = chapters.find(({ id }) => !playerData.wingLevelData.isPassed(id));
  const [awardId = 0] = (next ?? chapters.at(-1))?.award2[0] ?? [];
  return sysData.sysWingLevel.getAwardConf(awardId)?.award ?? [];
}

export default feature({
  player: { wingLevelData: WingLevelData },
  tables: { sysWingLevel: SysWingLevel },
  hubModes: {
    [FbId.reborn]: {
      progress: pointsLeft,
      rewards: nextRewards,
      note: pointsLeft,
      refill: {
        title: '探索点恢复',
        next: () => playerData.wingLevelData.nodeLastTime,
        fetch: () => playerData.wingLevelData.requestFindPoint(),
      },
    },
  },
  dots: { [Functions.WING_CHAPTERS]: () => playerData.wingLevelData.hasRed() },
  atHome: { [Functions.WING_CHAPTERS]: fetchChapters },
  // Answers to events may have been lost: the map shows what has come of them.
  async returned() {
    await fetchPoints();
    await playerData.wingLevelData.reload();
  },
});
