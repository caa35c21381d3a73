/*
 * Checks the tournament's data object against a small timetable, without a server. Before each
 * test the parameters go into the shared sysData and a new data object is made; where a test needs
 * answers, it puts stub methods on gameApi first. The tables walk through the stages of both
 * tournaments at chosen seconds, then through the sides of a match, and the last test follows the
 * counts of guesses.
 */
import { beforeEach, expect, test } from 'vitest';
import { OccupationPVPData } from '#features/tournament/occupation-pvp-data';
import { OccPVPCrossStageTag as CrossTag, OccupationPVPStageTag as Tag } from '#features/tournament/stages';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi, MsgCode } from '#startup/game-api';
import { sysData } from '#state/sys-data';

/**
 * Second at which the first round begins. It lies after 900, where signing up and guessing close,
 * so that the gap between the two can be tested.
 */
const RACE = 1000;
/**
 * With these numbers a qualifying round lasts 100 seconds and a final round 150; across servers it
 * is 50 and 120.
 */
const parameter = {
  occupationPVPPreliminaryRounds: 2,
  preliminaryWaitingTime: 30,
  preliminaryBattleTime: 70,
  occupationPVPFinalsWaitingTime: 60,
  occupationPVPFinalsBattleTime: 90,
  CrossQualifyTime: 50,
  CrossOccupationPVPFinalsWaitingTime: 20,
  CrossOccupationPVPFinalsBattleTime: 100,
};

let data: OccupationPVPData;

beforeEach(() => {
  // The parameters are put in before the data object is made, and a new object for each test keeps
  // answers and guesses from leaking into the next one.
  Object.assign(sysData, { sysOccupationPVP: { occupationPVPParameter: parameter } });
  data = new OccupationPVPData();
});

test('final rounds follow each other, in equal sessions', () => {
  // Round 2 starts one whole round of 60 + 90 seconds after the base; its fight of 90 seconds
  // falls into three sessions of 30.
  expect(data.getFinalPVPRoundTime(RACE, 2)).toEqual({
    round: 2,
    startTime: RACE + 150,
    startFightTime: RACE + 210,
    endTime: RACE + 300,
    session: [RACE + 240, RACE + 270, RACE + 300],
  });
  // Across servers a fight of 100 seconds has five sessions, so one ends every 20 seconds.
  const { startFightTime, session } = data.getCrossFinalRoundTime(RACE, 1);
  expect(session.map(end => end - startFightTime)).toEqual([20, 40, 60, 80, 100]);
});

// Most rows stand on the very second at which a stage begins, since a stage includes its start but
// not its end. The finals count from RACE + 201: 60 seconds of waiting lead to 261, and sessions
// of 30 seconds end at 291, 321 and 351. Three rounds of 150 seconds are over at 201 + 450.
test.each([
  [0, { stage: Tag.Unstart, endTime: 100 }],
  [100, { stage: Tag.SignUp, endTime: 900 }],
  [900, { stage: Tag.QualifyWait, round: 1, endTime: RACE + 30 }],
  [RACE + 30, { stage: Tag.QualifyFight, round: 1, endTime: RACE + 100 }],
  [RACE + 100, { stage: Tag.QualifyWait, round: 2, endTime: RACE + 130 }],
  // Between the last round and the finals lies a second.
  [RACE + 200, { stage: Tag.FinalRaceWait, round: 1, endTime: RACE + 261, session: 1 }],
  [RACE + 261, { stage: Tag.FinalRaceFight, round: 1, endTime: RACE + 351, session: 1 }],
  [RACE + 291, { stage: Tag.FinalRaceFight, round: 1, endTime: RACE + 351, session: 2 }],
  [RACE + 350, { stage: Tag.FinalRaceFight, round: 1, endTime: RACE + 351, session: 3 }],
  [RACE + 201 + 449, { stage: Tag.FinalRaceFight, round: 3, endTime: RACE + 201 + 450, session: 3 }],
  [RACE + 201 + 450, { stage: Tag.End }],
  [90_000, { stage: Tag.DisplayEnd }],
])('second %i of the tournament of the own server', async (second, stage) => {
  data.pvpInfo = { openTime: 100, closeTime: 900 };
  data.pvpPreInfo = { raceStartTime: RACE };
  const api = { reqGetAreaOccPvPFinalsInfo: async () => ({ code: MsgCode.OK, data: { raceTime: 0 } }) };
  Object.assign(gameApi, { occupationPVPApi: api });
  await data.getPVPFinalsInfo();
  expect(data.getStageByTime(second)).toEqual(stage);
  // The cross mode overrides the timetable, so the same second now gives nothing but the stage
  // Crossing.
  data.pvpInfo.crossMode = 1;
  expect(data.getStageByTime(second)).toEqual({ stage: Tag.Crossing });
});

// Three qualifying rounds of 50 seconds lead to the finals at RACE + 150. At RACE + 250 four
// sessions have ended (190, 210, 230, 250), so the fifth is fought. Between the closing of the
// guesses and the race the stage is End.
test.each([
  [99, { stage: CrossTag.Unstart, endTime: 100 }],
  [100, { stage: CrossTag.Guess, endTime: 900 }],
  [900, { stage: CrossTag.End }],
  [RACE + 50, { stage: CrossTag.QualifyFight, round: 2, endTime: RACE + 100 }],
  [RACE + 150, { stage: CrossTag.FinalWait, round: 1, endTime: RACE + 170, session: 1 }],
  [RACE + 250, { stage: CrossTag.FinalFight, round: 1, endTime: RACE + 270, session: 5 }],
  [RACE + 150 + 360, { stage: CrossTag.End }],
])('second %i of the tournament of all servers', (second, stage) => {
  data.crossInfo = { guessOpenTime: 100, guessCloseTime: 900, raceOpenTime: RACE };
  expect(data.getCrossStageByTime(second)).toEqual(stage);
});

const [ann, bob]: PlayerShow[] = [
  { id: 7, name: 'ann' },
  { id: 8, name: 'bob' },
];

// A side is given as player, sessions won and whether the match is won; in the results 0 counts
// for the first side and 1 for the second. Two wins are more than half of three sessions, but not
// of five. An opponent of 0 is an empty place, and whoever stands against it wins without a
// session.
test.each([
  ['nobody', [0, 0], [], false, [undefined, undefined]],
  ['a bye', [0, 7], [], false, [undefined, [ann, 0, true]]],
  [
    'an open match',
    [7, 8],
    [1],
    false,
    [
      [ann, 0, false],
      [bob, 1, false],
    ],
  ],
  [
    'two of three',
    [7, 8],
    [0, 1, 0],
    false,
    [
      [ann, 2, true],
      [bob, 1, false],
    ],
  ],
  [
    'two of five',
    [7, 8],
    [0, 1, 0],
    true,
    [
      [ann, 2, false],
      [bob, 1, false],
    ],
  ],
] as const)('the sides of a match: %s', (_name, opponentlist, resultlist, isBestOfFive, sides) => {
  // In the bye the list holds ann alone although she is the second side, so a place in this list
  // does not tell the side.
  const sprooflist = [ann!, bob!].filter(({ id }) => (opponentlist as readonly number[]).includes(id!));
  const match = { opponentlist: [...opponentlist], resultlist: [...resultlist], sprooflist };
  const { infoA, infoB } = data.parseOpponent(match, isBestOfFive);
  expect([infoA, infoB].map(side => side && [side.info, side.winCount, side.isWin])).toEqual(sides);
});

test('each kind of guess is made once', async () => {
  const servers = [1, 2].map(serverId => ({ serverId, playerList: [{ playerId: serverId * 10 }] }));
  const assistInfo = [
    { assistType: 2, assistCount: 3, selfAssistCount: 1 },
    { assistType: 3, assistCount: 1 },
  ];
  Object.assign(gameApi, {
    occupationPVPApi: {
      reqGetCrossOccPvPPlayerInfo: async () => ({
        code: MsgCode.OK,
        data: { serverList: [{ ...servers[0], assistInfo }, servers[1]] },
      }),
      reqAssistCrossOccPvPFinalsInfo: async (assistType: number, option: number) => ({
        code: MsgCode.OK,
        data: { assistType, option, optionCount: 6 },
      }),
    },
  });
  await data.getCrossOccPvPPlayerInfo();
  // Only type 2 came with a count of the player's own, so only that guess counts as made after
  // loading.
  expect([...data.crossIsSupported.keys()]).toEqual([2]);
  await data.getAssistCrossOccPvPFinalsInfo(1, 20);
  await data.getAssistCrossOccPvPFinalsInfo(3, 2);
  // A Map keeps the order of insertion: the loaded guess comes first, then the two made here.
  expect([...data.crossIsSupported.keys()]).toEqual([2, 1, 3]);
  const count = (assistType: number, assistCount: number, selfAssistCount: number) => ({
    assistType,
    assistCount,
    selfAssistCount,
  });
  // Player 10 has no counts in the answer and still gets an entry of zeros. Player 20 takes the
  // total of 6 from the answer to the guess, and 1 as the player's own.
  expect([data.crossPlayerMap.get(10), data.crossPlayerMap.get(20)]).toMatchObject([
    { assistInfo: [count(1, 0, 0)], serverName: '' },
    { assistInfo: [count(1, 6, 1)] },
  ]);
  expect(data.crossServerMap.get(2)!.assistInfo).toEqual([count(2, 0, 0), count(3, 6, 1)]);
});
