/*
 * Checks how environment variables replace the defaults of the settings.
 */
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => vi.unstubAllEnvs());

test('the environment overrides texts and numbers, and only with what fits', async () => {
  vi.stubEnv('VITE_MAKER_KEY1', 'other-key');
  vi.stubEnv('VITE_WECHAT_COMPANY_ID', '3');
  vi.stubEnv('VITE_BYTEDANCE_COMPANY_ID', 'three');
  // The settings read the environment once, while loading, so the stubs come first and the module
  // is then loaded afresh.
  vi.resetModules();
  const { settings } = await import('./settings');
  expect(settings.maker.signingKey).toBe('other-key');
  expect(settings.sdkConfig.wechat.company_id).toBe(3);
  // "three" is not a number, so the default of 1 stays.
  expect(settings.sdkConfig.bytedance.company_id).toBe(1);
});
