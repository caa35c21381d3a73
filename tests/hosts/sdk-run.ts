import { byteDanceHost } from '#host/bytedance';
import { useHost } from '#host/current';
import { weChatHost } from '#host/wechat';
import { answerMaker, creditBalance, type Maker, payOrder } from '#server/maker/maker';
import { settings } from '#settings';
import { useTrackerClient } from '#startup/sdk/attribution';
import { ChannelSdk } from '#startup/sdk/channel-sdk';
import { type ConversionTracker, resetMember } from '#startup/sdk/member';
import { memberChannel } from '#startup/sdk/member-channel';
import { byteDanceStandIn } from './bytedance';
import type { StandInOptions } from './mini-game';
import { weChatStandIn } from './wechat';

export interface RunOptions extends StandInOptions {
  kind: 'wechat' | 'bytedance';
  maker: Maker;
  tracker?: ConversionTracker;
}

/** One run of the program on a stand-in host, connected to the maker's back end. An earlier run is over. */
export function startRun({ kind, maker, tracker, ...options }: RunOptions) {
  const player = options.player ?? 'player';
  const standInOptions: StandInOptions = {
    request: ({ url, body }) => answerMaker(maker, { url, body }),
    pay(payment) {
      // One host keeps the money in a balance, the other tells the back end itself.
      if (kind === 'wechat') creditBalance(maker, player, payment.buyQuantity ?? 0);
      else payOrder(maker, payment.customId ?? '');
    },
    ...options,
  };
  resetMember();
  useTrackerClient(tracker && (() => tracker));
  const sdk = new ChannelSdk(memberChannel);
  if (kind === 'wechat') {
    const standIn = weChatStandIn(standInOptions);
    useHost(weChatHost(standIn.api, standIn.requirePlugin));
    return { ...standIn, sdk, config: { ...settings.sdkConfig.wechat } };
  }
  const standIn = byteDanceStandIn(standInOptions);
  useHost(byteDanceHost(standIn.api));
  return { ...standIn, sdk, config: { ...settings.sdkConfig.bytedance } };
}

export type Run = ReturnType<typeof startRun>;
