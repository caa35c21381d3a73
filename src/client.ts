/*
 * Starts the game on top of a host that is already set up. Importing it registers the components
 * of the main scene; startClient then hooks up errors, storage and life cycle, hands the lower
 * layers their ports, plugs in the platform and loads the scene. Its promise gives true once the
 * canvas is in the scene, and false if the prefab could not be loaded.
 */
import '#engine/components';
import { application } from '#engine/application';
import { bundleOf } from '#engine/bundles';
import { onEngineError } from '#engine/errors';
import { game } from '#engine/game';
import { registerComponents } from '#engine/registry';
import { setStorage } from '#engine/storage';
import { setTextImages } from '#engine/ui/text-images';
import { host } from '#host/current';
import { CCError } from '#startup/cc-log';
import { setAway } from '#startup/clock';
import { usePorts as useConnectionPorts } from '#startup/connection/ports';
import { gameApi } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { usePorts as useStatePorts } from '#state/ports';
import { instanceOf } from '#state/prefab-manage';
import { getSpriteFrame } from '#state/utils/sprites';
import { AudioButton } from '#ui/kit/audio-button';
import { LongLoadView } from '#ui/start/long-load-view';
import { Main } from '#ui/start/main';
import { awaitRestOfGame } from '#ui/start/rest-of-game';
import { wxUpdate } from '#ui/start/wx-update';
import { ItemTipsLabel } from '#ui/tips/item-tips-label';
import { ShortLoadView } from '#ui/tips/short-load-view';
import { SysTips } from '#ui/tips/sys-tips';
import { TipsLabel } from '#ui/tips/tips-label';
import { CatScene } from '#ui/views/cat-scene';
import { ViewManage, viewManage } from '#ui/views/view-manage';
import { Spin } from '#ui/widgets/spin';
import { SysInput } from '#ui/widgets/sys-input';
import { plugPlatform } from './plug-platform';

/** What the main scene is made of; everything else comes with the rest of the game. */
registerComponents({
  AudioButton,
  CatScene,
  ItemTipsLabel,
  LongLoadView,
  Main,
  ShortLoadView,
  Spin,
  SysTips,
  TipsLabel,
  ViewManage,
});

/**
 * Everything but the screen. The caller has set up the host, drives `game.step`, and brings in `plug-features.ts`,
 * now or soon.
 */
export function startClient(features: Promise<unknown>): Promise<boolean> {
  // The promise is handed on, not awaited, so the main scene can load before the features are
  // there.
  awaitRestOfGame(features);
  // Both error hooks come before the other steps, so that what is reported during these already
  // reaches the log.
  onEngineError((error, where) => CCError(where, error));
  host.life.onError(error => CCError('uncaught:', error));
  heedHost();
  connect();
  plugPlatform();
  return loadMainScene();
}

function heedHost(): void {
  setStorage({
    get: key => {
      const value = host.storage.read(key);
      // An empty string counts as no entry and gives null, whereas a stored 0 becomes '0'.
      return value === undefined || value === '' ? null : String(value);
    },
    set: (key, text) => host.storage.write(key, text),
    remove: key => host.storage.remove(key),
  });
  application.version = cvSdk.gameVersion;
  application.exit = () => host.life.exit();
  host.life.onShow(() => {
    // Catching up depends on what setAway returns, but the show event goes out each time.
    if (setAway(false)) gameApi.catchUp();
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
    // A getter, so that each read gives the present state and not the one at the time of
    // connecting.
    get tipsShown() {
      return viewManage.tipsShown;
    },
    showBox: (text, ok, cancel) => SysTips.show(text, ok, cancel),
    sysError: () => overallEventTarget.emit('SysError'),
    restart: () => void playerData.restart(),
  });
  useStatePorts({
    gameVersion: cvSdk.gameVersion,
    // Looked up at each use, because the ports are handed over before the main scene is loaded.
    // The version above is read just once.
    get viewManage() {
      return viewManage;
    },
    loadMainScene,
  });
  // A name without a frame is answered with null, so the caller hears of that too.
  setTextImages((name, found) => void getSpriteFrame(name).then(frame => found(frame ?? null)));
}

async function loadMainScene(): Promise<boolean> {
  const prefab = await bundleOf('main').load('prefab', 'mainScene');
  // A failed load arrives here as a value, so it is checked before anything is built and no scene
  // is opened.
  if (prefab instanceof Error) {
    CCError('MainScene:', prefab);
    return false;
  }
  const canvas = instanceOf(prefab);
  const scene = game.loadScene('MainScene');
  // Fights lie beside the canvas and take touches, too.
  scene.addComponent(SysInput);
  scene.addChild(canvas);
  return true;
}
