/*
 * Connects platform and payment code to the game's state through two sets of ports, so that
 * neither has to import player data, tables or views for them. Most ports are functions that look
 * up the state when called, which lets this run before a player or the tables are there. It also
 * subscribes the payment manager to collected orders, now and after each restart.
 */
import { openGuestLogin } from '#features/test-login/guest-login';
import { type Delivery, payMgr } from '#startup/payment/pay-mgr';
import { usePorts as usePaymentPorts } from '#startup/payment/ports';
import { usePorts as usePlatformPorts } from '#startup/platform/ports';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { onRestart } from '#state/restart';
import { takeGoods } from '#state/slots/paid-goods';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';

declare module '#state/event-payloads' {
  interface EventPayloads {
    /** A paid order has been collected from the server. */
    RechargeSuccessReissue: [delivery: Delivery, orderId: number];
  }
}

/**
 * Key of the `sysWindowTips` row that the confirmation window is filled from.
 */
const PAY_WITH_VOUCHERS = 70001;

/** Hands platform and purchases what they need of the player, the tables and the views. */
export function plugPlatform(): void {
  usePlatformPorts({
    role() {
      const role = playerData.role?._roleData;
      // No role yet is told apart from a role with missing fields, which get 0 or an empty name.
      if (!role) return undefined;
      const { playerId = 0, name = '', level = 0, createDt = 0 } = role;
      return { playerId, name, level, createDt };
    },
    area: () => playerData.currentArea,
    // Without recharge data the answer is false, so ads are not skipped.
    skipsAds: () => playerData.activityRechargeData?.checkCardEffect(PRIVILEGE_EFFECT.ADV) ?? false,
    music: audioManage,
    keepSubscription(key, state) {
      // Before the table exists the state is dropped, not kept for later.
      if (sysData.sysSubscribe) sysData.sysSubscribe.subscribeStateKeep[key] = state;
    },
    openTestLogin: openGuestLogin,
  });

  usePaymentPorts({
    findRecharge: id => sysData.sysShop?.findById(id),
    vouchers() {
      const held = (itemId: number) => playerData.bag?.getAmount(itemId) ?? 0;
      // Both kinds of voucher count together: 3 of one and 4 of the other give 7. Without a bag it
      // is 0.
      return held(ItemIdStatic.ItemIdGoldEx) + held(ItemIdStatic.ItemIdGoldExLimit);
    },
    confirmVouchers(price, confirmed) {
      const row = sysData.sysWindowTips.getWindTipsCfg(PAY_WITH_VOUCHERS);
      // Without the row no window opens, and `confirmed` is not called.
      if (!row) return;
      viewManage.open(DRD.window.confirmwindow, view => view.initWindows(row, confirmed, price));
    },
    takeGoods,
    emit: event => overallEventTarget.emit(event),
  });

  listenForOrders();
  // A restart takes all listeners off, but the orders of the last game are still paid for.
  onRestart(listenForOrders);
}

function listenForOrders(): void {
  overallEventTarget.on('RechargeSuccessReissue', payMgr.onRechargeSuccessReissue);
}
