/** What a purchase buys. */
export const rechargeType = {
  shopGold: 1,
  shopGift: 2,
  timeGift: 3,
  kaifuGift: 4,
  xianshi: 6,
  activityRank: 7,
  zhanling: 8,
  fund: 9,
  targetGift: 10,
  dailyDeal: 11,
  activitySignin: 12,
  guajiGift: 16,
  orderGift: 25,
  task7Gift: 27,
  signFund: 28,
  skillGift: 32,
} as const;
export type rechargeType = (typeof rechargeType)[keyof typeof rechargeType];

/** Gift ids of the two first-charge offers, the plain one and the discounted one. */
export const SHOUCHONGID = 10001;
export const SHOUCHONGDISCOUNTID = 10011;

/** Kinds of gifts that are offered for some time. */
export const GiftType = {
  firstCharge: 1,
  advancedFirstCharge: 2,
  /** Packs that are worth more than they cost. */
  limited: 3,
  /** The first charge for those who have let the plain one pass. */
  discountedFirstCharge: 4,
  /** A single precious thing. */
  specialSale: 5,
} as const;
export type GiftType = (typeof GiftType)[keyof typeof GiftType];

export const PRIVILEGE_CARD_ID = {
  DAY_REWARD: 1001,
  ADV_CARD: 1002,
  MONTH_CARD: 1003,
  LIFE_CARD: 1004,
  MANOR_CARD: 1005,
  RES_CARD: 1006,
  AUTO_FISHING_TRY_CARD: 1011,
  AUTO_FISHING_CARD: 1012,
  LIFE_CARD_2: 1013,
  LIFE_CARD_3: 1014,
  LIFE_CARD_4: 1015,
} as const;
export type PRIVILEGE_CARD_ID = (typeof PRIVILEGE_CARD_ID)[keyof typeof PRIVILEGE_CARD_ID];

/** What a privilege card grants; the recharge holder knows the value of each. */
export const PRIVILEGE_EFFECT = {
  ADV: 1001,
  SPEEDUP_SHENDENG: 1002,
  TAOGUAN_MAX: 1003,
  CHOUKA_MAX: 1004,
  FUWEN_MAX: 1005,
  ZHENFA_MAX: 1006,
  TIAOZHAN_MAX: 1007,
  FIGHT_MAX: 1008,
  MANOR_RATE: 1009,
  MANOR_TIME_RATE: 1010,
  MANOR_CELL_MAX: 1011,
  MANOR_UNLOCK: 1012,
  RES_RATE: 1013,
  RES_AUTO_MAX: 1014,
  RES_ITEM_MAX: 1015,
  FANPAI_ITEM_MAX: 1016,
  JUMP_JJC: 1021,
  RELIQUE: 1022,
  FISHING_UPRATE: 1025,
  SHILIAN_ATTR_ADD: 1026,
  SPEEDUP_TOWER_DEFEND: 1027,
  REWARD_GUAIJI: 1028,
  SPEEDUP_FIGHT: 1029,
  SUMMON_SKILL: 1030,
  SUMMON_PETS: 1031,
  COPY_SINGLE: 1032,
  MANNOR_ADD_RATE: 1033,
  COPY_SINGLE_2: 1034,
  TIAOZHAN_MAX_2: 1035,
  COPY_SINGLE_3: 1036,
  TIAOZHAN_MAX_3: 1037,
  COPY_SINGLE_4: 1038,
  TIAOZHAN_MAX_4: 1039,
  GUAJI_COUNT: 1040,
  GUAJI_COUNT_2: 1041,
  GUAJI_COUNT_3: 1042,
  ATTR_ADD: 1043,
  ATTR_ADD_2: 1044,
  ATTR_ADD_3: 1045,
} as const;
export type PRIVILEGE_EFFECT = (typeof PRIVILEGE_EFFECT)[keyof typeof PRIVILEGE_EFFECT];
