/*
 * Shows a city's gains and garrison strength once per init, and each second the first of its times
 * that is still to come. It stores no times itself but asks the city view for them on each tick,
 * so changed data shows up without another init.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { getSecond, timeConvert } from '#state/utils';
import type { MapPlaceRow } from '../rows';
import type { GvgObjectInfoView } from './gvg-city-wall-info-view';

/** What a city brings, and which of its times runs. */
export class GvgCityWallSubInfoView extends Component {
  gain = ref(Label);
  strength = ref(Label);
  clock = ref(Label);
  #view: GvgObjectInfoView | null = null;

  init({ score, guildSupplies, personalSupplies }: MapPlaceRow, view: GvgObjectInfoView): void {
    this.#view = view;
    this.gain.text = `每5分钟：积分+${score}，公会物资+${guildSupplies}，个人物资+${personalSupplies}`;
    this.strength.text = `驻军兵力：${view.getCityWallGarrisonMf()}`;
    // The city view calls init at each redraw, so the earlier schedule is taken off first. That
    // works because the tick is a field, one and the same function each time.
    this.unschedule(this.#tick);
    this.schedule(this.#tick, 1);
    this.#tick();
  }

  #tick = (): void => {
    const view = this.#view!;
    // The order is the priority: if a city is both being given up and protected, only the giving
    // up is shown. These are moments, and 0 never lies ahead, so it drops out.
    const times: [text: string, time: number][] = [
      ['开放倒计时：', view.getOpenTime()],
      ['放弃倒计时：', view.getGiveUpTime()],
      ['保护倒计时：', view.getProtectTime()],
      ['守卫恢复：', view.getGuardResetTime()],
    ];
    const next = times.find(([, time]) => time > getSecond());
    this.clock.node.active = !!next;
    if (next) this.clock.text = next[0] + timeConvert(next[1] - getSecond());
  };
}
