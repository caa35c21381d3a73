import { expect, test } from 'vitest';
import { startPlay } from '../play/bench';
import { callsOf, followCalls } from './red-points';
import { Weeks } from './weeks';

// What calls a keen player in the evening, when he has raised all that he can:
//
//     DOTS=1,2,10,30 npx vitest run tests/pace/red-points
//
// lists for these days each red point of the home screen with what is marked behind it, and those that stay lit once he has
// been everywhere.

const days = (process.env.DOTS ?? '2').split(',').map(Number);
const GUEST = 'test_login_guest';
/** All that these show is what calls there. */
const plain = ['outboardView', 'shop_view'];
/** Once he has been everywhere. */
const MOST_LEFT = 7;

test(
  'red points lead to something, and go out when the player has been there',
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
      await enterAs('keen keen');
      const left = callsOf(play);
      if (process.env.DOTS) {
        const lines = calls.map(({ name, view, behind }) => `${name} (${view}): ${behind.join(' | ')}`);
        process.stdout.write(
          `day ${day}: ${calls.length}\n  ${lines.join('\n  ')}\n  left: ${left.join(' | ')}\n`,
        );
      }
      expect(calls.filter(({ view, behind }) => behind.length === 0 && !plain.includes(view))).toEqual([]);
      expect(left.length).toBeLessThanOrEqual(MOST_LEFT);
      await enterAs(guest);
    };
    const weeks = new Weeks(play);
    for (let day = 1; day <= Math.max(...days); day++) await weeks.playDay(day, undefined, () => look(day));
  },
  Math.max(...days) * 60_000 + 240_000,
);
