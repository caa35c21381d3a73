/*
 * Appends the counts of ten rounds for each seed to a file, where growth from round to round would
 * show; nothing is asserted.
 */
import { test } from 'vitest';
import { game } from '#engine/game';
import { resources } from '#engine/bundles';
import { MapFigure } from '#ui/walk/map-figure';
import { whatIsThere } from './what-is-there';
import { startPlay } from './bench';
test.each([1, 2, 3, 4, 5, 6])('s %i', async seed => {
  const play = await startPlay({ seed });
  const isWalking = () => game.scene.getComponentsInChildren(MapFigure).some(figure => figure.isWalking);
  const out: string[] = [];
  for (let i = 0; i < 10; i++) {
    await play.reload();
    // Rounds 0, 3, 6 and 9 reload once, the others twice.
    if (i % 3) await play.reload();
    await play.run(1);
    // Counts can be compared only at rest, so walking figures and other timers are waited out.
    await play.until(() => play.clock.waiting === 1 && !isWalking(), 'nothing but the heartbeat waits');
    out.push(JSON.stringify({ ...whatIsThere(), a: resources.size, u: resources.uses }));
  }
  (await import('node:fs')).appendFileSync('/tmp/mend/states.txt', `${out.join('\n')}\n`);
});
