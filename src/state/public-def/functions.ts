/** The `refId` of rows of the function-open table. */
export const FunctionOpenId = {
  /** Careers. */
  openid_10001: 10001,
  /** Talents. */
  openid_10002: 10002,
  /** Skills. */
  openid_10030: 10030,
  /** The recommended line-up of skills. */
  openid_10036: 10036,
  /** Awakening. */
  openid_10040: 10040,
  /** Pets. */
  openid_10050: 10050,
  /** A way in that never has a red point. */
  openid_10056: 10056,
  /** Fights at double speed. */
  openid_10058: 10058,
  /** Chat. */
  openid_50001: 50001,
  /** Chat with players of other servers. */
  openid_50002: 50002,
  /** Private chat, and invitations by friends. */
  openid_50003: 50003,
  /** Chat of the whole server. */
  openid_50004: 50004,
  /** Chat in which teams look for players. */
  openid_50005: 50005,
  /** Friends. */
  openid_60001: 60001,
  /** Artifacts in the guild war. */
  openid_70001: 70001,
  /** Soul stones. */
  openid_70002: 70002,
  /** The page of the settings where looks are chosen. */
  openid_90003: 90003,
  /** The book of looks. */
  openid_90004: 90004,
  /** Boxes that open by themselves. */
  openid_100002: 100002,
  /** The level of the box. */
  openid_100003: 100003,
  /** Strengthening of equipment. */
  openid_100005: 100005,
  /** Boxes that open while the player is away. */
  openid_100007: 100007,
  /** What the hero earned while the player was away. */
  openid_100008: 100008,
  /** Reward for opening the game from the host's side bar. */
  openid_100009: 100009,
  /** Reward for a shortcut on the desktop. */
  openid_100010: 100010,
  /** The arena. */
  openid_110001: 110001,
  /** The arena across servers. */
  openid_110002: 110002,
  /** Rankings. */
  openid_120001: 120001,
  /** The calendar of activities. */
  openid_130001: 130001,
  /** An activity that runs, by its own id. */
  openid_130002: 130002,
  /** Invitations to friends. */
  openid_140001: 140001,
  /** Titles of rank. */
  openid_150001: 150001,
  /** The shop. */
  openid_160001: 160001,
  /** The shop's page of gold. */
  openid_160003: 160003,
  /** The shop's gift packs. */
  openid_160004: 160004,
  /** The shop's page of goods. */
  openid_160005: 160005,
  /** The shop of limited time. */
  openid_160006: 160006,
  /** Draws of skills. */
  openid_160007: 160007,
  /** Draws of pets. */
  openid_160008: 160008,
  /** Summoning. */
  openid_169001: 169001,
  /** Summoning of skills. */
  openid_169002: 169002,
  /** Summoning of pets. */
  openid_169003: 169003,
  /** The offer for the first charge. */
  openid_170001: 170001,
  /** Gifts that are bought directly. */
  openid_170002: 170002,
  /** The second offer for a first charge. */
  openid_170003: 170003,
  /** Tasks of the growth path. */
  openid_180001: 180001,
  /** The fund of the growth path. */
  openid_180002: 180002,
  /** Gifts of the growth path. */
  openid_180003: 180003,
  /** The offer of the month card. */
  openid_190007: 190007,
  /** The offer of the card for life. */
  openid_190008: 190008,
  /** The daily free gift of privilege cards. */
  openid_190012: 190012,
  /** Signing in for seven days. */
  openid_190014: 190014,
  /** The daily deal. */
  openid_190017: 190017,
  /** Peak gifts. */
  openid_190020: 190020,
  /** Rewards for paying day after day. */
  openid_190025: 190025,
  /** Signing in for a month. */
  openid_190026: 190026,
  /** Privilege cards. */
  openid_190033: 190033,
  /** The war order. */
  openId_190034: 190034,
  /** Offers of limited time. */
  openid_190035: 190035,
  /** Gifts in sequence. */
  openid_190036: 190036,
  /** The reward for signing in. */
  openId_190038: 190038,
  /** The second way into the daily deal. */
  openid_190039: 190039,
  /** The home park. */
  openid_200001: 200001,
  /** Studies of the home park. */
  openid_200002: 200002,
  /** The mine of the home park. */
  openid_200004: 200004,
  /** The practice hall. */
  openid_200005: 200005,
  /** The manor, the own one or another player's. */
  openid_200006: 200006,
  /** Fishing. */
  openid_200008: 200008,
  /** Prayers at the statue. */
  openid_200013: 200013,
  /** What is told of fishing before it opens. */
  openid_200014: 200014,
  /** The chapters of the wings. */
  openid_200100: 200100,
  /** Draws for time spent in the game. */
  openid_210001: 210001,
  /** The functions that open next. */
  openid_220001: 220001,
  /** The bag. */
  openid_230001: 230001,
  /** The pavilion. */
  openid_240001: 240001,
  /** The list of copies. */
  openid_300001: 300001,
  /** The copy of jars. */
  openid_300002: 300002,
  /** The copy of diamonds. */
  openid_300003: 300003,
  /** The copy for teams. */
  openid_300004: 300004,
  /** The copy of halos. */
  openid_300005: 300005,
  /** The abyss. */
  openid_300006: 300006,
  /** Tower defence. */
  openid_300007: 300007,
  /** Tactical fairies. */
  openid_300008: 300008,
  /** The rotating tower. */
  openid_300009: 300009,
  /** The copy of the eternal night. */
  openid_300010: 300010,
  openid_300011: 300011,
  /** The tower. */
  openid_300101: 300101,
  /** The trial. */
  openid_300102: 300102,
  /** Attributes won in the trial. */
  openid_300103: 300103,
  /** The race of ranks. */
  openid_500001: 500001,
  /** The shop of the race of ranks. */
  openid_500003: 500003,
  /** Mail. */
  openid_600001: 600001,
  /** Daily and weekly tasks, and achievements. */
  openid_700002: 700002,
  /** The handbook of skills. */
  openid_700003: 700003,
  /** The handbook of pets. */
  openid_700004: 700004,
  /** Halos. */
  openid_900001: 900001,
  /** Enhancement of halos. */
  openid_900002: 900002,
  /** The guild. */
  openid_1000001: 1000001,
  /** The guild's expedition. */
  openid_1000002: 1000002,
  /** The guild's boss. */
  openid_1000003: 1000003,
  /** The guild's quiz. */
  openid_1000004: 1000004,
  /** The guild war. */
  openid_1000007: 1000007,
  /** The guild's bargain. */
  openid_1000008: 1000008,
  /** The map on which guilds of all servers fight. */
  openid_1000010: 1000010,
  /** Wild bosses. */
  openid_1100001: 1100001,
  /** Bosses for those who fight alone. */
  solo_boss_open: 1100002,
  /** Holy equipment. */
  openid_1200001: 1200001,
  /** Refining of holy equipment. */
  openid_1200002: 1200002,
  /** Wings, and their first scheme. */
  openid_1300001: 1300001,
  /** The second scheme of wings. */
  openid_1300002: 1300002,
  /** The third scheme of wings. */
  openid_1300003: 1300003,
  /** Soul sprites, and their first place in the fight. */
  openid_1400001: 1400001,
  /** The second place of soul sprites. */
  openid_1400002: 1400002,
  /** The third place of soul sprites. */
  openid_1400003: 1400003,
  /** The collection. */
  openid_1500001: 1500001,
  /** The tournament of careers on the own server. */
  openid_3000001: 3000001,
  /** The tournament of careers across servers. */
  openid_3000002: 3000002,
  /** The main line, which is fought on the home screen. */
  mainLine: 110003,
  godEquip: 70003,
  relique: 80001,
  total_recharge: 190101,
  online_reward: 190102,
  buyoutGift: 190103,
  buyoutGift1: 190104,
  dality_deal_new: 190105,
  dality_voucher: 190106,
  dicount_tips: 190107,
  level_welfare: 190108,
  largeAmountGiftPack: 190109,
  team_challange_cross_server: 190110,
} as const;
export type FunctionOpenId = (typeof FunctionOpenId)[keyof typeof FunctionOpenId];

/** The functions by names that tell what they are; code calls them by these. */
export const Functions = {
  CAREER: FunctionOpenId.openid_10001,
  TALENTS: FunctionOpenId.openid_10002,
  SKILLS: FunctionOpenId.openid_10030,
  RECOMMENDED_SKILLS: FunctionOpenId.openid_10036,
  AWAKENING: FunctionOpenId.openid_10040,
  PETS: FunctionOpenId.openid_10050,
  NEVER_RED: FunctionOpenId.openid_10056,
  DOUBLE_SPEED: FunctionOpenId.openid_10058,
  CHAT: FunctionOpenId.openid_50001,
  CROSS_CHAT: FunctionOpenId.openid_50002,
  PRIVATE_CHAT: FunctionOpenId.openid_50003,
  WORLD_CHAT: FunctionOpenId.openid_50004,
  TEAM_CHAT: FunctionOpenId.openid_50005,
  FRIENDS: FunctionOpenId.openid_60001,
  ARTIFACTS_IN_WAR: FunctionOpenId.openid_70001,
  SOUL_STONES: FunctionOpenId.openid_70002,
  LOOKS: FunctionOpenId.openid_90003,
  DRESS_BOOK: FunctionOpenId.openid_90004,
  AUTO_OPENING: FunctionOpenId.openid_100002,
  BOX_LEVEL: FunctionOpenId.openid_100003,
  STRENGTHENING: FunctionOpenId.openid_100005,
  OFFLINE_OPENING: FunctionOpenId.openid_100007,
  IDLE_REWARDS: FunctionOpenId.openid_100008,
  SIDE_BAR: FunctionOpenId.openid_100009,
  DESKTOP: FunctionOpenId.openid_100010,
  ARENA: FunctionOpenId.openid_110001,
  CROSS_ARENA: FunctionOpenId.openid_110002,
  RANKINGS: FunctionOpenId.openid_120001,
  CALENDAR: FunctionOpenId.openid_130001,
  ACTIVITY: FunctionOpenId.openid_130002,
  INVITATIONS: FunctionOpenId.openid_140001,
  TITLES: FunctionOpenId.openid_150001,
  SHOP: FunctionOpenId.openid_160001,
  GOLD_SHOP: FunctionOpenId.openid_160003,
  GIFT_PACKS: FunctionOpenId.openid_160004,
  GOODS_SHOP: FunctionOpenId.openid_160005,
  LIMITED_SHOP: FunctionOpenId.openid_160006,
  SKILL_DRAWS: FunctionOpenId.openid_160007,
  PET_DRAWS: FunctionOpenId.openid_160008,
  SUMMON: FunctionOpenId.openid_169001,
  SKILL_SUMMON: FunctionOpenId.openid_169002,
  PET_SUMMON: FunctionOpenId.openid_169003,
  FIRST_CHARGE: FunctionOpenId.openid_170001,
  DIRECT_GIFTS: FunctionOpenId.openid_170002,
  ADVANCED_FIRST_CHARGE: FunctionOpenId.openid_170003,
  GROWTH_PATH: FunctionOpenId.openid_180001,
  GROWTH_FUND: FunctionOpenId.openid_180002,
  GROWTH_GIFTS: FunctionOpenId.openid_180003,
  MONTH_CARD: FunctionOpenId.openid_190007,
  LIFE_CARD: FunctionOpenId.openid_190008,
  FREE_GIFT: FunctionOpenId.openid_190012,
  SIGN_IN: FunctionOpenId.openid_190014,
  DAILY_DEAL: FunctionOpenId.openid_190017,
  PEAK_GIFTS: FunctionOpenId.openid_190020,
  CONTINUOUS_PAY: FunctionOpenId.openid_190025,
  MONTH_SIGN: FunctionOpenId.openid_190026,
  PRIVILEGE_CARDS: FunctionOpenId.openid_190033,
  LIMITED_OFFERS: FunctionOpenId.openid_190035,
  SEQUENCE_GIFTS: FunctionOpenId.openid_190036,
  SECOND_DAILY_DEAL: FunctionOpenId.openid_190039,
  HOME_PARK: FunctionOpenId.openid_200001,
  STUDY: FunctionOpenId.openid_200002,
  MINE: FunctionOpenId.openid_200004,
  PRACTICE: FunctionOpenId.openid_200005,
  MANOR: FunctionOpenId.openid_200006,
  FISHING: FunctionOpenId.openid_200008,
  STATUE: FunctionOpenId.openid_200013,
  /** Games of the park. */
  BIRD_GAME: 200_031,
  CARD_DUEL: 200_032,
  FISHING_PREVIEW: FunctionOpenId.openid_200014,
  WING_CHAPTERS: FunctionOpenId.openid_200100,
  ONLINE_LOTTERY: FunctionOpenId.openid_210001,
  PREVIEW: FunctionOpenId.openid_220001,
  BAG: FunctionOpenId.openid_230001,
  PAVILION: FunctionOpenId.openid_240001,
  COPIES: FunctionOpenId.openid_300001,
  BOX_COPY: FunctionOpenId.openid_300002,
  DIAMOND_COPY: FunctionOpenId.openid_300003,
  TEAM_COPY: FunctionOpenId.openid_300004,
  HALO_COPY: FunctionOpenId.openid_300005,
  ABYSS: FunctionOpenId.openid_300006,
  TOWER_DEFENCE: FunctionOpenId.openid_300007,
  TACTICAL_FAIRIES: FunctionOpenId.openid_300008,
  ROTATE_TOWER: FunctionOpenId.openid_300009,
  NIGHT_COPY: FunctionOpenId.openid_300010,
  SWEEP: FunctionOpenId.openid_300011,
  TOWER: FunctionOpenId.openid_300101,
  TRIAL: FunctionOpenId.openid_300102,
  TRIAL_BONUSES: FunctionOpenId.openid_300103,
  RANK_SPRINT: FunctionOpenId.openid_500001,
  RANK_SPRINT_SHOP: FunctionOpenId.openid_500003,
  MAIL: FunctionOpenId.openid_600001,
  TASKS: FunctionOpenId.openid_700002,
  SKILL_HANDBOOK: FunctionOpenId.openid_700003,
  PET_HANDBOOK: FunctionOpenId.openid_700004,
  HALOS: FunctionOpenId.openid_900001,
  ENHANCEMENT: FunctionOpenId.openid_900002,
  GUILD: FunctionOpenId.openid_1000001,
  GUILD_EXPEDITION: FunctionOpenId.openid_1000002,
  GUILD_BOSS: FunctionOpenId.openid_1000003,
  GUILD_QUIZ: FunctionOpenId.openid_1000004,
  GUILD_WAR: FunctionOpenId.openid_1000007,
  GUILD_BARGAIN: FunctionOpenId.openid_1000008,
  GUILD_MAP: FunctionOpenId.openid_1000010,
  WILD_BOSSES: FunctionOpenId.openid_1100001,
  SOLO_BOSSES: FunctionOpenId.solo_boss_open,
  HOLY_EQUIPMENT: FunctionOpenId.openid_1200001,
  REFINING: FunctionOpenId.openid_1200002,
  WINGS: FunctionOpenId.openid_1300001,
  SECOND_WINGS: FunctionOpenId.openid_1300002,
  THIRD_WINGS: FunctionOpenId.openid_1300003,
  SOUL_SPRITES: FunctionOpenId.openid_1400001,
  SECOND_SEAT: FunctionOpenId.openid_1400002,
  THIRD_SEAT: FunctionOpenId.openid_1400003,
  COLLECTION: FunctionOpenId.openid_1500001,
  TOURNAMENT: FunctionOpenId.openid_3000001,
  CROSS_TOURNAMENT: FunctionOpenId.openid_3000002,
  WAR_ORDER: FunctionOpenId.openId_190034,
  SIGN_IN_REWARDS: FunctionOpenId.openId_190038,
  MAIN_LINE: FunctionOpenId.mainLine,
  ARTIFACTS: FunctionOpenId.godEquip,
  RELICS: FunctionOpenId.relique,
  TOTAL_RECHARGE: FunctionOpenId.total_recharge,
  ONLINE_REWARDS: FunctionOpenId.online_reward,
  BUYOUT_GIFT: FunctionOpenId.buyoutGift,
  SECOND_BUYOUT_GIFT: FunctionOpenId.buyoutGift1,
  FLASH_SALE: FunctionOpenId.dality_deal_new,
  DAILY_VOUCHER: FunctionOpenId.dality_voucher,
  SPECIAL_OFFER: FunctionOpenId.dicount_tips,
  LEVEL_WELFARE: FunctionOpenId.level_welfare,
  LARGE_OFFERS: FunctionOpenId.largeAmountGiftPack,
  CROSS_TEAM_CHALLENGE: FunctionOpenId.team_challange_cross_server,
} as const;

/** Buttons and entrances of the equipment screen; features name their entrance by them. */
export const EquipButton = {
  DrawEquip: 1,
  SetAuto: 2,
  Item: 3,
  BoxLv: 4,
  Other: 5,
  Stats: 6,
  Pet: 7,
  Pop: 8,
  EXP: 9,
  Halo: 10,
  Companion: 11,
  Wing: 12,
  wuhun: 13,
  Relique: 14,
  GodEquip: 15,
  Tittle: 16,
  HolyEquip: 17,
  change: 19,
  collection: 20,
  Skill: 5011,
  redPacket: 10001,
  recharge: 10002,
  testHandlerDesc: 10003,
  addWarOrderExp: 10004,
  activity_dreamspath: 10005,
  update: 60004,
  Mail: 60005,
} as const;
export type EquipButton = (typeof EquipButton)[keyof typeof EquipButton];

/** The `refId` of rows of the help table. */
export const HELP_VIEW_ID = {
  outboard: 1,
  skill: 2,
  quest: 3,
  hero: 4,
  talent: 5,
  juexin: 6,
  boxlv: 7,
  equipStrength: 8,
  equipStrength9: 9,
  equipStrength10: 10,
  equipStrength11: 11,
  mine: 20,
  rank: 21,
  pet: 23,
  guildInfo: 101,
  guildAssistAct: 102,
  guildAssistAss: 103,
  guildWar: 104,
  pratice: 201,
  manor: 202,
  statue: 203,
  relique: 301,
  guildBoss: 401,
  guildPty: 402,
  gvg: 404,
  arena: 501,
  copyTeam: 504,
  tower: 507,
  crossArean: 508,
  yyfx: 509,
  hj: 510,
  activity_consume: 1001,
  activity_chongban: 1002,
  friend_invite: 1010,
  alchemy_table: 1011,
  birdGame: 1013,
  exquisite_treasure: 1014,
  activity_pavilion: 1016,
  treature_hunt: 1021,
  minigame_bird: 1026,
  minigaem_card: 1027,
  wild_boss_solo: 2001,
  wild_boss_main: 2022,
  holy_equip: 2023,
  wild_boss_map: 2024,
  occupation_pvp: 2025,
  occupation_pvp_cross: 2026,
  winglevel_tips: 2030,
  skyline_tips: 2031,
  relique_draw_tips: 2035,
  relique_score_draw_tips: 2036,
  wingEquip: 2040,
  fishing: 2041,
  towerDefend: 2043,
  tacticalFairies: 2044,
  soulSprite: 2045,
  guildAssist: 2048,
  ageTips: 5001,
} as const;
export type HELP_VIEW_ID = (typeof HELP_VIEW_ID)[keyof typeof HELP_VIEW_ID];

/** Keys of the guide state; `gjzf` really is 240. */
export const GuideType = {
  First: 1,
  Skill: 3,
  Pet: 4,
  guanziLv: 5,
  Guanzifuben: 9,
  RewardCards: 10,
  Zidong: 12,
  gonghui: 14,
  Park: 15,
  pata: 21,
  lhkj: 23,
  gjzf: 240,
  Fishing: 24,
  StrengEquip: 25,
  towerDefend: 26,
  TFGame: 27,
  SoulGame: 28,
  AFKFarming: 29,
  EternalNight: 30,
  liangongFang: 200,
  LevelBoss: 1000,
  Shilian: 1001,
  Title: 1002,
  UpLevel: 2001,
} as const;
export type GuideType = (typeof GuideType)[keyof typeof GuideType];
