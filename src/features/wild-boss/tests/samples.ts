/*
 * Brings the views into states worth looking at, with invented fighters, awards and log entries.
 * The entries are keyed by path, and those that take a view fill it. players() feeds the room, the
 * preview and the log, so they agree on who is there. Some entries also write to playerData and
 * sysData, which are shared, so their effect outlasts the call.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { WildBossView } from '#features/wild-boss/hub/wild-boss-view';
import { WildBossViewType } from '#features/wild-boss/hub/wild-boss-view-type';
import { WildBossData } from '#features/wild-boss/room/wild-boss-data';
import type { WildBossMapView } from '#features/wild-boss/room/wild-boss-map-view';
import type { WildBossAwardView } from '#features/wild-boss/windows/wild-boss-award-view';
import type { WildBossPreview } from '#features/wild-boss/windows/wild-boss-preview';
import type { WildBossRebornView } from '#features/wild-boss/windows/wild-boss-reborn-view';
import type { WildBossRecordView } from '#features/wild-boss/windows/wild-boss-record-view';
import type { WildBossLogEntry, WildBossPlayer } from '#messages/records/wild-boss';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { SubscribeType, subscribeRemindId } from '#state/public-def/subscriptions';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';

const BOSS = 503;
const names = ['雷霆老王', '青柠', '追风少年', '月影', '小山', '云朵', '麦田守望者'];

/**
 * Damage falls as 362 million / (i + 1), so 362, 181, about 121 million and so on; the player's
 * 241 million lies between the first two. role_type cycles through 2, 11 and 20.
 */
function players(): WildBossPlayer[] {
  const { id } = playerData.getPlayerShow();
  const others = names.map((name, i) => ({
    showInfo: {
      id: 1001 + i,
      name,
      level: 60 - i,
      role_type: 2 + 9 * (i % 3),
      fightScore: '1284000',
    },
    totalDamage: 362_000_000 / (i + 1),
    life: 100_000 - 9000 * i,
    lifeTot: 100_000,
  }));
  const self = { showInfo: { ...playerData.getPlayerShow(), id }, totalDamage: 241_000_000 };
  return WildBossData.sortingPlayerData([...others, { ...self, life: 92_000, lifeTot: 100_000 }]);
}

/**
 * A function, so that sysData is read when a sample runs and not already on import.
 */
const row = () => sysData.sysWildBoss.getWildBossConfigById(BOSS)!;

const awards = [180130, 180240, 180001, 1006, 180002].map((itemId, i) => ({ itemId, amount: 1 + 12 * i }));

/**
 * The first six entries pair each type from 0 to 2 with both results; each entry is a minute older
 * than the one before.
 */
const log = (): WildBossLogEntry[] =>
  players().map(({ showInfo }, i) => ({
    showInfo,
    type: i % 3,
    lifePerc: 12_340 * (i + 1),
    lifePerc2: 45_200,
    result: i % 2,
    dt: getSecond() - 60 * i,
  }));

export default {
  'view/wild_boss/hub': async (view: WildBossView) => {
    own({ 1030: 2, 1032: 4 });
    playerData.role._roleData.level = 90;
    // Bosses whose id is divisible by 3 are still 754 seconds (12:34) away, and those of odd
    // layers have isSub set, so the list shows mixed states.
    for (const { id, layer } of sysData.sysWildBoss.wildBossConfigList)
      playerData.wildBossData.serverBossMap.set(id, {
        id,
        isSub: layer % 2,
        reviveTime: id % 3 === 0 ? getSecond() + 754 : 0,
        count: 12,
      });
    view.show();
    // Replaces the check for all functions, not just this one.
    sysData.sysFuncOpen.IsOpenFunction = () => true;
    view.bossReallyOpen = true;
    view.mainView.init(view, BOSS);
    view.flushWildBossView(WildBossViewType.WILD, true);
  },
  'view/wildboss_mine': (view: WildBossMapView) => {
    own({ 1030: 2, 1032: 4 });
    view.show();
    // The boss is shown at 62.4% of the life in its table row, and the wait for the next challenge
    // is already running.
    const life = row().life;
    view.init(row(), { players: players(), bossLife: 0.624 * life, bossLifeTot: life });
    view.wildBossTimer.setBossCDTimeDt();
  },
  'view/WildBossRebornView': (view: WildBossRebornView) => view.init('雷霆老王', 40, getSecond() + 24),
  'view/wildBossAwardView': (view: WildBossAwardView) =>
    view.init({ firstRewards: awards, rankRewards: awards.slice(2), killRewards: awards.slice(3) }, 1),
  'view/wild_boss/record': (view: WildBossRecordView) => {
    view.noThingTips.active = false;
    view.showEntries(log(), getSecond() - 130);
  },
  'view/wild_boss/preview': (view: WildBossPreview) => {
    view.init(BOSS, players());
    view.tabs[1]!.checked = true;
  },
  'view/wild_boss/reminders': () => {
    overallEventTarget.emit('Subscribe', { type: SubscribeType.homeRes, id: subscribeRemindId.idMine });
    overallEventTarget.emit('Subscribe', { type: SubscribeType.wildBoss, id: BOSS });
  },
} satisfies Samples;
