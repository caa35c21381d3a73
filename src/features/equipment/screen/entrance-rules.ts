/*
 * Works out what an entrance on the equipment screen shows for its feature: the function that
 * opens it, its dot and the picture of the piece in use. The rules sit in a table keyed by button
 * and keep no state, so `dot` and `look` read the player's data and the config tables anew at each
 * call. What comes from `holders()` and `tables()` is read with optional chaining, and a gap ends
 * as undefined: no dot from that check, no look from that feature. The helper `dot` ranks a plain
 * red above an upgrade.
 */
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { EquipButton, FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { PET_POOL } from '#ui/home/info/weak-guides';
import { holders, tables } from '../neighbours';

/** `up` alone means that something can only be raised. */
export interface Dot {
  /**
   * Also true when only an upgrade waits, so this field alone tells whether there is a dot.
   */
  red: boolean;
  up?: boolean;
}

/** What an entrance shows of its feature: the piece in use on the ground of its quality. */
interface EntranceLook {
  icon: string;
  /**
   * Left out where the feature gives a picture but no quality, as for relics.
   */
  quality?: number;
}

interface Rule {
  opens: FunctionOpenId;
  dot(): Dot;
  /**
   * Undefined when the player uses nothing of the feature or its config row is not found.
   */
  look(): EntranceLook | undefined;
}

const isOpen = (id: FunctionOpenId) => sysData.sysFuncOpen.IsOpenFunction(id);

/** An upgrade that waits alone looks different from everything else. */
const dot = (others: (boolean | undefined)[], upgrade = false): Dot => {
  // Undefined counts as nothing waiting. `[undefined, true]` with an upgrade gives red without
  // `up`; `[undefined, false]` with an upgrade gives both.
  const isRed = others.some(Boolean);
  return { red: isRed || upgrade, up: upgrade && !isRed };
};

/** By the button of the equipment screen. */
export const entranceRules: Partial<Record<EquipButton, Rule>> = {
  [EquipButton.Skill]: {
    opens: FunctionOpenId.openid_10030,
    dot() {
      if (!isOpen(FunctionOpenId.openid_10030)) return { red: false };
      // `False` set means that nothing waits. For the codex it is compared with `=== false`,
      // because a missing codex yields undefined, and a plain `!` would turn that into a red dot.
      const { used, up, star } = sysData.sysSkill.isRedTitle();
      const { codex, summonData } = holders();
      const others = [
        used,
        codex?.isRedTitle().False === false,
        summonData?.checkAllSummonRed(),
        playerData.skill.getAllRecommendRed(),
      ];
      return dot(others, up || star);
    },
    look() {
      const row = sysData.sysSkill.getSkillCfg(playerData.skill.getHighFightOnSkill());
      return row && { icon: DRD.icon.skillicon + row.icon, quality: row.equipQualityId };
    },
  },
  [EquipButton.Companion]: {
    opens: FunctionOpenId.openid_10050,
    dot: () => dot([!sysData.sysPet.isRedTitle().False, holders().summonData?.checkSummonRed(PET_POOL)]),
    look() {
      // Without a pet the lookup runs with id 0, and the look is undefined unless a row is found
      // for it.
      const row = sysData.sysPet.findById(playerData.getHeroPet()?.id ?? 0);
      return row && { icon: DRD.icon.peticon + row.icon, quality: row.quality };
    },
  },
  [EquipButton.Relique]: {
    opens: FunctionOpenId.relique,
    dot() {
      const relics = holders().reliqueData;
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
    look() {
      // The empty object lets the destructuring pass when there is no relic data or no picture.
      const { icon } = holders().reliqueData?.getReliqueIcon() ?? {};
      return icon ? { icon } : undefined;
    },
  },
  [EquipButton.Halo]: {
    opens: FunctionOpenId.openid_900001,
    dot() {
      const halo = holders().haloData;
      return dot([
        halo?.getUpLvRedPoint(),
        halo?.getRefineRedPoint(),
        halo?.getAllAdvRedPoint(),
        halo?.getAllEnhanceRedPoint(),
      ]);
    },
    look() {
      const { haloData } = holders();
      const icon = haloData?.getCurHaloIcon();
      // The icon decides whether there is a look; the row adds only the quality. A missing row
      // therefore still leaves the picture, without a quality.
      const row = tables().sysHalo?.getHaloAppearanceById(haloData?.sHaloData.use_m_id ?? 0);
      return icon ? { icon, quality: row?.quality } : undefined;
    },
  },
  [EquipButton.Wing]: {
    opens: FunctionOpenId.openid_1300001,
    dot() {
      const wings = holders().wingData;
      const others = [
        wings?.getAllSchemeEquipedRed(),
        wings?.getAllAdvRedPoint(),
        wings?.getAllSchemeHighQualityRed(),
        wings?.getFirstActiveSkinRedPoint(),
      ];
      return dot(others, wings?.getAllSchemeEquipedUpgradeRed());
    },
    look() {
      const { wingData } = holders();
      // When `wingData` is missing, the optional chain skips the argument as well, so
      // `useNormalId` is not read from undefined.
      const wing = wingData?.getEquipedWing(wingData.useNormalId);
      return wing && { icon: wing.res, quality: wing.quality };
    },
  },
  [EquipButton.wuhun]: {
    opens: FunctionOpenId.openid_1400001,
    dot() {
      const souls = holders().soulSpriteData;
      return dot([
        souls?.getAllCollectRedPoint(),
        souls?.getAllCallRedPoint(),
        souls?.getAllFightonRed(),
        souls?.getAllFightSlotRed(),
      ]);
    },
    look() {
      const soul = holders().soulSpriteData?.getFightSoulSprite();
      const row = soul && tables().sysSoulSprite?.getSoulSpriteCfg(soul.soulId);
      return row && { icon: DRD.icon.itemPath + row.icon, quality: row.quality };
    },
  },
  [EquipButton.HolyEquip]: {
    opens: FunctionOpenId.openid_1200001,
    dot() {
      const holy = holders().holyEquipData;
      // If the holder is missing, the second argument is undefined and falls back to the default
      // `false`, which keeps `up` a boolean.
      return dot([holy?.getAllHolyEquipRedPoint()], holy?.getAllHolyStrengthRedPoint());
    },
    look() {
      const piece = holders().holyEquipData?.getHolyEquipMaxScore();
      const row = piece && sysData.sysItem.getItemCfg(piece.equip_id);
      return row && { icon: DRD.icon.itemPath + row.icon, quality: row.quality };
    },
  },
  [EquipButton.GodEquip]: {
    opens: FunctionOpenId.godEquip,
    dot() {
      const artifact = holders().godEquip;
      // One result feeds both sides: `all` counts as a plain red, `rpUpgradeAll` as the upgrade.
      // If both are set, the plain red wins and `up` is false.
      const stones = artifact?.hasSoulRedPoint();
      const others = [artifact?.getUpgradeRedPoint(), artifact?.getAllGodEquipRed(), stones?.all];
      return dot(others, stones?.rpUpgradeAll);
    },
    look() {
      const artifact = holders().godEquip?.getGodEquipIcon();
      return artifact?.res ? { icon: artifact.res, quality: artifact.quality } : undefined;
    },
  },
  [EquipButton.collection]: {
    opens: FunctionOpenId.openid_1500001,
    dot: () => dot([holders().collectionData?.checkCollectionRed()]),
    look() {
      const piece = holders().collectionData?.getHightestCollection();
      const row = piece && tables().sysCollection?.collectionMap.get(piece.id);
      return row && { icon: DRD.icon.collection + row.icon, quality: row.quality };
    },
  },
};
