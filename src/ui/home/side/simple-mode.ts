import { tween } from '#engine/motion/tween';
import { CCLog } from '#startup/cc-log';
import { playerData } from '#state/player-data';
import { Beckon } from '../../widgets/beckon';
import { Spin } from '../../widgets/spin';
import type { HomeView } from '../home-view';

/** How far the folded panel lies to the left, and the seconds until it folds by itself. */
const FOLDED = -162;
const PANEL_TIME = 10;

/** The panel that slides out with the switch of the simplified mode. */
export class SimpleMode {
  isExpland = false;
  isExplanding = false;

  constructor(readonly home: HomeView) {}

  initExpland(): void {
    if (this.home.jjdiKuang) this.home.jjdiKuang.active = false;
    this.checkJinJian();
  }

  /** The settings tell of a change before it is taken over. Simplified, lights stand still and hints don't pulse. */
  checkJinJian = (): void => {
    playerData.flushIsEffect();
    const { node, toggle } = this.home;
    if (toggle) toggle.checked = playerData.isCloseEffect;
    for (const part of [...node.getComponentsInChildren(Spin), ...node.getComponentsInChildren(Beckon)])
      part.enabled = playerData.isEffect;
  };

  slide = (): void => {
    const { jjmsNode, jjdiKuang, ssBtn } = this.home;
    if (this.isExplanding || !jjmsNode) return;
    CCLog('onClickExpland');
    this.isExplanding = true;
    if (!this.isExpland && jjdiKuang) jjdiKuang.active = true;
    tween(jjmsNode)
      .to(0.4, { x: this.isExpland ? FOLDED : 0, y: 0 })
      .call(() => {
        this.isExpland = !this.isExpland;
        this.isExplanding = false;
        if (jjdiKuang) jjdiKuang.active = this.isExpland;
        ssBtn?.setScale(0.75, this.isExpland ? -0.75 : 0.75);
        this.home.unschedule(this.slide);
        if (this.isExpland) this.home.scheduleOnce(this.slide, PANEL_TIME);
      })
      .start();
  };
}
