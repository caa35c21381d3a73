import type { Dot } from '#state/dots';
import { DRD } from '#state/drd';
import type { PieceInUse } from '#state/in-use';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';

// The ways from the equipment screen into features that are still to be written. Whoever writes one takes its lines
// from here into `dots` and `inUse` of the feature's own `index.ts`; nothing is added to this file.

const {
  relique: RELICS,
  openid_1400001: SOUL_SPRITES,
  openid_1500001: COLLECTION,
} = FunctionOpenId;

/** An upgrade that waits alone looks different from everything else. */
const dot = (others: (boolean | undefined)[], upgrade = false): boolean | 'up' =>
  others.some(Boolean) || (upgrade && 'up');

export const dots: Readonly<Record<number, Dot>> = {
  [RELICS]() {
    const relics = playerData.reliqueData;
    return dot([
      relics?.getCurGroupAllCanEquipRed(),
      relics?.getAdsRed(),
      relics?.getLuckyDrawRed(1),
      relics?.getLuckyDrawRed(2),
      relics?.getAllActiveReliqueCanUpRed(),
      relics?.getAllStarCanUpRed(),
      relics?.getOtherReliqueScoreRed(),
      relics?.getCurGroupAllHighRed(),
      relics?.getCurGroupAllNewRed(),
    ]);
  },
  [SOUL_SPRITES]() {
    const souls = playerData.soulSpriteData;
    return dot([
      souls?.getAllCollectRedPoint(),
      souls?.getAllCallRedPoint(),
      souls?.getAllFightonRed(),
      souls?.getAllFightSlotRed(),
    ]);
  },
  [COLLECTION]: () => dot([playerData.collectionData?.checkCollectionRed()]),
};

export const inUse: Readonly<Record<number, () => PieceInUse | undefined>> = {
  [RELICS]() {
    const { icon } = playerData.reliqueData?.getReliqueIcon() ?? {};
    return icon ? { icon } : undefined;
  },
  [SOUL_SPRITES]() {
    const soul = playerData.soulSpriteData?.getFightSoulSprite();
    const row = soul && sysData.sysSoulSprite?.getSoulSpriteCfg(soul.soulId);
    return row && { icon: DRD.icon.itemPath + row.icon, quality: row.quality };
  },
  [COLLECTION]() {
    const piece = playerData.collectionData?.getHightestCollection();
    const row = piece && sysData.sysCollection?.collectionMap.get(piece.id);
    return row && { icon: DRD.icon.collection + row.icon, quality: row.quality };
  },
};
