import { expect, test } from 'vitest';
import { startPlay } from '../play/bench';
import { followCalls } from './red-points';
import { Weeks } from './weeks';

// What calls a keen player in the evening, when he has raised all that he can:
//
//     DOTS=1,2,10,30 npx vitest run tests/pace/red-points
//
// lists for these days each way in with a red point (●) or an arrow (▲), and what is marked behind it.

const days = (process.env.DOTS ?? '2').split(',').map(Number);

test(
  'whatever calls the player leads him to something',
  async () => {
    const play = await startPlay();
    const weeks = new Weeks(play);
    const guest = play.memory.get('test_login_guest');
    const enterAs = async (account: unknown) => {
      play.memory.set('test_login_guest', account);
      await play.reload();
      // What is fetched once the home screen stands.
      await play.run(3);
    };
    for (let day = 1; day <= Math.max(...days); day++) {
      await weeks.playDay(day, undefined, async () => {
        if (!days.includes(day)) return;
        await enterAs('keen keen');
        const calls = await followCalls(play);
        if (process.env.DOTS) {
          const lines = calls.map(
            ({ name, isRed, behind }) => `${isRed ? '●' : '▲'} ${name}: ${behind?.join(' | ') ?? 'seen'}`,
          );
          process.stdout.write(`day ${day}\n  ${lines.join('\n  ')}\n`);
        }
        expect(calls.filter(({ behind }) => behind?.length === 0).map(({ name }) => name)).toEqual([]);
        await enterAs(guest);
      });
    }
  },
  Math.max(...days) * 60_000 + 240_000,
);
