import { host } from '#host/current';
import { settings } from '#settings';
import type { RoadAnswer } from './records';

/** Whether the host's own game payment may take a purchase on this device. */
export function getIsmidasPay(answer: RoadAnswer): boolean {
  switch (host.device.os()) {
    case 'android':
      return true;
    case 'pc':
      return answer.pc_switch_type !== 3;
    default:
      return false;
  }
}

/** The channel flag that the back end expects of this host. */
export function getMiniGameType(use: 'public' | 'pay', answer: RoadAnswer = {}): number {
  const flags = settings.maker.flags[host.kind === 'bytedance' ? 'bytedance' : 'wechat'];
  if (use === 'public') return flags.public;
  return getIsmidasPay(answer) ? flags.pay : flags.road;
}
