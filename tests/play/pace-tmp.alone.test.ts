import { writeFileSync, appendFileSync } from 'node:fs';
import { test } from 'vitest';
import { gameApi } from '#startup/game-api';
import { tasksOf } from '#server/tasks';
import { playerData } from '#state/player-data';
import { startPlay } from './bench';
import { battle, closeAdvice, isDeciding } from './fighting';

test('pace', async () => {
  const play = await startPlay();
  const out = '/tmp/pace.log';
  writeFileSync(out, '');
  const now = () => play.clock.device.steady() / 1000;
  const begin = now();
  await play.reload();
  let nextBoss = 0, nextGrow = 0, nextPrint = 0, idle = 0, steps = 0, kills = 0;
  const ask = (route: string, body: object) => gameApi.ask(route as never, body as never);
  const isIn = () => battle().ff.node.active;
  while (now() - begin < Number(process.env['PACE'] ?? 3) * 3600) {
    await closeAdvice(play);
    if (play.views().length > 1 && !isDeciding(play)) {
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
      nextBoss = now() + 60;
      await play.tap('挑战首领').catch(() => {});
    }
    if (now() >= nextGrow) {
      nextGrow = now() + 60;
      const { player } = play;
      player.items[1003] = Math.max(player.items[1003] ?? 0, 50);
      for (const { taskid } of tasksOf(player)) {
        const p = player.info.taskStatus?.[taskid];
        if (p !== undefined && p > 0) await play.wait(ask('connector.playerHandler.taskFinish', { taskId: taskid }));
      }
      for (let i = 0; i < 3; i++) await play.wait(ask('connector.playerHandler.onLevelUp', {}));
      await play.wait(ask('connector.playerHandler.titleUpgrade', {}));
      await play.wait(ask('connector.equipHandler.boxUpgrade', {}));
      for (let t = 1; t <= 10; t++) await play.wait(ask('connector.equipHandler.equipUpgrade', { equipType: t, useLuck: 0, useProtect: 0 }));
      gameApi.catchUp();
    }
    const step = 0.5;
    await play.run(step);
    steps++;
    if (!isIn() || battle().ff.B.length === 0) idle++;
    if (now() >= nextPrint) {
      nextPrint = now() + 600;
      const { info } = play.player;
      appendFileSync(out, `${Math.round((now() - begin) / 60)} min: stage ${info.stageId! - 10000} level ${info.level} title ${info.titleLevel} box ${info.boxLevel} score ${playerData.attr.getFightScore()} idle ${Math.round((100 * idle) / steps)}% boxes ${play.player.items[1003]} views ${play.views()}\n`);
      idle = steps = 0;
    }
  }
  void kills;
}, 1_200_000);
