import { battle } from '#battle/index';
import '#engine/components';
import { application } from '#engine/application';
import { bundleOf } from '#engine/bundles';
import { onEngineError } from '#engine/errors';
import { game } from '#engine/game';
import { instantiate } from '#engine/prefab';
import { storage } from '#engine/storage';
import { setTextImages } from '#engine/ui/text-images';
import { host } from '#host/current';
import { CCError } from '#startup/cc-log';
import { setAway } from '#startup/clock';
import { usePorts as useConnectionPorts } from '#startup/connection/ports';
import { cvSdk } from '#startup/platform/cv-sdk';
import { core } from '#state/core';
import { type Feature, feature, plugIn } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { usePorts as useStatePorts } from '#state/ports';
import { PrefabManage } from '#state/prefab-manage';
import { getSpriteFrame } from '#state/sprites';
import { home } from '#ui/home/index';
import { LoginRequestApi } from '#ui/start/login-request-api';
import { wxUpdate } from '#ui/start/wx-update';
import { SysTips } from '#ui/tips/sys-tips';
import { viewManage } from '#ui/views/view-manage';
import { plugPlatform } from './plug-platform';

/** All that markup can name. */
const views = feature({
  components: import.meta.glob(['./{ui,features}/**/*.ts', '!./**/*.test.ts'], { eager: true }),
  requests: { loginRequestApi: LoginRequestApi },
});

/** Each folder of `features` says in its `index.ts` what it adds. */
const features = import.meta.glob<Feature>('./features/*/index.ts', { eager: true, import: 'default' });

plugIn(core, home, views, battle, ...Object.values(features));

/** Everything but the screen. Whoever calls this has set up the host and drives `game.step`. */
export function startClient(): Promise<boolean> {
  onEngineError((error, where) => CCError(where, error));
  heedHost();
  connect();
  plugPlatform();
  return loadMainScene();
}

function heedHost(): void {
  storage.use({
    get: key => {
      const value = host.storage.read(key);
      return value === undefined || value === '' ? null : String(value);
    },
    set: (key, text) => host.storage.write(key, text),
    remove: key => host.storage.remove(key),
  });
  application.version = cvSdk.gameVersion;
  application.exit = () => host.life.exit();
  host.life.onShow(() => {
    setAway(false);
    application.emit('show');
  });
  host.life.onHide(() => {
    setAway(true);
    application.emit('hide');
  });
  wxUpdate();
}

/** Hands the floors below what they need of those above. */
function connect(): void {
  useConnectionPorts({
    getUserData: () => cvSdk.getUserData(),
    getWsSocketUrl: () => cvSdk.getWsSocketUrl(),
    showTips: text => viewManage.showTips(text),
    showBox: (text, ok, cancel) => SysTips.show(text, ok, cancel),
    sysError: () => overallEventTarget.emit('SysError'),
    restart: () => void playerData.restart(),
  });
  useStatePorts({
    gameVersion: cvSdk.gameVersion,
    get viewManage() {
      return viewManage;
    },
    loadMainScene,
  });
  setTextImages((name, found) => void getSpriteFrame(name).then(frame => found(frame ?? null)));
}

async function loadMainScene(): Promise<boolean> {
  const prefab = await bundleOf('main').load('prefab', 'mainScene');
  if (prefab instanceof Error) {
    CCError('MainScene:', prefab);
    return false;
  }
  const canvas = instantiate(prefab);
  canvas.addComponent(PrefabManage).setPrefab(prefab);
  game.loadScene('MainScene').addChild(canvas);
  return true;
}
