import { expect, it } from 'vitest';
import { browserHost } from '#host/browser';
import { useHost } from '#host/current';
import { signal } from '#host/signal';
import { wxUpdate } from './wx-update';

it('bears a memory warning before there is anything on the screen', () => {
  const host = browserHost();
  let warn = () => {};
  const onMemoryWarning = signal<void>(emit => {
    warn = emit;
  });
  useHost({ ...host, life: { ...host.life, onMemoryWarning } });
  wxUpdate();
  expect(warn).not.toThrow();
});
