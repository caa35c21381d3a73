import { expect } from 'vitest';
import { totalsOf } from '#server/attributes';
import { features } from '#server/features/index';
import type { Player } from '#server/players';
import { passedNodes, rows as wingChapters } from '#server/wing-chapters';
import type { StatsEntry } from '#state/attr-record';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import type { Play } from './bench';

const valuesOf = (stats: readonly StatsEntry[]) => Object.fromEntries(stats.map(({ id, num }) => [id, num]));

/** What the client believes of the player's things is what the server has. Each feature adds its own. */
export function expectAgreement({ player }: Play): void {
  const { attr, awakenData, bag, equip, role, skill, pet, talant } = playerData;
  expect(bag.bagdata).toEqual(player.items);
  const places = (equips: readonly { id?: number; slot?: number }[]) =>
    equips.map(({ id, slot }) => `${id}: ${slot}`).sort();
  expect(places([...equip.getEquipSlot0(), ...equip.getEquipSlot1()])).toEqual(places(player.equips));
  const looksOf = ({ name, sex, head, equipSkinSet }: Player['info']) => [name, sex, head, equipSkinSet];
  expect(looksOf(role._roleData)).toEqual(looksOf(player.info));
  const { boxLevel, boxUpStage, level, titleLevel, taskStatus, stageId, stageBoss } = player.info;
  const growth = { boxLevel, boxUpStage, level, titleLevel, taskStatus };
  expect(role._roleData).toMatchObject({ ...growth, stageId, stageBoss });
  expect({ ...role._roleData.copyLevel }).toEqual({ ...player.info.copyLevel });
  const { levels, stars, groups, group } = player.skills;
  expect(skill.skilldata).toMatchObject({ skillIdLvs: levels, skillIdStar: stars, skillGroupId: group });
  expect(JSON.parse(skill.skilldata.allGroup)).toEqual(groups);
  const { copyLevel, copyChapter } = player.info;
  expect({ ...role._roleData.copyLevel }).toEqual({ ...copyLevel });
  expect({ ...role._roleData.copyChapter }).toEqual({ ...copyChapter });
  const { addAttr, adCount } = playerData.dungenAttrData;
  if (addAttr) expect([{ ...addAttr }, adCount]).toEqual([player.trial.bonuses, player.trial.videos]);
  if (attr.isCurrent) {
    const totals = totalsOf(player, features);
    expect([valuesOf(attr.getStatsList()), attr.getFightScore()]).toEqual([totals.attr, totals.fightScore]);
  }
  const { activityRechargeData, onlineData, sequenceGiftData } = playerData;
  expect(activityRechargeData.continuousPay?.list ?? []).toEqual(player.continuousPay ?? []);
  expect(onlineData.rewardTime ?? 0).toBe(player.lottery?.rewardTime ?? 0);
  for (const { groupId = 0, gets = [] } of sequenceGiftData.giftGroupInfos.groups ?? [])
    expect(gets).toEqual(player.sequenceGifts?.[groupId]?.taken);
  const { limit, total, items, adDraws } = player.purchases;
  const known = playerData.shop.shopdata;
  expect({ ...known.buyLimit }).toEqual(limit);
  expect({ ...known.buyTotal }).toEqual(total);
  expect([{ ...known.itemBuys }, { ...known.adDraws }]).toEqual([items, adDraws]);
  const { kaifuGiftPack, chongchiRewards } = playerData;
  expect([{ ...kaifuGiftPack }, chongchiRewards]).toEqual([player.growth.gifts, player.growth.stages]);
  const [firstCharge = 0, , isBought, ...claimedDays] = player.offers.first;
  if (isBought)
    expect(role._roleData.shouchong).toMatchObject({ 0: firstCharge, 2: 1, length: 3 + claimedDays.length });
  const { summonData } = playerData;
  for (const [type, { total, wish, taken, today }] of Object.entries(player.summons.pools)) {
    const pool = Number(type);
    const counts = [summonData.getSummonTotalCount(pool), summonData.getUsedDaySummonItemCount(pool)];
    expect(counts).toEqual([total, today.tickets]);
    expect(summonData.getSummonAdCount(pool)).toBe(today.ads);
    expect(summonData.getUsedFreeSummonCount(pool, 1)).toBe(today.free[1] ?? 0);
    expect(summonData.getSummonWishItems(pool).map(({ itemId }) => itemId)).toEqual(wish);
    expect(summonData.getAccSummonGetRewardList(pool)).toEqual(taken);
  }
  const { history, resets, stamps } = player.career;
  expect([playerData.getRoleId(), role.zhuanzhiList.length, role.resetStauts]).toEqual([
    ...[player.info.roleType, history.length, resets],
  ]);
  expect(Object.fromEntries((awakenData.awakenData?.infos ?? []).map(({ id, iLv }) => [id, iLv]))).toEqual(
    stamps,
  );
  const learnt = (talant.getData()?.infos ?? []).map(({ iType = 0, iPos = 0, iLv }) => [
    sysData.sysHero.findTalantId(iType, iPos)?.id,
    iLv,
  ]);
  expect(Object.fromEntries(learnt)).toEqual(player.talents);
  for (const upgrade of player.upgrades)
    expect({ rareRefresh: [], ...playerData.equipUpgrades.getUpgradeInfoByType(upgrade.type) }).toEqual(
      upgrade,
    );
  const { holyEquipData } = playerData;
  const { pieces, worn, levels: holyLevels, exps } = player.holy;
  const byKey = <T extends { id: number }>(list: readonly T[]) => list.toSorted((a, b) => a.id - b.id);
  expect(byKey(holyEquipData.getAllHolyBagList())).toEqual(byKey(pieces));
  const { equipDetail, lvDetail, expDetail } = holyEquipData.holyEquipData;
  expect([{ ...equipDetail }, { ...lvDetail }, { ...expDetail }]).toEqual([worn, holyLevels, exps]);
  expect(playerData.haloData.sHaloData).toEqual(player.halo);
  const { wingData } = playerData;
  const { wings } = player;
  expect(byKey(wingData.getAllWingBagList())).toEqual(byKey(wings.pieces));
  const wornIn = (scheme: number) => Object.values(wings.worn[scheme]!).filter(id => id > 0);
  for (const scheme of [1, 2, 3])
    expect(wingData.wornIn(scheme).map(({ id }) => id)).toEqual(expect.arrayContaining(wornIn(scheme)));
  const { useNormalId, fuseCount, collection } = wingData;
  expect([useNormalId, fuseCount, collection]).toEqual([wings.skin, wings.fuseCount, wings.collection]);
  const { refs_list, refs_slot_list, ...artifacts } = player.artifacts;
  expect(playerData.godEquip.sGodEquipData).toMatchObject(artifacts);
  expect([...playerData.godEquip.soulMap.values()]).toEqual(refs_list);
  expect([...playerData.godEquip.soulSlotMap.values()]).toEqual(refs_slot_list);
  expect(playerData.statueData.statueMsg).toEqual(player.statue);
  const { reliqueData: relics } = playerData;
  const { levels: slots, stars: relicStars, plans, plan, unlucky, score } = player.relics;
  expect([Object.fromEntries(relics.reliqueData.idLvs), relics.idStars]).toEqual([slots, relicStars]);
  expect([relics.allGroup, relics.reliqueData.setGroupId]).toEqual([plans, plan]);
  expect([relics.minCount, relics.score]).toEqual([unlucky, score]);
  const { fightList, bagSlotList, collectList, maxSlot } = playerData.soulSpriteData;
  const { fight, bag: seats, collected } = player.sprites;
  expect(fightList.filter(({ soulId }) => soulId > 0)).toEqual(fight.filter(({ soulId }) => soulId > 0));
  if (maxSlot > 0) {
    expect([bagSlotList, maxSlot]).toEqual([seats, seats.length]);
    expect(Object.fromEntries(collectList.map(({ soulId, status }) => [soulId, status]))).toEqual(collected);
  }
  const effects = Object.entries(player.collection.cards).map(([id, card]) => [Number(id), card.effect]);
  const { collectionMap } = playerData.collectionData;
  expect([...collectionMap].map(([id, card]) => [id, card.effect ?? 0]).sort()).toEqual(effects.sort());
  for (const [id, { level, star }] of Object.entries(player.collection.cards))
    expect(collectionMap.get(Number(id))).toMatchObject({ level, star });
  expect(Object.fromEntries(playerData.codex.levels)).toEqual(player.handbook);
  const { previews, levelRewards } = player;
  expect([playerData.systemForecast, playerData.levelWelfareData.gets]).toEqual([
    ...[previews.join(','), levelRewards],
  ]);
  const { chapterDetail } = playerData.wingLevelData;
  const chapter = wingChapters.getLevelConf(chapterDetail?.id ?? 0);
  const explored = player.wingChapters?.[chapter?.id ?? 0];
  if (chapter && explored) expect(chapterDetail).toMatchObject({ passNode: passedNodes(chapter, explored) });
  const { scheme, schemes } = player.pets;
  expect([pet.petdata.iCurScheme, pet.getIScheme().map(({ id }) => id)]).toEqual([scheme, schemes[scheme]]);
  const { cardList } = playerData.activityRechargeData;
  const counts = cardList.flatMap(({ cardId, buyCount }) => (buyCount ? [[cardId, buyCount]] : []));
  if (cardList.length > 0)
    expect(counts).toEqual(
      Object.entries(player.privileges).map(([id, card]) => [Number(id), card.buyCount]),
    );
}
