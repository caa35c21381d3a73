/*
 * Goes through the start screen to the home screen in the built game, once with the old engine's
 * script and once as a player who returns. Errors that the page reports fail either test.
 */
import { expect, test } from 'vitest';
import { type GamePage, startSite } from './page';

const { openGame } = startSite();

async function enter(game: GamePage): Promise<void> {
  await game.tap('我已阅读并同意');
  await game.tap('进入游戏');
  await game.placeOf('homeView');
}

async function answers(game: GamePage): Promise<void> {
  await game.tap('quantity_item-money/about');
  await game.placeOf('commonPropInfoView');
}

test('from the page over the start screen to a home screen that answers, on an old phone', async () => {
  const game = await openGame({ isOld: true });
  await game.placeOf('进入游戏');
  await game.keepScreenshot('start');
  await enter(game);
  await answers(game);
  await game.keepScreenshot('home');
  expect(await game.text('homeView')).toContain('Lv.1');
});

test('a player who comes back stands at the home screen soon', async () => {
  const game = await openGame();
  await enter(game);
  const times: number[] = [];
  // Opening again in the same browser context keeps what the first visit stored, so `enter` is not
  // needed. The times are only printed; a slow start fails by the patience of `placeOf`.
  for (let i = 0; i < 5; i++) {
    const opened = performance.now();
    await game.open();
    await answers(game);
    times.push(Math.round(performance.now() - opened));
  }
  console.log(`from the page to a home screen that answers: ${times.join(', ')} ms`);
});
