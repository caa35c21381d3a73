import { RaceType, type TournamentParameter, type TournamentRewardRow } from '#features/tournament/rows';
import { ItemIdStatic } from '#state/public-def/items';
import type { Formulas } from '#tools/tables/formulas';
import type { References } from '#tools/tables/references';

const { ItemIdCoin, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdSpeedUp } = ItemIdStatic;

/** Half an hour for the own server, forty minutes across servers; no session is shorter than a fight can be. */
const occupationPVPParameterRef = (): TournamentParameter => ({
  occupationPVPStartDate: [2, 4, 6],
  CrossOccupationPVPOpenTime: 7,
  signUpTime: [10, 0],
  raceTime: [19, 0],
  occupationPVPPreliminaryRounds: 5,
  preliminaryWaitingTime: 30,
  preliminaryBattleTime: 60,
  occupationPVPFinalsWaitingTime: 60,
  occupationPVPFinalsBattleTime: 390,
  CrossQualifyTime: 100,
  CrossOccupationPVPFinalsWaitingTime: 50,
  CrossOccupationPVPFinalsBattleTime: 650,
  occupationPVPSupportRewards: [[ItemIdSpeedUp, 5]],
  CrossOccupationPVPSupportRewards: [[ItemIdSpeedUp, 10]],
});

/** What comes out of the rounds: each of them halves those who are left. */
const places: [best: number, worst: number][] = [
  [1, 1],
  [2, 2],
  [3, 4],
  [5, 8],
  [9, 16],
  [17, 99],
];

/** Each family of careers learns something else besides. */
const own = [ItemIdExtractSkill, ItemIdExtractPet, ItemIdExtractSkill];

const occupationPVPRewardsRef = (): TournamentRewardRow[] => [
  ...own.flatMap((itemId, career) =>
    places.map(
      (rank, i): TournamentRewardRow => ({
        type: RaceType.local,
        occupation: career + 1,
        rank,
        rewards: [
          [ItemIdGold, 300 - 50 * i],
          [itemId, 8 - i],
          [ItemIdCoin, 50_000 - 8_000 * i],
        ],
      }),
    ),
  ),
  ...places.map(
    (rank, i): TournamentRewardRow => ({
      type: RaceType.cross,
      occupation: 0,
      rank,
      rewards: [
        [ItemIdGold, 800 - 120 * i],
        [ItemIdExtractSkill, 15 - 2 * i],
        [ItemIdExtractPet, 15 - 2 * i],
        [ItemIdCoin, 120_000 - 18_000 * i],
      ],
    }),
  ),
];

export const formulas = { occupationPVPParameterRef, occupationPVPRewardsRef } satisfies Formulas;

export const references: References = [['occupationPVPRewardsRef.rewards.0', 'itemRef.id']];
