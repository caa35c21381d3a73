/*
 * Checks the login screen on a simulated browser platform: signing in with a typed name and
 * password, and picking a server. The real bundles are built once for all tests, since the scene
 * and the screen are loaded from them. Each test then starts the platform anew and lets the SDK
 * open the screen.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { memorySource, setBundleSource } from '#engine/bundle-source';
import '#engine/components';
import { game } from '#engine/game';
import { registerComponents } from '#engine/registry';
import { cvSdk } from '#startup/platform/cv-sdk';
import { startPlatform } from '#tests/hosts/platform-run';
import { frames, nodeIn } from '#tests/ui-scene';
import { buildBundles } from '../../../tools/vite/bundles';
import { LoginView } from './login-view';
import { openTestLogin } from './open-test-login';

beforeAll(async () => {
  // The class has to be known by name before a scene or prefab that uses it is loaded.
  registerComponents({ LoginView });
  setBundleSource(memorySource((await buildBundles()).texts));
});

/**
 * Hands back the recorded posts along with the screen; the frames give it time to load and appear
 * under the canvas.
 */
async function openLogin() {
  const { posts } = startPlatform('browser', { sdk: cvSdk, openTestLogin });
  const canvas = nodeIn(game.loadScene('test'), 'Canvas');
  const callback = vi.fn();
  cvSdk.login(callback);
  await frames(5);
  const view = canvas.getComponentInChildren(LoginView)!;
  return { posts, canvas, callback, view };
}

test('a player gets in with a new name and a password, on the server that the page came from', async () => {
  const { posts, canvas, callback, view } = await openLogin();
  view.account.text = 'tester';
  view.onclickLogin();
  // Without a password the click only brings a tip. The single post checked below proves that it
  // sent nothing.
  expect(view.tipNode.children).toHaveLength(1);

  view.password.text = 'secret';
  view.onclickLogin();
  await frames(5);
  expect(callback).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ code: 200 }));
  expect(posts.map(({ url }) => url)).toEqual(['http://localhost:5173/3001/login']);
  expect(cvSdk.getWsSocketUrl()).toBe('ws://localhost:5173/game_server/');
  expect(canvas.getComponentInChildren(LoginView)).toBeNull();
});

test.each([
  { choice: '0', status: 'dev', web: 'http://127.0.0.1:3001/' },
  { choice: '4', status: 'test', web: 'https://test.example.com/web_server/' },
  { choice: '5', status: 'dev', web: 'http://localhost:5173/3001/' },
])('choice $choice is $web', async ({ choice, status, web }) => {
  const { view } = await openLogin();
  // The status begins as test, so choice 4 changes the address alone, while 0 and 5 change both.
  expect(cvSdk.status).toBe('test');
  view.onclickUrl(null, choice);
  expect([cvSdk.status, cvSdk.peApi.httpUtil.url]).toEqual([status, web]);
});
