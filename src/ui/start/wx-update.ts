import { application } from '#engine/application';
import { host } from '#host/current';
import { CCLog } from '#startup/cc-log';
import { delayOneFrame } from '#state/utils';
import { Pools } from '../lists/pools';
import { viewManage } from '../views/view-manage';

/** Heeds what a mini-game host tells the program: once, as hosts keep their listeners for good. */
export function wxUpdate(): void {
  host.dialogs?.hideLoading();
  host.life.onMemoryWarning(() => {
    // It may come before the main scene does.
    viewManage?.removeAllViewObjects();
    Pools.tryShrink();
    // Views end with their frame, and let go of their pictures then.
    void delayOneFrame().then(() => {
      application.emit('low-memory');
      host.life.collectGarbage();
    });
  });
  host.life.onUpdateReady(async apply => {
    CCLog('new version');
    const isWanted = await host.dialogs?.ask({
      title: '更新提示',
      content: '新版本已经准备好，是否重启应用？',
    });
    if (isWanted) apply();
  });
}
