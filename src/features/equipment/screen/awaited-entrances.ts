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
  openid_900001: HALO,
  openid_1300001: WINGS,
  openid_1400001: SOUL_SPRITES,
  godEquip: ARTIFACT,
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
  [HALO]() {
    const halo = playerData.haloData;
    return dot([
      halo?.getUpLvRedPoint(),
      halo?.getRefineRedPoint(),
      halo?.getAllAdvRedPoint(),
      halo?.getAllEnhanceRedPoint(),
    ]);
  },
  [WINGS]() {
    const wings = playerData.wingData;
    const others = [
      wings?.getAllSchemeEquipedRed(),
      wings?.getAllAdvRedPoint(),
      wings?.getAllSchemeHighQualityRed(),
      wings?.getFirstActiveSkinRedPoint(),
    ];
    return dot(others, wings?.getAllSchemeEquipedUpgradeRed());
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
  [ARTIFACT]() {
    const artifact = playerData.godEquip;
    const stones = artifact?.hasSoulRedPoint();
    const others = [artifact?.getUpgradeRedPoint(), artifact?.getAllGodEquipRed(), stones?.all];
    return dot(others, stones?.rpUpgradeAll);
  },
  [COLLECTION]: () => dot([playerData.collectionData?.checkCollectionRed()]),
};

export const inUse: Readonly<Record<number, () => PieceInUse | undefined>> = {
  [RELICS]() {
    const { icon } = playerData.reliqueData?.getReliqueIcon() ?? {};
    return icon ? { icon } : undefined;
  },
  [HALO]() {
    const { haloData } = playerData;
    const icon = haloData?.getCurHaloIcon();
    const row = sysData.sysHalo?.getHaloAppearanceById(haloData?.sHaloData.use_m_id ?? 0);
    return icon ? { icon, quality: row?.quality } : undefined;
  },
  [WINGS]() {
    const { wingData } = playerData;
    const wing = wingData?.getEquipedWing(wingData.useNormalId);
    return wing && { icon: wing.res, quality: wing.quality };
  },
  [SOUL_SPRITES]() {
    const soul = playerData.soulSpriteData?.getFightSoulSprite();
    const row = soul && sysData.sysSoulSprite?.getSoulSpriteCfg(soul.soulId);
    return row && { icon: DRD.icon.itemPath + row.icon, quality: row.quality };
  },
  [ARTIFACT]() {
    const artifact = playerData.godEquip?.getGodEquipIcon();
    return artifact?.res ? { icon: artifact.res, quality: artifact.quality } : undefined;
  },
  [COLLECTION]() {
    const piece = playerData.collectionData?.getHightestCollection();
    const row = piece && sysData.sysCollection?.collectionMap.get(piece.id);
    return row && { icon: DRD.icon.collection + row.icon, quality: row.quality };
  },
};
