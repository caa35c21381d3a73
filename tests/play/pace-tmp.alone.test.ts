/*
 * Lets the game play itself for some hours of its own clock and writes down how fast the player
 * gets on. Each round of the loop deals with open windows, then starts fights or calls the boss.
 * Every 90 seconds `grow` uses up what the player has, asking the server's services directly
 * through `call`. Every ten minutes the progress and the reasons for idle steps are appended to
 * the log. Nothing is compared with expected values.
 */
import { writeFileSync, appendFileSync } from 'node:fs';
import { test } from 'vitest';
import { features } from '#server/features/index';
import { contextOf } from '#server/context';
import { Refusal } from '#server/feature';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { gameApi } from '#startup/game-api';
import { tasksOf } from '#server/tasks';
import { playerData } from '#state/player-data';
import { startPlay } from './bench';
import { battle, closeAdvice, isDeciding } from './fighting';

const all = features.flatMap(f => f.services ?? []);
function call(player: Player, route: string, body: object = {}): boolean {
  const service = all.find(s => s.route === route);
  // A misspelt route must not look like a refusal, which only gives false.
  if (!service) throw new Error(route);
  // After a service has answered, each feature's `answered` runs with the same context. Only a
  // Refusal becomes false; other errors end the test.
  try { const c = contextOf(player); (service.answer as any)(player, body, c); for (const f of features) f.answered?.(player, c); return true; } catch (error) { if (!(error instanceof Refusal)) throw error; return false; }
}
/**
 * Asks for everything in turn and lets refusals decide what is possible, so most results are
 * ignored.
 */
function grow(player: Player) {
  const { info, items, skills } = player;
  // Filled up to 50 but never lowered: 12 becomes 50, and 80 stays.
  items[1003] = Math.max(items[1003] ?? 0, 50);
  const titles = new Set(tables.titleRef.flatMap(r => r.task));
  for (const { taskid } of tasksOf(player)) if (!titles.has(taskid)) call(player, 'connector.playerHandler.taskFinish', { taskId: taskid });
  for (let i = 0; i < 5; i++) call(player, 'connector.playerHandler.onLevelUp');
  call(player, 'connector.playerHandler.titleUpgrade');
  call(player, 'connector.equipHandler.boxUpgrade');
  for (let t = 1; t <= 10; t++) call(player, 'connector.equipHandler.equipUpgrade', { equipType: t, useLuck: 0, useProtect: 0 });
  for (let c = 2; c <= 28; c++) if (call(player, 'connector.roleHandler.onCareerAdvance', { iCareer: c })) break;
  call(player, 'connector.skillNewHandler.active');
  const ids = Object.keys(skills.levels).map(Number);
  for (const id of ids) call(player, 'connector.skillNewHandler.starUp', { id, extendItems: '[]' });
  // A star weighs as much as three levels, and a missing entry counts as one star. Level 5 with 3
  // stars makes 14 and goes before level 10 with 1 star, which makes 13.
  const best = [...ids].sort((a, b) => skills.levels[b]! + 3 * (skills.stars[b] ?? 1) - skills.levels[a]! - 3 * (skills.stars[a] ?? 1));
  // Tries the best six, then five and so on, until a group is accepted.
  for (let n = 6; n > 0; n--) if (call(player, 'connector.skillNewHandler.setSkillGroup', { groupId: skills.group, idList: JSON.stringify(best.slice(0, n)) })) break;
  // The loop has no body: each call raises the level once, and the first refusal ends it.
  for (const id of best.slice(0, 6)) while (call(player, 'connector.skillNewHandler.levelUp', { id }));
  call(player, 'connector.companionNewHandler.onCompanionCompoundAll');
  const pets = Object.keys(items).map(Number).filter(id => id > 11100 && id < 12100 && items[id]! > 0).sort((a, b) => (b % 100) - (a % 100));
  // Keeps the highest of each hundred: reversed, the ids run upwards in their last two digits, and
  // the Map keeps the last one set. Of 11203 and 11207, both under 112, 11207 stays.
  const chosen = [...new Map(pets.reverse().map(id => [Math.floor(id / 100), id])).values()].sort((a, b) => (b % 100) - (a % 100));
  call(player, 'connector.companionNewHandler.onCompanionRulerShangZhen', { iScheme: player.pets.scheme, infos: chosen.slice(0, 5).map(id => ({ id })) });
  // Three passes, because what was refused at first may be granted once other positions have been
  // filled.
  for (let k = 0; k < 3; k++) for (let t = 1; t <= 30; t++) for (let p = 1; p <= 12; p++) call(player, 'connector.roleHandler.onTalantAllot', { iTalentType: t, iTalentPos: p });
  call(player, 'connector.roleHandler.onUnlockStamp');
  for (const id of Object.keys(player.career.stamps)) call(player, 'connector.roleHandler.onAwakenUpgrade', { iStampId: Number(id), iLv: 1 });
}

test('pace', async () => {
  const play = await startPlay();
  const out = '/tmp/pace.log'; const whys: Record<string, number> = {};
  writeFileSync(out, '');
  const now = () => play.clock.device.steady() / 1000;
  const begin = now();
  await play.reload();
  await play.tap('自动开箱', 0.5);
  await play.tap('equip_auto/开始', 1);
  let nextBoss = 0, nextGrow = 0, nextPrint = 0, idle = 0, steps = 0, kills = 0;
  const isIn = () => battle().ff.node.active;
  while (now() - begin < Number(process.env['PACE'] ?? 3) * 3600) {
    await closeAdvice(play);
    if (play.views().length > 1 && !isDeciding(play)) {
      // The first view stays open. A tap that fails is passed over, and the next round tries
      // again.
      for (const v of play.views().slice(1)) if (play.find(v + '/close')) await play.tap(v + '/close', 0.1).catch(() => {});
    }
    if (isDeciding(play)) {
      await play.run(0.2);
      const text = play.text('equipPop');
      const better = /装备/.test(text);
      await play.tap(better ? 'equipPop/装备' : 'equipPop/出售', 0.2).catch(() => {});
      if (play.find('confirmwindow')) await play.tap('confirmwindow/继续', 0.2).catch(() => {});
    } else if (play.find('出战')) await play.tap('出战', 0.2).catch(() => {});
    else if (now() >= nextBoss && play.find('挑战首领')) {
      // Set before the tap, so that a failed one also waits a minute.
      nextBoss = now() + 60;
      await play.tap('挑战首领').catch(() => {});
    }
    if (now() >= nextGrow) {
      nextGrow = now() + 90;
      grow(play.player);
      // `grow` has changed the server's player without the client asking.
      gameApi.catchUp();
    }
    const step = 0.2;
    await play.run(step);
    steps++;
    if (!isIn() || battle().ff.B.length === 0) {
      idle++;
      const b = battle() as any;
      // The first reason that fits is counted, so a fight both held and paused counts as `held`.
      const why = !b.isFight ? 'home' : !isIn() ? 'leaving' : b.pause.isHeld ? 'held' : b.doors.__openDoor ? 'door' : b.bossTips.node.active ? 'warning' : b.battleSuc.node.active ? 'banner' : b.swapMask.active ? 'curtain' : b.ff.fType === 1 ? 'bossfield' : b.ff.pause ? 'paused' : 'waiting';
      whys[why] = (whys[why] ?? 0) + 1;
    }
    if (now() >= nextPrint) {
      nextPrint = now() + 600;
      const { info } = play.player;
      // Stage 10012 is written as 12. With 450 idle steps of 3000, idle is 15%.
      appendFileSync(out, `${Math.round((now() - begin) / 60)} min: stage ${info.stageId! - 10000} level ${info.level} title ${info.titleLevel} box ${info.boxLevel} score ${playerData.attr.getFightScore()} idle ${Math.round((100 * idle) / steps)}% boxes ${play.player.items[1003]} views ${play.views()}\n`);
      appendFileSync(out, JSON.stringify(whys) + ' of ' + steps + '\n'); for (const k in whys) delete whys[k];
      // Steps and reasons start anew, so each entry tells only of the time since the last.
      idle = steps = 0;
    }
  }
  void kills;
}, 1_200_000);
