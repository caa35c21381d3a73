import { vi } from 'vitest';
import '../src/client';
import { ffManage } from '#battle/field/ff-manage';
import { application } from '#engine/application';
import { memorySource, setBundleSource } from '#engine/bundle-source';
import { releaseBundles } from '#engine/bundles';
import { onEngineError } from '#engine/errors';
import { game } from '#engine/game';
import { componentNames, keepOnlyComponents } from '#engine/registry';
import { screen } from '#engine/screen';
import { setSoundOutput, silence } from '#engine/sound';
import { setStorage } from '#engine/storage';
import { touches } from '#engine/touch';
import { setTextImages } from '#engine/ui/text-images';
import { browserHost } from '#host/browser';
import { useHost } from '#host/current';
import { serverClock, useClock } from '#startup/clock';
import { useTimers } from '#startup/connection/timers';
import { gameApi } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { cvSdk } from '#startup/platform/cv-sdk';
import { audioManage } from '#state/audio-manage';
import { dropPlayerData } from '#state/player-data';
import { endLogin } from '#state/restart';
import { keepSlots } from '#state/slots/slot';
import { sysData } from '#state/sys-data';
import { readTables } from '../tools/tables/read-tables';

// What the program tells while all goes well would bury what a failed test says.
if (!process.env.PLAY_LOG) console.info = () => {};

// While somebody writes a feature it may not load. Then what needs the game fails, and all other tests run.
await import('../src/plug-features')
  .then(() => sysData.init(readTables()))
  .catch(error => console.error(error));

const components = componentNames();
const dropTestsOwn = keepSlots();
/** What tests put members on, and as it was at first. */
const objects: object[] = [application, audioManage, cvSdk, ffManage, gameApi, payMgr, serverClock, sysData];
const first = objects.map(object => ({ ...object }));

const turn = () => new Promise<void>(resolve => setImmediate(resolve));

/** Ends the scene, and lets arrive what was on its way to it: nobody is left to hear of it. */
async function endScene(): Promise<void> {
  const silent = (['info', 'warn', 'error'] as const).map(level =>
    vi.spyOn(console, level).mockReturnValue(),
  );
  for (let i = 0; i < 5; i++) {
    game.loadScene('empty');
    await turn();
    game.step(0);
  }
  for (const spy of silent) spy.mockRestore();
}

/** Brings the program back to where it was after its start, whatever the last test file did to it. */
export async function startOver(): Promise<void> {
  await endScene();
  useHost(browserHost());
  useClock();
  useTimers();
  setBundleSource(memorySource({}));
  const texts = new Map<string, string>();
  setStorage({
    get: key => texts.get(key) ?? null,
    set: (key, text) => void texts.set(key, text),
    remove: key => void texts.delete(key),
  });
  setSoundOutput(silence);
  // Tests of the settings may have left it quiet.
  audioManage.isEffect = true;
  audioManage.isBackground = true;
  setTextImages((_, found) => found(null));
  onEngineError((error, where) => console.error(where, error));
  dropTestsOwn();
  dropPlayerData();
  endLogin();
  releaseBundles();
  for (let finger = 0; finger < 10; finger++) touches.cancel(finger);
  screen.resize(750, 1334);
  keepOnlyComponents(components);
  for (const [i, object] of objects.entries()) {
    for (const name of Object.keys(object)) if (!(name in first[i]!)) Reflect.deleteProperty(object, name);
    Object.assign(object, first[i]);
  }
}
