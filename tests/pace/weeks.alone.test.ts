import { test } from 'vitest';
import { stageOf } from '#server/features/main-line';
import { startPlay } from '../play/bench';
import { Weeks } from './weeks';

test('weeks', async () => {
  const play = await startPlay();
  const weeks = new Weeks(play);
  for (let day = 1; day <= Number(process.env.PACE ?? 3); day++) {
    const t = performance.now();
    await weeks.playDay(day);
    const { from, to, score, defeats, idle, news } = weeks.journal.today;
    const step = (s: string) => `${s} ${from[s]}-${to[s]}`;
    process.stdout.write(`${day}: ${Object.keys(from).map(step).join(', ')}; ${score}; ${defeats} lost, ${weeks.journal.today.boxes} boxes, held ${weeks.hero.held(1003)}, coins ${weeks.hero.held(1002)}, monsters ${stageOf(weeks.hero.player).baseCamp[2]},  idle ${idle.toFixed(0)}; ${news.join(' ')} (${((performance.now() - t) / 1000).toFixed(1)} s)\n`);
  }
}, 3_000_000);
