/*
 * Tests the bench itself: that `tap` refuses a node that is covered, off the screen or absent, and
 * that logged errors make `run` fail unless the test expects them.
 */
import { expect, test } from 'vitest';
import { reportError } from '#engine/errors';
import { CCError } from '#startup/cc-log';
import { viewManage } from '#ui/views/view-manage';
import { startPlay } from './bench';

test('a tap reaches only what a finger would', async () => {
  const play = await startPlay();
  const home = play.find('homeView')!;
  viewManage.startShortLoad();
  await expect(play.tap('homeView')).rejects.toThrow('homeView is covered by Canvas/shortLoadView');
  viewManage.endShortLoad();
  home.x += 2000;
  await expect(play.tap(home)).rejects.toThrow('homeView is not on the screen');
  await expect(play.tap('nothing')).rejects.toThrow('nothing on the screen is called "nothing"');
});

test('what the program reports fails the test, unless it belongs there', async () => {
  const play = await startPlay({ errors: /expected/ });
  CCError('expected');
  await play.run(1);
  CCError('a fault', { of: 'the game' });
  await expect(play.run(1)).rejects.toThrow("a fault { of: 'the game' }");
  // The earlier fault does not come up again here, since each check empties the list of unseen
  // errors before it throws.
  reportError(new Error('of a component'), 'start');
  await expect(play.run(1)).rejects.toThrow('start Error: of a component');
});
