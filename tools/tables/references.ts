import type { Configuration } from '#state/tables/configuration';

type Rows = Record<string, unknown>[];
type Table = keyof Configuration & string;

/** "table.field", and the field that must hold the same value in a row of the other table. A list holds several. */
export const references: [from: `${Table}.${string}`, to: `${Table}.${string}`][] = [
  ['itemRef.itemWay', 'itemWay.id'],
  ['itemRef.jump', 'itemWay.id'],
  ['itemRef.effectExtra.0', 'itemRef.id'],
  ['itemRef.sell.0', 'itemRef.id'],
  ['redPacketRewardsRef.rewardItem', 'itemRef.id'],
  ['itemWay.openId', 'FunctionOpenRef.refId'],
  ['dressTypeRef.tab', 'dressTabRef.id'],
  ['dressSumRef.default.0', 'itemRef.id'],
  ['windowsTipsRef.jump', 'FunctionOpenRef.refId'],
  ['lordLevelConfigRef.loseWindows', 'windowsTipsRef.refId'],
  ['windowsTipsRef.showRes', 'itemRef.id'],
  ['mainOpen1Ref.function', 'FunctionOpenRef.refId'],
  ['mainOpen2Ref.function', 'FunctionOpenRef.refId'],
  ['mainOpen2Ref.main', 'mainOpen1Ref.id'],
  ['mainOpen3Ref.function', 'FunctionOpenRef.refId'],
  ['mainOpen3Ref.main', 'mainOpen2Ref.id'],
  ['skillRef.buffId1', 'skillbuffRef.key'],
  ['skillRef.buffId2', 'skillbuffRef.key'],
  ['equipRef.type', 'equipPartRef.refId'],
  ['equipRef.quality', 'equipQualityRef.refId'],
  ['equipRef.sell.0', 'itemRef.id'],
  ['equipExteriorRef.type', 'equipPartRef.refId'],
  ['equipBoxRef.gid.0', 'itemRef.id'],
  ['equipIntensify.consume.0', 'itemRef.id'],
  ['equipIntensify.attr.0', 'attrRef.id'],
  ['equipRareRef.attr.0', 'attrRef.id'],
  ['equipComatRef.id', 'attrRef.id'],
  ['equipWashRef.attr.0', 'attrRef.id'],
  ['gemlvRef.refId', 'itemRef.id'],
  ['gemlvRef.type', 'equipPartRef.refId'],
  ['gemlvRef.attr.0', 'attrRef.id'],
  ['gemSuitRef.refId', 'equipPartRef.refId'],
  ['attrForeverRef.type', 'attrRef.id'],
  ['taskRef.rewards.0', 'itemRef.id'],
  ['titleRef.task', 'taskRef.taskid'],
  ['titleRef.award.0', 'itemRef.id'],
  ['titleRef.attr.0', 'attrRef.id'],
  ['lordLevelRef.boss.0', 'monsterRef.*.id'],
  ['lordLevelRef.award.0', 'itemRef.id'],
  ['lordLevelChapterRef.MonsterCamp2', 'monsterRef.*.id'],
  ['lordLevelChapterRef.awardShow', 'itemRef.id'],
  ['lordLevelChapterRef.idleDrop.0', 'itemRef.id'],
  ['lordLevelChapterRef.idleDrop1.0', 'itemRef.id'],
  ['lordLevelChapterRef.idleDrop2.0', 'itemRef.id'],
  ['roleRef.roleCareerRfid', 'roleCareerRef.id'],
  ['roleRef.clothes', 'equipExteriorRef.id'],
  ['roleRef.careerSkill', 'skillRef.Id'],
  ['roleRef.areaCareerSkill', 'roleRef.id'],
  ['roleRef.showCareer', 'roleRef.id'],
  ['roleRef.openTalentType', 'roleTalentTypeRef.id'],
  ['roleTalentLevelRef.id', 'roleTalentRef.id'],
  ['roleTalentLevelRef.consume.0', 'itemRef.id'],
  ['roleStampLevelRef.stampId', 'roleStampRef.refId'],
  ['roleStampLevelRef.consume.0', 'itemRef.id'],
  ['roleConfigRef.roleStampConsume.0', 'itemRef.id'],
  ['roleConfigRef.resetOccupation.0', 'itemRef.id'],
  ['roleRef.attack', 'skillRef.Id'],
  ['skillRef.buffId4', 'skillbuffRef.key'],
  ['skillStarRef.buffEffect.0', 'skillbuffRef.key'],
  ['skillRef.item', 'itemRef.id'],
  ['skillLvRef.attr.0', 'attrRef.id'],
  ['skillRecommend.position', 'skillRef.Id'],
  ['skillRecommend.award.1', 'itemRef.id'],
  ['skillRecommend.career', 'roleCareerRef.id'],
  ['companionStarRef.id', 'itemRef.id'],
  ['companionStarLvRef.companion', 'companionStarRef.id'],
  ['companionStarLvRef.consume.0', 'itemRef.id'],
  ['companionStarLvRef.effect.0', 'companionSkillRef.id'],
  ['companionStarLvRef.attr.0', 'attrRef.id'],
  ['companionMergeRef.reward', 'companionStarRef.id'],
  ['companionMergeRef.cost.0', 'itemRef.id'],
  ['companionPositionRef.pets', 'companionStarRef.id'],
  ['companionSkillRef.buffEffect.0', 'skillbuffRef.key'],
  ['shopRef.rewards.0', 'itemRef.id'],
  ['shopRef.firstRewards.0', 'itemRef.id'],
  ['shopRef.prevId', 'shopRef.id'],
  ['ItemPriceRef.itemId', 'itemRef.id'],
  ['ItemPriceRef.costItemId', 'itemRef.id'],
  ['shopDataRef.functionId', 'FunctionOpenRef.refId'],
  ['selectGiftRef.id', 'shopRef.id'],
  ['callpropType.gamePlayType', 'FunctionOpenRef.refId'],
  ['callpropType.itemCost.0', 'itemRef.id'],
  ['callpropType.baseReward.0', 'itemRef.id'],
  ['callpropType.wish', 'callpropWish.id'],
  ['callpropType.wishArea', 'callpropReward.id'],
  ['callpropType.shopItem', 'shopRef.id'],
  ['callpropType.helpTip', 'HelpTipsRef.refId'],
  ['callpropType.wishTip', 'HelpTipsRef.refId'],
  ['callpropReward.reward.0', 'itemRef.id'],
  ['callpropGreatReward.reward.0', 'itemRef.id'],
  ['selectGiftRef.selectReward', 'selectGiftRewardRef.id'],
  ['selectGiftRewardRef.reward.0', 'itemRef.id'],
  ['copyRef.item', 'itemRef.id'],
  ['copyRef.unlockingConditions', 'FunctionOpenRef.refId'],
  ['copyLevelRef.copyId', 'copyRef.id'],
  ['copyLevelRef.award.0', 'itemRef.id'],
  ['copyLevelRef.showReward.0', 'itemRef.id'],
  ['copyLevelRef.SPReward.0', 'itemRef.id'],
  ['copyRef.additionalConsumption.0', 'itemRef.id'],
  ['copyBuffRef.buff', 'skillbuffRef.key'],
  ['copyTrialAttrRef.group', 'copyTrialAttrBuffRef.id'],
  ['ActivityCommon.within', 'ActivityCommon.id'],
  ['activityGenericLoginRef.reward1.0', 'itemRef.id'],
  ['activityGenericDailyTaskRef.task', 'taskRef.taskid'],
  ['activityGenericShopRef.gift', 'shopRef.id'],
  ['activeActivityCfg.score', 'itemRef.id'],
  ['activeActivityScoreCfg.reward.0', 'itemRef.id'],
  ['activeActivityGiftCfg.shopId', 'shopRef.id'],
  ['activeActivityRankCfg.reward.0', 'itemRef.id'],
  ['activeActivityEventCfg.probRewards.0', 'itemRef.id'],
  ['activityGenericRechargeRef.reward.0', 'itemRef.id'],
  ['activityGenericRechargeActivityRef.reward.0', 'itemRef.id'],
  ['LvWelfareAwardRef.award.0', 'itemRef.id'],
  ['systemForecastRef.rewards.0', 'itemRef.id'],
  ['DailyPropsRef.commodity.0', 'itemRef.id'],
  ['ContinuousCheckinRef.gift.0', 'itemRef.id'],
  ['shareRewardsRef.Rewards.0', 'itemRef.id'],
  ['shareRewardsRef.ad', 'shareAdRef.ID'],
  ['sideAwardRef.reward.0', 'itemRef.id'],
  ['desktopAwardRef.reward.0', 'itemRef.id'],
  ['onlineRewardsRef.rewards.0', 'itemRef.id'],
];

/**
 * The values at a path of fields and positions; lists on the way, and at its end, give all that they hold, and "*" all
 * that a record does.
 */
function valuesAt(value: unknown, [key, ...rest]: string[]): unknown[] {
  if (value === undefined) return [];
  if (key === undefined) return Array.isArray(value) ? value : [value];
  if (key === '*') return Object.values(value as object).flatMap(member => valuesAt(member, rest));
  const isPosition = /^\d+$/.test(key);
  if (Array.isArray(value) && (!isPosition || Array.isArray(value[0]))) {
    return value.flatMap(member => valuesAt(member, [key, ...rest]));
  }
  return valuesAt((value as Record<string, unknown>)[key], rest);
}

/** References that lead nowhere, as "table.field value". */
export function lostReferences(tables: Configuration): string[] {
  const valuesOf = (place: string) => {
    const [table, ...path] = place.split('.');
    return valuesAt((tables as unknown as Record<string, Rows>)[table!], path);
  };
  return references.flatMap(([from, to]) => {
    const known = new Set(valuesOf(to));
    return valuesOf(from).flatMap(value => (known.has(value) ? [] : [`${from} ${value}`]));
  });
}
