import { CycleOperType } from '#state/public-def/counters';

/** Counters of videos and other things that can be done some times a day: masters may begin them anew. */
export const dailyCounters = [
  CycleOperType.Day0_homeTalent,
  CycleOperType.Day0_guajiAd,
  CycleOperType.Day0_homeManorSeedFlush,
  CycleOperType.Day0_homeManorAd,
  CycleOperType.Day0_extractSkillAd,
  CycleOperType.Day0_extractCompanionAd,
];
