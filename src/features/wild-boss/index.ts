// Bosses that many fight at once, who take them from each other. On the screen: 野外首领.

import { gameApi, outcomeOf, replyOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import type { SubscribeType } from '#state/public-def/subscriptions';
import { sysData } from '#state/sys-data';
import { BossApi } from './boss-api';
import { BossFault } from './faults';
import { openBossHub } from './hub/open-hub';
import { WildBossViewType } from './hub/wild-boss-view-type';
import { SysWildBoss } from './sys-wild-boss';
import { awardCounts, WildBossStateData } from './wild-boss-state-data';

/** Of the ownerships that are left today. */
const LEFT = '#3f8f2f';
const NONE = '#d0482f';

/** A followed boss is back, or has fallen until some time. */
function heard({ type = 0, id = 0, time = 0 }: { type?: number; id?: number; time?: number }): void {
  const { wildBossData } = playerData;
  const entry = wildBossData.serverBossMap.get(id);
  // Stored before the dot is announced, since dots are worked out from this map. A push without a
  // time counts as 0, meaning the boss is there; an id without an entry changes nothing here.
  if (entry) entry.reviveTime = time;
  tellRed(RedPointType.wildBoss);
  // A fall moves the dot alone; a return is also announced, unless the player is on a boss map.
  if (time === 0 && !wildBossData.isInBossMap)
    overallEventTarget.emit('Subscribe', { type: type as SubscribeType, id });
}

/** What others have done meanwhile is not known, nor whether the place is still there. */
async function returned(): Promise<void> {
  const { wildBossData } = playerData;
  await wildBossData.getAllOpenLayerBoss();
  // Read after the wait, as the player may have left the room by then.
  const { room } = wildBossData;
  if (!room) return;
  // Entering the same boss again tells how things stand. A reply brings the room up to date, and a
  // refusal other than `inside` puts the player out, with the first argument saying whether he has
  // fallen. Any other outcome leaves the room as it is.
  const result = await gameApi.bossApi.crosswildBossHandlerenter(room.row.id, 0);
  const reply = replyOf(result);
  const { errorCode } = result.data ?? {};
  if (reply) room.rejoin({ ...reply, players: reply.players ?? [] });
  // Who has never been out is refused as well, and stays.
  else if (outcomeOf(result) === 'refused' && errorCode !== BossFault.inside)
    overallEventTarget.emit('onWildBossKick', errorCode === BossFault.fallen, true);
}

export default feature({
  player: { wildBossData: WildBossStateData },
  tables: { sysWildBoss: SysWildBoss },
  requests: { bossApi: BossApi },
  pushes: {
    onWildBossEnter: player => overallEventTarget.emit('WildBossEnter', player),
    onWildBossFight: blow => overallEventTarget.emit('WildBossFight', blow),
    onWildBossQuit: ({ playerId = 0 }) => overallEventTarget.emit('WildBossQuit', playerId),
    onWildBossUpdate: ({ list = [] }) => overallEventTarget.emit('WildBossUpdate', list),
    // Goes straight to the map of the current room, and is dropped when there is no room or no
    // record.
    onWildBossBeFight: ({ record }) =>
      record && void playerData.wildBossData.room?.mapController.onWildBossBeFight(record),
    // The second argument is false here and true when `returned` sends the same event.
    onWildBossKick: () => overallEventTarget.emit('onWildBossKick', false, false),
    onSubscribe: heard,
    onDailyClear: () => playerData.wildBossData.renew(),
  },
  dots: {
    // The same two conditions make the dot on the hub's main tab, so both places must change
    // together.
    [Functions.WILD_BOSSES]: () => {
      const { wildBossData } = playerData;
      return wildBossData.checkWildBossRedCondition() || wildBossData.checkWildBossFullAwardCount();
    },
  },
  opens: { [Functions.WILD_BOSSES]: bossId => openBossHub(Number(bossId ?? 0), WildBossViewType.WILD) },
  hubModes: {
    [FbId.wildBoss]: {
      tries: () => ({
        left: awardCounts().owner,
        of: sysData.sysWildBoss.wildBossMainConfig.wildBossOwnership,
      }),
      progress: () => {
        const { owner } = awardCounts();
        const { wildBossOwnership } = sysData.sysWildBoss.wildBossMainConfig;
        // Shows what is left, not what is used: 2 of 3 gives 2/3 in the colour LEFT, and 0 turns
        // to NONE.
        return `归属：<color=${owner > 0 ? LEFT : NONE}>${owner}</color>/${wildBossOwnership}`;
      },
      // Takes the rewards of the first boss on the highest open layer, or of layer 1 when none is
      // open. The third value of a reward, which marks it as uncertain, is dropped.
      rewards: () =>
        (
          sysData.sysWildBoss.getWildBossConfigByLayer(
            Math.max(1, playerData.wildBossData.getMaxOpenLayer()),
          )?.[0]?.ownerReward ?? []
        ).map(([itemId, amount]) => [itemId, amount] as const),
    },
  },
  atHome: { [Functions.WILD_BOSSES]: () => playerData.wildBossData.getAllOpenLayerBoss() },
  returned,
});
