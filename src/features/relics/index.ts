// Runes that are worn in groups. On the screen: 符文; in messages: relique.

import { petBuffs } from '#features/pets/relic-change';
import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton, Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import type { PieceInUse } from '#state/slots/in-use';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { ReliqueApi } from './relique-api';
import { ReliqueData } from './relique-data';
import { DrawKind, type RelicRow } from './rows';
import { showRelic } from './show-relic';
import { SysRelique } from './sys-relique';

/**
 * These events carry no arguments, so a listener has to read the new state from playerData.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    GetReliqueSuceess: [];
    JumpGetReliqueEffect: [];
    ReliqueAllGroupInfo: [];
    ReliqueScoreRed: [];
  }
}

/**
 * Passes undefined through, so whoever wears nothing has no piece to show. It serves the player
 * himself and the others whose pieces are looked at.
 */
const lookOf = (row: RelicRow | undefined): PieceInUse | undefined =>
  row && { icon: DRD.icon.relique + row.icon, quality: row.quality };

// A function and not a finished list: returned replaces reliqueData as a whole, and the worn
// relics change, so the buffs must be read at the time of the call.
petBuffs.push(() => playerData.reliqueData.getBuff());

export default feature({
  player: { reliqueData: ReliqueData },
  tables: { sysRelique: SysRelique },
  requests: { reliqueApi: ReliqueApi },
  heroBuffs: () => playerData.reliqueData.getBuff(),
  dots: {
    [Functions.RELICS]() {
      if (!sysData.sysFuncOpen.IsOpenFunction(Functions.RELICS)) return false;
      const { reliqueData: relics, isReview } = playerData;
      const canDraw =
        relics.getAdsRed() ||
        relics.getLuckyDrawRed(DrawKind.one) ||
        relics.getLuckyDrawRed(DrawKind.five) ||
        relics.getOtherReliqueScoreRed();
      // During a review the draws raise no dot, while slots, levels and stars still do. For points
      // the test is the one that goes quiet after a visit to the draws.
      return (
        (canDraw && !isReview) ||
        relics.getCurGroupAllCanEquipRed() ||
        relics.getCurGroupAllHighRed() ||
        relics.getCurGroupAllNewRed() ||
        relics.getAllActiveReliqueCanUpRed() ||
        relics.getAllStarCanUpRed()
      );
    },
  },
  inUse: { [Functions.RELICS]: () => lookOf(playerData.reliqueData.getBestWorn()) },
  items: {
    [ItemType.ItemTypeRelique]: {
      // Gets the changes unfiltered; ReliqueData itself picks out gained relics that are not owned
      // yet.
      stored: changes => playerData.reliqueData.autoUnLockRelique(changes),
      present: itemId => viewManage.open(DRD.viewObject.reliqueBigReward, view => view.setData(itemId)),
    },
  },
  explains: {
    [ItemType.ItemTypeRelique]({ itemId }) {
      const { sysRelique } = sysData;
      showRelic(sysRelique.getReliqueTypeByItemId(itemId), sysRelique.getReliqueIdByItem(itemId));
    },
  },
  ofOthers: [
    {
      functionId: Functions.RELICS,
      place: 1,
      name: '符文',
      piece({ reliques = [] }) {
        // An id without a row drops out here, so the sort sees rows only. The higher quality wins,
        // then the higher id: ids 8 and 9 of equal quality give 9. An empty list ends as
        // undefined.
        const rows = reliques.flatMap(({ id = 0 }) => sysData.sysRelique.getReliqueCfg(id) ?? []);
        return lookOf(rows.sort((a, b) => b.quality - a.quality || b.id - a.id)[0]);
      },
      open({ reliques = [] }) {
        viewManage.open(DRD.viewObject.reliqueOtherView, view => view.initData(reliques));
      },
    },
  ],
  returned({ reliqueInfo }) {
    // The new object must be in place before the events, because listeners read playerData. The
    // check after it does not wait for its unlock request; when that is answered,
    // ReliqueAllGroupInfo goes out once more.
    playerData.reliqueData = new ReliqueData(reliqueInfo);
    playerData.reliqueData.checkReliqueNeedActive();
    for (const event of [
      'GetReliqueSuceess',
      'ReliqueAllGroupInfo',
      'ChangeFuncIcon',
      'ChangeBuffEffect',
    ] as const)
      overallEventTarget.emit(event);
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.Relique);
  },
});
