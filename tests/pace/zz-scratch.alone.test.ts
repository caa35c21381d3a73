import { appendFileSync, writeFileSync } from 'node:fs';
import { test, vi } from 'vitest';
import { sysData } from '#state/sys-data';
import { startPlay } from '../play/bench';
import { Weeks } from './weeks';

const out = process.env.OUT ?? '/tmp/waves.log';
vi.mock('./unseen-fights', async original => {
  const real = await original<typeof import('./unseen-fights')>();
  return {
    fightUnseen: async (...args: Parameters<typeof real.fightUnseen>) => {
      const outcome = await real.fightUnseen(...args);
      const [player, monsters] = args;
      appendFileSync(
        out,
        `${sysData.sysLevel.getLevelSort(player.info.stageId!)} lv${player.info.level} ${monsters.length}x${monsters[0]?.lv} ${outcome.isWon ? 'won' : 'lost'} ${outcome.seconds.toFixed(1)}s strikes ${outcome.strikes}\n`,
      );
      return outcome;
    },
  };
});
test('waves', async () => {
  writeFileSync(out, '');
  const weeks = new Weeks(await startPlay());
  for (let day = 1; day <= Number(process.env.DAYS ?? 1); day++)
    await weeks.playDay(day, Number(process.env.MIN ?? 60) * 60);
}, 3_600_000);
