/*
 * Plays the fairies' runs through their routes, on a server in the same process whose clock the
 * tests move. `begin` gives each test a new server and a player with the function unlocked and 500
 * gold, along with short forms of the requests. The tests look at the answers and at the player's
 * stored state, above all to see that refused requests leave it unchanged.
 */
import { expect, test } from 'vitest';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { unlock } from '#tests/play/unlock';

const MINUTE = 60_000;
const { ItemIdGold } = ItemIdStatic;
const [REFRESH, REVIVE] = [201, 203];
/**
 * Counted from the table, this is also the number of the last wave of chapter 1.
 */
const waves = tables.halowave.filter(({ type }) => type === 1).length;

function begin() {
  const process = startServerInProcess();
  const ann = new Friend(process, 'ann');
  unlock(ann.player, Functions.TACTICAL_FAIRIES);
  ann.player.items[ItemIdGold] = 500;
  const pay = (forWhat: number, id: number, num: number) =>
    ann.ask('connector.tacticalHandler.costItems', { forWhat, costItemList: [{ id, num }] });
  const save = (key: string[], value: string[]) =>
    ann.ask('connector.tacticalHandler.saveKeyValue', { key, value });
  const win = (copyLevel: number, wave: number) =>
    ann.ask('connector.tacticalHandler.waveThrough', { copyLevel, wave });
  const pass = (copyLevel: number) => ann.ask('connector.tacticalHandler.finalResult', { copyLevel });
  const lineUp = (...entries: [id: number, pos: number][]) =>
    ann.ask('connector.tacticalHandler.fightListChanged', {
      changePositions: entries.map(([id, pos]) => ({ id, pos })),
    });
  const wait = (minutes: number) => process.clock.advance(minutes * MINUTE);
  return { process, ann, pay, save, win, pass, lineUp, wait };
}

test('prices are those of the table, and a run has one revival', () => {
  const { ann, pay, save } = begin();
  save(['Info'], ['{"wave":3}']);
  expect(pay(REFRESH, ItemIdGold, 1).errorCode, 'a price of his own').toBeDefined();
  expect(pay(999, ItemIdGold, 20).errorCode).toBeDefined();
  expect(pay(REFRESH, ItemIdGold, 20).errorCode).toBeUndefined();
  expect(pay(REVIVE, ItemIdGold, 50).errorCode).toBeUndefined();
  expect(pay(REVIVE, ItemIdGold, 50).errorCode, 'a second revival').toBeDefined();
  // 500 less one refresh of 20 and one revival of 50: the three refused requests have cost
  // nothing.
  expect(ann.player.items[ItemIdGold]).toBe(430);
  // Without `Info` there is no run, and that is what makes the revival available again.
  ann.ask('connector.tacticalHandler.clearKeyValue', { key: ['Info'] });
  expect(pay(REVIVE, ItemIdGold, 50).errorCode, 'in the next run').toBeUndefined();
});

test('a chapter is passed by waves that took their time, also when a report was lost', () => {
  const { process, ann, save, win, pass, wait } = begin();
  // This starts the clock of the run. No time passes before the next two reports, so `pass` and
  // the last wave are both refused.
  save(['Info'], ['{"wave":1}']);
  expect(pass(1).errorCode, 'no wave was won').toBeDefined();
  expect(win(1, waves).errorCode).toBeDefined();
  expect(win(2, 1).errorCode, 'a closed chapter').toBeDefined();
  wait(1);
  // Wave 3 is the first to be reported, so the minute has to cover waves 1, 2 and 3 together.
  expect(win(1, 3).errorCode, 'the reports of two waves were lost').toBeUndefined();
  expect(ann.player.fairies.copyWave).toBe(3);
  wait(5);
  // The waves after the third were not reported either; `finalResult` judges them itself by the
  // five minutes that went by.
  expect(pass(1)).toMatchObject({ copyLevel: 2, dayPass: 1 });
  // Passing has set the last wave back to 0, so the whole chapter would need its time again.
  expect(pass(1).errorCode, 'told again at once').toBeDefined();
  // One request opens all boxes that are due, here three, and leaves none for the next.
  expect(ann.ask('connector.tacticalHandler.waveReward', {}).waveIndex).toBe(3);
  expect(ann.ask('connector.tacticalHandler.waveReward', {}).errorCode, 'paid once').toBeDefined();
  wait(5);
  expect(pass(1), 'a chapter played again lowers nothing').toMatchObject({ copyLevel: 2, dayPass: 2 });
  ann.leave();
  wait(24 * 60);
  // She was away at midnight, so it is `begin` that sets the count back when she returns.
  expect(new Friend(process, 'ann').player.fairies.dayPass, 'a day has begun without her').toBe(0);
});

test('the line-up has each fairy once, in places that are open', () => {
  const { ann, lineUp } = begin();
  expect(lineUp([303, 0], [101, 1]).errorCode).toBeUndefined();
  // In turn: nobody, one fairy in two places, two fairies in one place, a locked place, and two
  // ids that `canFight` turns down.
  const refused: [id: number, pos: number][][] = [
    [],
    [
      [303, 0],
      [303, 1],
    ],
    [
      [303, 0],
      [101, 0],
    ],
    [[303, 5]],
    [[205, 0]],
    [[1, 0]],
  ];
  for (const entries of refused) expect(lineUp(...entries).errorCode, JSON.stringify(entries)).toBeDefined();
  // The line-up from before the refusals still stands.
  expect(ann.player.fairies.lineup.map(({ id }) => id)).toEqual([303, 101]);
});

test('only the four texts are kept, and none that is too long', () => {
  const { save, ann } = begin();
  // Every plain object inherits `constructor`, so a check with `in` would accept it as a key.
  expect(save(['constructor'], ['{}']).errorCode).toBeDefined();
  expect(save(['Info', 'Term'], ['{}']).errorCode).toBeDefined();
  // One character more than is allowed; below, one cell more than the board has.
  expect(save(['Info'], ['x'.repeat(20_001)]).errorCode).toBeDefined();
  expect(
    ann.ask('connector.tacticalHandler.saveMapper', { mapper: Array(36).fill(0) }).errorCode,
  ).toBeDefined();
  expect(ann.player.fairies.texts).toEqual({});
});
