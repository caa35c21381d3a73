/*
 * Loads the login prefab from the cvsdk bundle, hangs an instance under the scene's Canvas and
 * returns its LoginView. A failed load or a scene without Canvas comes back as an Error value.
 */
import { bundleOf } from '#engine/bundles';
import { game } from '#engine/game';
import { instantiate } from '#engine/prefab';
import type { TestLogin } from '#startup/platform/h5-api';
import { LoginView } from './login-view';

/** Over all that shows while the game starts. */
export async function openTestLogin(): Promise<TestLogin | Error> {
  const prefab = await bundleOf('cvsdk').load('prefab', 'login');
  if (prefab instanceof Error) return prefab;
  const canvas = game.scene.child('Canvas');
  if (!canvas) return new Error('the scene has no Canvas');
  const node = instantiate(prefab);
  canvas.addChild(node);
  return node.getComponent(LoginView)!;
}
