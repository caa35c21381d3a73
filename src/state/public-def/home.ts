/**
 * Fixed numbers in one object, fractions such as 0.05 beside whole ids; `PRACTISE_RESET` and
 * `PRACTISE_PLUNDER` share 1, so names alone separate them.
 */
export const HomePractiseConst = {
  OTHER_RATE: 0.05,
  GOLD: 60109,
  EXP: 30004,
  FIGHTLOG: 20,
  EVENTLOG: 20,
  PLUNDER_CUT: 0.8,
  PRACTISE_RESET: 1,
  PRACTISE_CALC: 2,
  PRACTISE_PLUNDER: 1,
  PLUNDER_MAIL_101: 101,
  PLUNDER_MAIL_104: 104,
  PLUNDER_MAIL_105: 105,
  PLUNDER_MAIL_106: 106,
  PLUNDER_MAIL_107: 107,
  RANDOM_TIME_MAX: 12,
} as const;
export type HomePractiseConst = (typeof HomePractiseConst)[keyof typeof HomePractiseConst];
