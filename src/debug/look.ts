import type { Node } from '#engine/node';
import { showExamples } from '#engine/prefab';
import { host, useHost } from '#host/current';
import { CCError } from '#startup/cc-log';
import { overallEventTarget } from '#state/overall-event-target';
import { GUIDES_OFF } from '#ui/home/info/weak-guides';
import { AGREED } from '#ui/start/areas';
import { viewManage } from '#ui/views/view-manage';
import { layoutFaults, voidIn } from './layout-faults';
import { openSample, samplePaths } from './samples';

/** Seconds until the answers have come that the home screen asks for at its start. */
const START = 0.5;

/** For `tools/look.mjs`. */
export interface Look {
  isReady: boolean;
  paths: readonly string[];
  /** "" for the home screen. */
  open(path: string): Promise<void>;
  /** Of what was opened last. */
  faults(): string[];
}

let opened: Node | null = null;

const look: Look = {
  isReady: false,
  paths: samplePaths(),
  open: async path => {
    opened = path ? await openSample(path) : viewManage.getViewByName('homeview')!.node;
  },
  faults: () => (opened ? [...layoutFaults(opened), ...voidIn(opened)] : []),
};

/** Goes past the start screen and the guides, and opens a prefab at the home screen; "" for none. */
export function lookAt(path: string): void {
  showExamples(true);
  passStart();
  const arrive = () => {
    look.isReady = true;
    look.open(path).catch(error => CCError('view:', error));
  };
  overallEventTarget.on('ViewObjectShow', view => {
    if (view === 'homeView') viewManage.scheduleOnce(arrive, START);
  });
  Object.assign(globalThis, { look });
}

/** Nothing is stored, so that the page shows all of it again when it is opened without a view. */
function passStart(): void {
  const { storage } = host;
  // Without touches the screen would rest after some minutes, and cover what is to be looked at.
  const passed = new Map([
    [AGREED, '1'],
    [GUIDES_OFF, '1'],
    ['set_perform', '0'],
  ]);
  useHost({
    ...host,
    storage: {
      read: key => passed.get(key) ?? storage.read(key),
      write: (key, value) => storage.write(key, value),
      remove: key => storage.remove(key),
      clear: () => storage.clear(),
    },
  });
}
