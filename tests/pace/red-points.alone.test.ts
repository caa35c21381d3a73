import { expect, test } from 'vitest';
import { startPlay } from '../play/bench';
import { followCalls } from './red-points';
import { Weeks } from './weeks';

// What calls a keen player in the evening, when he has raised all that he can:
//
//     DOTS=1,2,10,30 npx vitest run tests/pace/red-points
//
// lists for these days each red point of the home screen with what is marked behind it.

const days = (process.env.DOTS ?? '2').split(',').map(Number);
const GUEST = 'test_login_guest';
/** All that these show is what calls there. */
const plain = ['outboardView', 'shop_view'];

test(
  'red points lead to something',
  async () => {
    const play = await startPlay();
    const guest = play.memory.get(GUEST);
    const enterAs = async (account: unknown) => {
      play.memory.set(GUEST, account);
      await play.reload();
      // Much is fetched only once the home screen stands.
      await play.run(3);
    };
    const look = async (day: number) => {
      if (!days.includes(day)) return;
      await enterAs('keen keen');
      const calls = await followCalls(play);
      if (process.env.DOTS) {
        const lines = calls.map(({ name, view, behind }) => `${name} (${view}): ${behind.join(' | ')}`);
        process.stdout.write(`day ${day}: ${calls.length}\n  ${lines.join('\n  ')}\n`);
      }
      expect(calls.filter(({ view, behind }) => behind.length === 0 && !plain.includes(view))).toEqual([]);
      await enterAs(guest);
    };
    const weeks = new Weeks(play);
    for (let day = 1; day <= Math.max(...days); day++) await weeks.playDay(day, undefined, () => look(day));
  },
  Math.max(...days) * 60_000 + 240_000,
);
