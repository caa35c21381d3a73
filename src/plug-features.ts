/*
 * Joins the parts of the game while this module loads: the core, the views, the battle and each
 * folder under `features` go to `plugIn` in one call. Afterwards the server interface is tied to
 * the views and the game loop's state.
 */
import { battle } from '#battle/index';
import { game } from '#engine/game';
import { gameApi } from '#startup/game-api';
import { core } from '#state/core';
import { type Feature, feature, plugIn } from '#state/feature';
import { home } from '#ui/home/index';
import { LoginRequestApi } from '#ui/start/login-request-api';
import { viewManage } from '#ui/views/view-manage';

/** All that markup can name. */
const views = feature({
  components: import.meta.glob(
    ['./{ui,features}/**/*.ts', '!./features/*/{data,tests}/**', '!./**/*.test.ts'],
    { eager: true },
  ),
  requests: { loginRequestApi: LoginRequestApi },
});

/** Each folder of `features` says in its `index.ts` what it adds. */
const features = import.meta.glob<Feature>('./features/*/index.ts', { eager: true, import: 'default' });
// Stops before anything is plugged in, and names the file at fault.
for (const [file, feature] of Object.entries(features))
  if (!feature) throw new Error(`${file} has no default export`);

plugIn(core, home, views, battle, ...Object.values(features));
// `viewManage` is looked up at each call, so it need not exist yet when this runs.
gameApi.onCaughtUp(() => viewManage?.refreshViews());
game.awaitsAnswer = gameApi.isAsking;
// A single slot, not a list: another assignment would replace this handler.
gameApi.asking = () => viewManage?.errands.begin();
