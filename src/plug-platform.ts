import { openGuestLogin } from '#features/test-login/guest-login';
import type { PlayerInfo } from '#messages/records/player-info';
import { type Delivery, payMgr } from '#startup/payment/pay-mgr';
import { type RechargeRow, usePorts as usePaymentPorts } from '#startup/payment/ports';
import { usePorts as usePlatformPorts } from '#startup/platform/ports';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { onRestart } from '#state/restart';
import { sysData } from '#state/sys-data';
import type { WindowTipsRow } from '#state/tables/sys-window-tips';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';

declare module '#state/event-payloads' {
  interface EventPayloads {
    /** A paid order has been collected from the server. */
    RechargeSuccessReissue: [delivery: Delivery];
  }
}

/** What platform and purchases read of holders that features bring. */
interface Holders {
  role: { _roleData: PlayerInfo };
  bag: { getAmount(itemId: number): number };
  activityRechargeData: { checkCardEffect(effect: number): boolean };
}

interface Tables {
  sysShop: { findById(rechargeId: number): RechargeRow | undefined };
}

interface ConfirmWindow extends ViewObject {
  initWindows(row: WindowTipsRow, confirm: () => void, ...values: unknown[]): void;
}

const PAY_WITH_VOUCHERS = 70001;

const holders = () => playerData as unknown as Partial<Holders>;

/** Hands platform and purchases what they need of the player, the tables and the views. */
export function plugPlatform(): void {
  usePlatformPorts({
    role() {
      const role = holders().role?._roleData;
      if (!role) return undefined;
      const { playerId = 0, name = '', level = 0, createDt = 0 } = role;
      return { playerId, name, level, createDt };
    },
    area: () => playerData.currentArea,
    skipsAds: () => holders().activityRechargeData?.checkCardEffect(PRIVILEGE_EFFECT.ADV) ?? false,
    music: audioManage,
    keepSubscription(key, state) {
      if (sysData.sysSubscribe) sysData.sysSubscribe.subscribeStateKeep[key] = state;
    },
    openTestLogin: openGuestLogin,
  });

  usePaymentPorts({
    findRecharge: id => (sysData as unknown as Partial<Tables>).sysShop?.findById(id),
    vouchers() {
      const held = (itemId: number) => holders().bag?.getAmount(itemId) ?? 0;
      return held(ItemIdStatic.ItemIdGoldEx) + held(ItemIdStatic.ItemIdGoldExLimit);
    },
    confirmVouchers(price, confirmed) {
      const row = sysData.sysWindowTips.getWindTipsCfg(PAY_WITH_VOUCHERS);
      if (!row) return;
      viewManage.shortLoad<ConfirmWindow>(DRD.window.confirmwindow, view => {
        view.initWindows(row, confirmed, price);
        view.show();
      });
    },
    emit: event => overallEventTarget.emit(event),
  });

  // A restart takes all listeners off, but the orders of the last game are still paid for.
  const listen = () => overallEventTarget.on('RechargeSuccessReissue', payMgr.onRechargeSuccessReissue);
  listen();
  onRestart(listen);
}
