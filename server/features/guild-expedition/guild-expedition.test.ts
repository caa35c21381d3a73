/*
 * Follows the expedition through its day on a clock moved by hand: the boss by day, fights between
 * players in the evening, mail at the end and a fresh start the next day. Small helpers wrap the
 * requests, and scores are read back through both the info and the rankings. The outcome of a
 * fight between players depends on luck, so the tests compare results with the reported winner or
 * try for several days.
 */
import { expect, test } from 'vitest';
import { Friend } from '#server/testing/friend';
import { type InProcess, startServerInProcess } from '#server/testing/in-process';
import { Functions } from '#state/public-def/functions';
import { unlock } from '#tests/play/unlock';

const HOUR = 3_600_000;

/** In the guild of the town that takes everybody. */
function newcomer(game: InProcess, name: string): Friend {
  const friend = new Friend(game, name);
  unlock(friend.player, Functions.GUILD);
  friend.ask('area.guildBaseHandler.onNewJoinGuild', {});
  unlock(friend.player, Functions.GUILD_EXPEDITION);
  // As strong as some who live there, who have pets as well.
  friend.player.info.level = 80;
  // Puts five pets into the scheme in use and one of each among his items, so that he owns what he
  // fields.
  const { items, pets } = friend.player;
  pets.schemes[pets.scheme] = [11_804, 11_904, 12_004, 11_104, 11_204];
  for (const id of pets.schemes[pets.scheme]!) items[id] = 1;
  return friend;
}

const infoOf = ({ ask }: Friend) => ask('area.guildTaoFaHandler.onTaoFaInfo', {});
const hit = ({ ask }: Friend, hurt: number) => ask('area.guildTaoFaHandler.onBossFight', { hurt });
/**
 * Type 2 is the ranking of players and type 3 that of guilds; the positions ask for the first ten.
 */
const rank = ({ ask }: Friend, type: number) =>
  ask('cross.crossGuildTaoFaHandler.onRankGet', { type, startPos: 0, endPos: 9 });

test('the best fight against the boss counts; nobody deals more than he can', () => {
  const game = startServerInProcess();
  const ann = newcomer(game, 'ann');
  game.clock.advance(HOUR);
  expect(infoOf(ann)).toMatchObject({ score: 0, count: 0, list: [{}] });
  // 10,000 damage is worth 100 points. The weaker second fight adds nothing, and the last two are
  // refused as below one and beyond what he can deal.
  expect([hit(ann, 10_000), hit(ann, 6400), hit(ann, 0), hit(ann, 1e12)]).toMatchObject([
    { score: 100, addScore: 100, maxHurt: 10_000 },
    { score: 100, addScore: 0, hurt: 6400, maxHurt: 10_000 },
    { errorCode: 500 },
    { errorCode: 500 },
  ]);
  const { selfInfo, selfRank = 0, totalLen = 0 } = rank(ann, 2);
  expect([selfInfo?.valueStr, selfRank > 0, totalLen > 1]).toEqual(['100', true, true]);
  const guilds = rank(ann, 3);
  // The score of a guild includes that of its members, so it cannot be below Ann's 100.
  expect(Number(guilds.selfInfo?.valueStr)).toBeGreaterThanOrEqual(100);
  expect(guilds.list!.length).toBeGreaterThan(1);
});

test('in the evening players take score from each other, at the end all are paid by mail', () => {
  const game = startServerInProcess();
  const ann = newcomer(game, 'ann');
  game.clock.advance(HOUR);
  hit(ann, 10_000);
  const fight = (uid: number) => ann.ask('area.guildTaoFaHandler.onPlayerFight', { uid, serverId: 1 });
  const targets = () => ann.ask('cross.crossGuildTaoFaHandler.onTargetList', {}).list ?? [];
  // Targets are listed even in the daytime, but fighting them has to wait for the evening.
  expect(fight(targets()[0]!.id!)).toMatchObject({ errorCode: 500 });

  game.clock.advance(8 * HOUR);
  const [first] = targets();
  const scores = () => rank(ann, 2).list!.reduce((sum, { valueStr }) => sum + Number(valueStr), 0);
  // The info request also touches the shared clock that leads to the mails checked at the end.
  const before = [infoOf(ann).score!, scores()];
  const { record, score = 0, count } = fight(first!.id!);
  expect([record!.rightFights![0]!.id, count]).toEqual([first!.id, 1]);
  // Side 0 is Ann's. Her score must rise if she wins and must not if she loses.
  expect(score > before[0]!).toBe((record!.winSide ?? 0) === 0);
  // The same opponent cannot be fought twice, whoever won.
  expect(fight(first!.id!)).toMatchObject({ errorCode: 500 });
  // Those already fought have left the list, so these are four new ones. With the first they make
  // five, and a sixth fight is refused.
  for (const { id = 0 } of targets().slice(0, 4)) fight(id);
  expect([infoOf(ann).count, fight(targets()[0]!.id!)]).toMatchObject([5, { errorCode: 500 }]);
  const records = ann.ask('area.guildTaoFaHandler.onTaoFaRecord', {}).list!.map(text => JSON.parse(text));
  expect(records[0]).toMatchObject({ name: expect.any(String), score: expect.any(Number) });

  const mails = () => ann.player.mails!.filter(({ cfg_id }) => cfg_id === 1010);
  expect(mails()).toEqual([]);
  game.clock.advance(4 * HOUR);
  // Both strings hold a digit: her own rank and that of her guild, which would be a dash if it had
  // none.
  expect(mails()).toMatchObject([{ strlist: [expect.stringMatching(/\d/), expect.stringMatching(/\d/)] }]);
  expect(hit(ann, 100)).toMatchObject({ errorCode: 500 });
  // 24 hours after the start, score and fights begin again from zero.
  game.clock.advance(11 * HOUR);
  expect(infoOf(ann)).toMatchObject({ score: 0, count: 0 });
});

test('what is won in the evening counts without a fight against the boss, and all who are ranked have a guild', () => {
  const game = startServerInProcess();
  const ann = newcomer(game, 'ann');
  game.clock.advance(9 * HOUR);
  const won = () => Number(rank(ann, 2).selfInfo?.valueStr ?? 0);
  for (const { id: uid = 0 } of ann.ask('cross.crossGuildTaoFaHandler.onTargetList', {}).list ?? []) {
    // More targets may be listed than she may fight. Refused requests have no record and are
    // passed over.
    const { record, score } = ann.ask('area.guildTaoFaHandler.onPlayerFight', { uid, serverId: 1 });
    if (record?.winSide === 0) expect([score! > 0, won()]).toEqual([true, score]);
  }
  // No boss was fought, so this score can come from nothing but the fights she has won.
  expect(won()).toBeGreaterThan(0);
  expect(rank(ann, 2).list!.filter(({ guildName }) => !guildName)).toEqual([]);
});

test('who leaves his score alone is robbed', () => {
  const game = startServerInProcess();
  const ann = newcomer(game, 'ann');
  const types = new Set<number>();
  // Whether a robber comes and wins is luck, so up to six days are tried, and the loop ends with
  // the first record.
  for (let day = 0; day < 6 && types.size === 0; day++) {
    // Without a score there would be nothing to rob.
    hit(ann, 10_000);
    infoOf(ann);
    game.clock.advance(11.9 * HOUR);
    for (const text of ann.ask('area.guildTaoFaHandler.onTaoFaRecord', {}).list ?? [])
      types.add(JSON.parse(text).type);
    // Together with the 11.9 hours above this makes a full day, so each round starts at the same
    // hour.
    game.clock.advance(12.1 * HOUR);
  }
  // Type 2 marks score lost to another. Ann attacks nobody, so no other type may appear.
  expect([...types]).toEqual([2]);
});
