/*
 * Plays whole runs as a player would, with taps, drags and simulated time, against a bench that
 * keeps the server's side in `play.player`. The helpers build on each other: `openEntry` leads to
 * the entry, `challenge` from there onto the island, `startWave` and `winWave` through the
 * fighting. Faults are planned just before the step whose request they should hit, and the tests
 * then compare what the server holds with what the client shows. Tests that come back to the
 * island after a reload or an exit have to answer the confirm window themselves.
 */
import { expect, test, vi } from 'vitest';
import { game } from '#engine/game';
import type { Node } from '#engine/node';
import { DungeonItem } from '#features/copies/hub/dungeon-item';
import { expectStandstill } from '#features/minigames/tests/lost-connection';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { Functions, GuideType } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';
import { ElfLook } from '../board/elf-look';
import { GridPlaceHelper } from '../board/grid-place-helper';
import { TFFightMgr } from '../fight/tf-fight-mgr';
import { TFSprite } from '../fight/tf-sprite';
import { GuideTFGame } from '../guide/guide-tf-game';
import { GuideTFGameId } from '../guide/steps';
import { TFFightTermMgr } from '../state/tf-fight-term-mgr';
import { TFMainFightInfoCom } from '../views/tf-main-fight-info-com';
import { TFMainView } from '../views/tf-main-view';
import { TFTermSelectView } from '../views/tf-term-select-view';
import { prepare } from './player';

const { ItemIdGold } = ItemIdStatic;

/**
 * Looked up at each call and not kept, because tests leave the island and enter it again within
 * one run of the test.
 */
const fight = () => TFFightMgr.instance!;
/**
 * Reads the server's side, where a missing entry counts as 0; the client's own amount is in
 * `playerData.bag`.
 */
const gold = (play: Play) => play.player.items[ItemIdGold] ?? 0;
const termView = (play: Play) => play.find('tfTermSelectView')?.getComponent(TFTermSelectView);

/**
 * Because it reloads, calling it in the middle of a run also serves as leaving the game and coming
 * back. The island has to be entered again afterwards with `challenge`.
 */
async function openEntry(play: Play): Promise<void> {
  play.unlock(Functions.TACTICAL_FAIRIES);
  await play.reload();
  sysData.sysFuncOpen.goHome(Functions.TACTICAL_FAIRIES);
  await play.until(() => !!play.find('tfInfoMainView'), 'the entry shows');
  await play.run(1);
}

async function challenge(play: Play): Promise<void> {
  await play.tap('tfInfoMainView/挑战', 0.5);
  // With a saved run the confirm window comes first. It is left open for the caller, who taps an
  // answer and then waits for the island himself.
  if (play.find('confirmwindow')) return;
  await play.until(() => !!play.find('tfMainView'), 'the island shows');
  await play.run(1);
}

/**
 * Needs at least one fairy on the island: with nobody there the tap starts no wave, and the wait
 * would fail.
 */
async function startWave(play: Play): Promise<void> {
  await play.tap('tfMainView/开战', 0.1);
  await play.until(() => fight().getIsFight(), 'the wave begins');
}

/** All monsters that come fall at once; what the player may choose he takes. */
async function winWave(play: Play): Promise<void> {
  // A team that is already placed is kept, so a second `winWave` goes on with the fairies of the
  // first.
  if (fight().board.getOnFieldSprites().length === 0) prepare(fight());
  await startWave(play);
  const [hero] = fight().getSprites();
  // The hits are dealt in the name of the first fairy, so `onHit` gets her id as the attacker and
  // the monster's id as the victim.
  const id = hero!.getComponent(TFSprite)!.getId();
  // The bound of 200 rounds, each at least 0.3 seconds, keeps a wave that never ends from hanging
  // the test. The manager is read with `?.` since it may be gone once the run is over.
  for (let i = 0; i < 200 && TFFightMgr.instance?.getIsFight(); i++) {
    for (const monster of fight().getMonsters()) fight().onHit(1e9, id, monster.getId(), false);
    await play.run(0.3);
    // An open offer of terms pauses the fight, so it must be answered inside the loop or no
    // further monsters would come.
    await choose(play);
  }
  await play.run(0.5);
  // The last kill can bring an offer too, after the loop has already ended.
  await choose(play);
}

/**
 * Does nothing when no terms are offered, so it can be called after every step. Otherwise it takes
 * the first term.
 */
async function choose(play: Play): Promise<void> {
  const view = termView(play);
  if (!view) return;
  await play.run(0.3);
  await play.tap(view.comTerm[0]!.node, 0.5);
}

/** Wins all waves but the last one in no time: the client plays the run alone. */
async function toLastWave(play: Play): Promise<void> {
  const { info } = fight();
  // The counters are written directly and no wave is fought here. The caller still has to start
  // and win the last one.
  info.wave = info.maxWave;
  info.level = info.maxLevel;
  await play.run(120);
}

/**
 * Begins a wave and then fells each fairy with one huge hit. What follows, an offer of revival or
 * the end of the run, depends on whether a revival was already used.
 */
async function wipeOut(play: Play): Promise<void> {
  await startWave(play);
  for (const node of fight().getSprites()) fight().onHit(1e9, 1, node.getComponent(TFSprite)!.getId(), false);
  await play.run(1);
}

const picture = () => {
  const { board } = fight();
  // The default sort compares the rows as text, such as "12,303,2,13". That is no order by number,
  // but it is the same for the same pieces, so two pictures can be compared whatever order the
  // board lists them in.
  const pieces = board.getPieces().map(({ id, type, level, anchorIndex }) => [id, type, level, anchorIndex]);
  return { cells: board.mapOpenMarking, pieces: pieces.sort(), terms: TFFightTermMgr.instance.terms };
};

test('from the hub onto the island: place, merge, win a wave, take a term, lay a tile, and find it all again', async () => {
  const play = await startPlay();
  play.unlock(Functions.COPIES);
  play.unlock(Functions.TACTICAL_FAIRIES);
  await play.reload();
  await play.tap('homeView/副本', 1);
  // Searched anew at each call, since the row exists only after the hub has been built.
  const row = () => game.scene.getComponentsInChildren(DungeonItem).find(({ fid }) => fid === FbId.tfSprite);
  await play.until(() => !!row(), 'the hub shows it');
  expect(row()!.floorLabel.text).toBe('第1章');
  // The button has to be scrolled into sight before it can be tapped.
  row()!.view!.scrollView.scrollToBottom(0);
  await play.run(0.5);
  await play.tap(row()!.goBtn, 1);
  await play.until(() => !!play.find('tfInfoMainView'), 'the entry shows');
  await play.run(1);
  await challenge(play);

  // A start with an empty island must be refused; the next wave is begun only after fairies have
  // been placed.
  await play.tap('tfMainView/开战', 0.5);
  expect(fight().getIsFight(), 'nobody stands on the island').toBe(false);

  const { board } = fight();
  // The offer is random and may hold no fairy, so it is drawn again until there is one.
  while (board.getElfList().length === 0) board.refreshNewSprite();
  const elf = board.getElfList()[0]!;
  const goal = board.getNodeFloor(16).worldPosition;
  const { x, y } = elf.worldPosition;
  // `drag` takes a distance and not a goal, hence the difference of the two world positions.
  await play.drag(elf, goal.x - x, goal.y - y);
  expect(board.infoOf(elf).anchorIndex, 'dropped where it was carried').toBe(16);

  // Makes a level 1 piece with an id of its own. It is not yet on a cell: that is left to
  // `onSprite` or to a drag.
  const add = (type: number) => {
    const { pieces } = playerData.tfGameData;
    return board.createSprite(
      Object.assign(pieces.getSpriteByType(type, 1), { id: playerData.tfGameData.getNewId() }),
    );
  };
  board.onSprite(add(303), 13);
  const second = add(303);
  board.arranged();
  // The second fairy's position is read after this pause, because the distance of the drag is
  // reckoned from where she then stands.
  await play.run(0.2);
  const target = board.getNodeFloor(13).worldPosition;
  await play.drag(second, target.x - second.worldPosition.x, target.y - second.worldPosition.y);
  const merged = board.getPieces().filter(({ type, level }) => type === 303 && level === 2);
  // Two of type 303 at level 1 must become one at level 2 on cell 13. Comparing the whole list
  // also rules out a second merged piece.
  expect(merged.map(({ anchorIndex }) => anchorIndex)).toEqual([13]);
  const heights = board.nodeSprites.map(node => node.getComponent(ElfLook)!.figure.node.y);
  // A set of the heights has size 1 just when all figures stand equally high.
  expect(new Set(heights).size, 'who has jumped for joy stands where the others do').toBe(1);

  await winWave(play);
  await winWave(play);
  // A run begins at wave 1, so two wins lead to wave 3.
  expect(fight().info.wave).toBe(3);
  expect(TFFightTermMgr.instance.terms.length, 'a term came with a new level').toBeGreaterThan(0);

  const tile = board.createTile(
    Object.assign(playerData.tfGameData.pieces.getTileByShapeType(1), {
      id: playerData.tfGameData.getNewId(),
    }),
  );
  board.arranged();
  await play.run(0.2);
  // Cell 27 lies outside the island at first, so its mark can become 1 only through the tile laid
  // here.
  const free = board.getNodeFloor(27).worldPosition;
  await play.drag(tile, free.x - tile.worldPosition.x, free.y - tile.worldPosition.y);
  await play.tap('tfMainView/确定', 0.5);
  expect(board.mapOpenMarking[27]).toBe(1);

  // Taken before the reload. Cells, pieces with their ids and levels, and terms must all come back
  // from what was saved.
  const before = picture();
  await openEntry(play);
  await challenge(play);
  await play.tap('confirmwindow/确定', 1);
  await play.until(() => !!play.find('tfMainView'), 'the island is back');
  await play.run(1);
  expect(picture()).toEqual(before);
  expect(fight().info.wave).toBe(3);
  expectAgreement(play);
});

test('a revival is paid once, also when files and its answer are lost; the second time the run is over', async () => {
  const play = await startPlay();
  play.player.items[ItemIdGold] = 100;
  await openEntry(play);
  await challenge(play);
  // The pattern matches the two windows this test depends on; the taps further down prove that
  // they open all the same.
  play.missing = /confirmwindow|tfResultFail/;
  prepare(fight());
  const life = () => fight().getComponent(TFMainFightInfoCom)!.pbHp.progress;
  expect(life()).toBe(1);
  await wipeOut(play);
  expect(life()).toBe(0);
  // The answer to the payment is lost, so the client has to find out whether it was taken. Of 100
  // gold 50 must be left on both sides; a second payment would leave 0.
  play.server.faults.plan('connector.tacticalHandler.costItems', 'cut');
  await play.tap('confirmwindow/确定', 1);
  await play.until(() => fight().info.replayTime === 1, 'the wave begins anew', 40);
  await play.run(3);
  expect([gold(play), playerData.bag.getAmount(ItemIdGold), life()]).toEqual([50, 50, 1]);

  await wipeOut(play);
  // One revival has been used, so the failure view comes at once, with no confirm window before
  // it.
  await play.until(() => !!play.find('tfResultFail'), 'the run is over');
  await play.tap('tfResultFail/再来一次', 2);
  // A new try starts at wave 1 with the count of revivals back at 0, which is why the next defeat
  // offers a revival again.
  expect([fight().info.wave, fight().info.replayTime, fight().getIsPause()]).toEqual([1, 0, false]);

  prepare(fight());
  await wipeOut(play);
  await play.tap('confirmwindow/取消', 1);
  await play.tap('tfResultFail/离开', 2);
  // Declining costs nothing: the gold is still the 50 left after the first revival.
  expect([play.find('tfMainView'), gold(play)]).toEqual([undefined, 50]);
  expectAgreement(play);
});

test('a pass opens the next chapter and its boxes pay once, also when the answer is lost', async () => {
  const play = await startPlay();
  await openEntry(play);
  await challenge(play);
  prepare(fight());
  await toLastWave(play);
  // Planned before the winning wave, because the result is reported as soon as the run is passed.
  play.server.faults.plan('connector.tacticalHandler.finalResult', 'cut');
  await winWave(play);
  expect(play.text('tfMainView')).toContain('10/10波');
  await play.until(() => !!play.find('commonPassSuccess'), 'the pass is known', 40);
  expect(play.player.fairies).toMatchObject({ copyLevel: 2, dayPass: 1 });
  // Closing the success view without choosing a button must lead off the island as well.
  play.find('commonPassSuccess')!.destroy();
  await play.run(3);
  expect(play.find('tfMainView')).toBeUndefined();
  // The server already stands at chapter 2; this waits until the client has learned it too.
  await play.until(() => playerData.tfGameData.copyLevel === 2, 'the next chapter is open');

  const before = gold(play);
  const [row] = sysData.sysTFGame.haloElfChapterRef;
  await play.wait(playerData.tfGameData.requestWaveReward());
  await play.run(1);
  // The expected amount comes from the first chapter's row, so the test follows the table when its
  // numbers change.
  expect(gold(play) - before).toBe(row!.Rewards3[0]![1]);
  expect(await play.wait(playerData.tfGameData.requestWaveReward()), 'not again').toBe(false);
  expectAgreement(play);

  await openEntry(play);
  await challenge(play);
  prepare(fight());
  await toLastWave(play);
  play.server.faults.plan('connector.tacticalHandler.finalResult', 'drop');
  // `winWave` will not do here: the last kill has to bring a new level and the pass at the same
  // moment.
  await startWave(play);
  const { info } = fight();
  // With the wave cut to two monsters, both can be awaited and then felled in the same frame.
  info.waveMaxNum = 2;
  await play.until(() => fight().getMonsters().length === 2, 'both monsters are there');
  // Back at level 1 with 1 point needed, the coming kills would normally bring an offer of terms.
  // As the run ends with them, none may appear.
  Object.assign(info, { level: 1, maxExp: 1 });
  const id = fight().getSprites()[0]!.getComponent(TFSprite)!.getId();
  for (const monster of fight().getMonsters()) fight().onHit(1e9, id, monster.getId(), false);
  await play.run(1);
  expect(termView(play), 'there is nothing left to choose for').toBeUndefined();
  // The first pass made it 1, and this one counts although its report met a fault.
  expect(play.player.fairies.dayPass).toBe(2);
  // The third chapter opens.
  play.clock.advance(DAY * 1000);
  await openEntry(play);
  await challenge(play);
  // A window here would mean that the finished run was still kept as one to be resumed.
  expect(play.find('confirmwindow'), 'a passed chapter is not offered again').toBeUndefined();
});

test('who leaves while terms are offered after a wave gets wave and choice again, and keeps what he has paid', async () => {
  const play = await startPlay();
  play.player.items[ItemIdGold] = 100;
  await openEntry(play);
  await challenge(play);
  play.missing = /tfTermSelectView/;
  prepare(fight());
  await startWave(play);
  const { info } = fight();
  // So much is needed for a level that no offer can interrupt the wave.
  info.maxExp = 1e9;
  const id = fight().getSprites()[0]!.getComponent(TFSprite)!.getId();
  while (fight().getIsFight()) {
    // Lowered when a single monster is left to kill, so that the level comes with the end of the
    // wave and the offer opens after the fight is over.
    if (info.killNum === info.waveMaxNum - 1) info.maxExp = 1;
    for (const monster of fight().getMonsters()) fight().onHit(1e9, id, monster.getId(), false);
    await play.run(0.3);
  }
  await play.until(() => !!termView(play), 'terms are offered');
  await play.run(0.5);
  await play.tap('tfTermSelectView/换一批', 0.5);
  // The client has already moved on to wave 2 and level 2, and one paid change of terms is
  // counted.
  expect(info).toMatchObject({ wave: 2, level: 2, refreshTermCount: 1 });

  play.missing = undefined;
  await openEntry(play);
  await challenge(play);
  await play.tap('confirmwindow/确定', 1);
  await play.until(() => !!play.find('tfMainView'), 'the island is back');
  // Wave and level fall back to the start of the unfinished step, while the count of paid changes
  // stays at 1. Otherwise the player would lose what he bought by leaving.
  expect(fight().info).toMatchObject({ wave: 1, level: 1, refreshTermCount: 1 });
});

test('after three passes a fourth has to wait: the run can be finished the next day', async () => {
  const play = await startPlay();
  await openEntry(play);
  play.player.fairies.dayPass = 3;
  // The number of passes was changed on the server, so the client has to ask for it before the run
  // starts.
  await play.wait(playerData.tfGameData.requestBasicCopyInfo());
  await challenge(play);
  prepare(fight());
  // Makes sure the server holds a run that can be offered for continuing on the next day.
  fight().saves.saveAll();
  await toLastWave(play);
  await winWave(play);
  await play.until(() => !play.find('tfMainView'), 'the player is led out');
  // The chapter does not advance and the saved text is still there, so the win is not counted but
  // the run is not lost either.
  expect([play.player.fairies.copyLevel, !!play.player.fairies.texts.Info]).toEqual([1, true]);

  play.clock.advance(DAY * 1000);
  await openEntry(play);
  expect(playerData.tfGameData.dayPass, 'another day').toBe(0);
  await challenge(play);
  await play.tap('confirmwindow/确定', 1);
  await play.until(() => !!play.find('tfMainView'), 'the run goes on');
  await play.run(1);
  await toLastWave(play);
  await winWave(play);
  await play.until(() => !!play.find('commonPassSuccess'), 'the chapter is passed');
  expect(play.player.fairies.copyLevel).toBe(2);
  await play.tap('commonPassSuccess/下一章', 2);
  // The button leads straight into a new run: chapter 2, wave 1, with fairies on offer.
  expect([fight().info.chapter, fight().info.wave, fight().board.getElfList().length > 0]).toEqual([
    2,
    1,
    true,
  ]);
  expect(fight().getIsPause()).toBe(false);
});

test('who cannot pay for new terms keeps the offer', async () => {
  const play = await startPlay();
  await openEntry(play);
  play.player.items[ItemIdGold] = 0;
  // Both sides are set to 0, the server's amount and the client's, so that neither believes the
  // player can pay.
  playerData.bag.setPopNum(ItemIdGold, 0);
  await challenge(play);
  prepare(fight());
  await startWave(play);
  fight().updateInfo(3, 1000);
  await play.until(() => !!termView(play), 'terms are offered');
  await play.run(0.5);
  const offer = termView(play)!.getList();
  expect(offer).toHaveLength(3);
  await play.tap('tfTermSelectView/换一批', 0.5);
  // `toBe` asks for the very same list and not an equal one, so a new draw that happened to match
  // would fail.
  expect(termView(play)!.getList()).toBe(offer);
  expect(fight().getIsPause()).toBe(true);

  await play.give(ItemIdGold, 60);
  // Takes all three terms for gold at once, which also closes the offer and ends the pause.
  await play.tap('tfTermSelectView/全部获得', 1);
  expect([fight().getIsPause(), TFFightTermMgr.instance.terms.length]).toEqual([false, 3]);
  // With an empty default, a text that was never saved makes `JSON.parse` throw, and the test
  // fails.
  const { Info = '', Term = '' } = play.player.fairies.texts;
  expect(JSON.parse(Term), 'paid for, and kept at once').toHaveLength(3);
  // The purchase is written into the state from the start of the wave: `getAllTermCount` is 1,
  // while level and experience show nothing of the fight in progress.
  expect(JSON.parse(Info), 'all else is as when the wave began').toMatchObject({
    getAllTermCount: 1,
    level: 1,
    exp: 0,
  });
});

test('a run that cannot be loaded is not overwritten', async () => {
  const play = await startPlay();
  await openEntry(play);
  await challenge(play);
  prepare(fight());
  await play.run(1);
  // A copy, because the server's object may change in place and would then be compared with
  // itself.
  const before = { ...play.player.fairies.texts };
  await openEntry(play);
  play.server.faults.plan('connector.tacticalHandler.loadKeyValue', 'cut');
  // Tapped directly, since `challenge` would wait for an island that must not appear. The long
  // pause gives the client time to try again and give up.
  await play.tap('tfInfoMainView/挑战', 30);
  expect([play.find('tfMainView'), play.find('confirmwindow')]).toEqual([undefined, undefined]);
  expect(play.player.fairies.texts).toEqual(before);
});

test('no run begins before the server has told who takes part, and none goes on without a connection', async () => {
  const play = await startPlay();
  // The refusal holds for three requests, enough to cover the opening of the entry and the first
  // tap; the later `challenge` gets through.
  play.server.faults.plan('connector.tacticalHandler.fightList', { refuse: 500 }, 3);
  await openEntry(play);
  expect(playerData.tfGameData.haloList).toEqual([]);
  await play.tap('tfInfoMainView/挑战', 1);
  expect(play.find('tfMainView')).toBeUndefined();
  await challenge(play);
  // Once the lineup is known, the pool must hold kinds that can be drawn, those with a `Mark`
  // above 0.
  const kinds = playerData.tfGameData.elfRandomPoolRefs.filter(({ Mark }) => Mark > 0);
  expect(kinds.length).toBeGreaterThan(0);
  prepare(fight());
  await startWave(play);
  // The countdown to the next monster serves as the measure: it must stand still while the
  // connection is gone.
  await expectStandstill(play, () => fight().refreshMonsterCD);
});

test('what was saved on a breaking connection is saved on the next one', async () => {
  const play = await startPlay();
  await openEntry(play);
  await challenge(play);
  await play.run(1);
  // Drawing a new offer causes a save, and the connection breaks during it. Eight seconds leave
  // room to connect and save again.
  play.server.faults.plan('connector.tacticalHandler.saveMapper', 'cut');
  await play.tap('tfMainView/换一批', 8);
  const { info, board } = fight();
  const { Info = '', Sprite = '' } = play.player.fairies.texts;
  expect(JSON.parse(Info).gold).toBe(info.gold);
  const ids = (pieces: readonly { id: number }[]) => pieces.map(({ id }) => id);
  // Compared in order, so the pieces must have been saved just as the board lists them.
  expect(ids(JSON.parse(Sprite))).toEqual(ids(board.getPieces()));

  play.server.faults.plan('connector.tacticalHandler.saveMapper', 'cut');
  playerData.tfGameData.clearAllRecordData();
  playerData.tfGameData.saveRecord(['SpriteRef'], {});
  await play.run(8);
  // The old run is cleared and a new text saved while the connection breaks. Neither may the old
  // texts return, nor may the clearing take the new one with it.
  expect(Object.keys(play.player.fairies.texts), 'only the next run').toEqual(['SpriteRef']);
});

test('what the server refuses to save is saved a little later, with what came after it', async () => {
  const play = await startPlay();
  await openEntry(play);
  await challenge(play);
  await play.run(1);
  const { tfGameData } = playerData;
  // One refusal, so the clearing fails at first and the save made after it has to keep its place
  // behind it.
  play.server.faults.plan('connector.tacticalHandler.clearKeyValue', { refuse: 500 });
  tfGameData.clearAllRecordData();
  tfGameData.saveRecord(['SpriteRef'], {});
  await play.run(1);
  // After a second the old text is still there: the refused clearing has not yet been repeated.
  expect(Object.keys(play.player.fairies.texts)).toContain('Info');
  await play.run(11);
  expect(Object.keys(play.player.fairies.texts)).toEqual(['SpriteRef']);
});

test('a server that refuses every save is soon left alone, and the run goes on from what it has not taken', async () => {
  const play = await startPlay();
  await openEntry(play);
  await challenge(play);
  const save = 'connector.tacticalHandler.saveKeyValue';
  // The spy lets the calls through and counts them.
  const request = vi.spyOn(gameApi.tfGameApi, 'reqSaveKeyValue');
  play.server.faults.plan(save, { refuse: 500 }, 1000);
  await play.tap('tfMainView/换一批', 1);
  const { info } = fight();
  const idsOn = ({ board }: TFFightMgr) => board.getPieces().map(({ id }) => id);
  const offer = idsOn(fight());
  await play.run(320);
  const { length } = request.mock.calls;
  // Nearly all of the 1000 planned refusals stay unused, so the end of the requests comes from the
  // client giving up. The same count after another 330 seconds shows that it does not start again
  // by itself.
  expect(length).toBeLessThan(10);
  await play.run(330);
  expect(request).toHaveBeenCalledTimes(length);

  // Leaves through the view and without a reload, so that the client keeps in memory what the
  // server never took.
  play.find('tfMainView')!.getComponent(TFMainView)!.onclickExit();
  await play.run(1);
  await challenge(play);
  await play.tap('confirmwindow/确定', 1);
  await play.until(() => !!play.find('tfMainView'), 'the island is back');
  await play.run(1);
  expect(fight().info.gold).toBe(info.gold);
  expect(idsOn(fight())).toEqual(offer);
});

test('a helper finds her neighbours between two waves, when some who have fought are gone', async () => {
  const play = await startPlay();
  await openEntry(play);
  await challenge(play);
  await winWave(play);
  const { board } = fight();
  const [gone, neighbour] = board.getOnFieldSprites();
  // Removes one who has fought, so that the helper's search has to cope with a fairy who is no
  // longer there.
  board.removeSprite(gone!);
  await play.run(0.1);
  const [beside] = GridPlaceHelper.besides(board.infoOf(neighbour!).anchorIndex);
  const { pieces } = playerData.tfGameData;
  const helper = board.createSprite(pieces.getUpgradeSprite(203, 1, beside!));
  // The targets are read from the new helper's own tree interface; as she stands beside a living
  // neighbour, the list cannot be empty.
  expect(helper.getComponent(TFSprite)!.tree!.getInterface().targets.length).toBeGreaterThan(0);
});

/** A newcomer whom the guide has led onto the island. */
async function startGuided(play: Play) {
  play.unlock(Functions.TACTICAL_FAIRIES);
  await play.reload();
  play.memory.delete('skip_new_player_guide');
  // Set after the reload and before the entry opens, so that the page is built with the guide at
  // its first step.
  playerData.guideData[GuideType.TFGame] = GuideTFGameId.Enter;
  sysData.sysFuncOpen.goHome(Functions.TACTICAL_FAIRIES);
  await play.until(() => !!play.find('tfInfoMainView'), 'the entry shows');
  await play.run(1.5);
  await challenge(play);
  const { board } = fight();
  // Both positions are read at the moment of the drop, as the fairies still waiting may move when
  // one of them leaves.
  const drop = async (elf: Node, cell: number) => {
    const [from, to] = [elf.worldPosition, board.getNodeFloor(cell).worldPosition];
    await play.drag(elf, to.x - from.x, to.y - from.y);
    await play.run(0.3);
  };
  return { board, drop, step: () => playerData.guideData[GuideType.TFGame] };
}

test('the guide lets go of a newcomer who merges the first fairies at once', async () => {
  const play = await startPlay();
  const { board, drop, step } = await startGuided(play);
  // Each drop takes the first who still waits. The two of type 303 meet on cell 17 and merge, the
  // third goes to 15: three drops, two on the field.
  for (const cell of [17, 17, 15]) await drop(board.getElfList()[0]!, cell);
  expect([board.getOnFieldSprites().length, step()]).toEqual([2, GuideTFGameId.DragOn]);
});

test('a guide leads a newcomer from the start button to the first tile, and does not come again', async () => {
  const play = await startPlay();
  const { Start, DragOn, ElfIntro, Refresh, Merge, AllElfOn, TermSelect, DragTileOn } = GuideTFGameId;
  const { board, drop, step } = await startGuided(play);
  expect(step()).toBe(Start);

  const kinds = () => board.getElfList().map(node => board.infoOf(node).type);
  expect(kinds()).toEqual([303, 303, 101]);
  // The guide's mask lies over the start button, so the tap is rejected as covered.
  await expect(play.tap('tfMainView/开战'), 'the guide is forced').rejects.toThrow('covered');
  // Three different cells, so this time nobody merges and the two of type 303 stay apart on 17 and
  // 12.
  for (const cell of [17, 12, 15]) await drop(board.getElfList()[0]!, cell);
  expect(step()).toBe(DragOn);
  await play.run(1);
  const mask = fight().getComponent(GuideTFGame)!.guideMask;
  await play.tap(mask.node_hit, 1);
  expect(step()).toBe(ElfIntro);
  await play.tap('tfMainView/换一批', 1);
  expect([step(), kinds()]).toEqual([Refresh, [303, 102, 101]]);
  await drop(board.getElfList()[0]!, 17);
  // The new 303 was dropped on cell 17, where one of her kind already stood.
  expect(step()).toBe(Merge);
  await drop(board.getElfList()[0]!, 13);
  await drop(board.getElfList()[0]!, 21);
  expect(step()).toBe(AllElfOn);
  await play.run(1.5);
  await winWave(play);
  await winWave(play);
  expect(step()).toBe(TermSelect);
  // Two waves do not always bring a tile, so a third is won if there is none.
  if (board.getTileList().length === 0) await winWave(play);
  await play.run(1);
  await drop(board.getTileList()[0]!, 27);
  // The step is compared on both sides: a guide finished just on the client would come again after
  // the next login.
  expect([step(), play.player.guides[GuideType.TFGame]]).toEqual([DragTileOn, DragTileOn]);
  await play.tap('tfMainView/确定', 0.5);
  expect(board.mapOpenMarking[27]).toBe(1);
});

test('the cells of the guide lie on the board, the second one beside the island', () => {
  const { initMap, besides } = GridPlaceHelper;
  // In `initMap` a 0 marks a cell of the island and -1 one outside it. The guide's tile needs a
  // cell of the second kind that touches one of the first.
  expect([initMap[17], initMap[27]]).toEqual([0, -1]);
  expect(besides(27).some(cell => initMap[cell] === 0)).toBe(true);
});
