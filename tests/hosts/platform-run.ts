import { vi } from 'vitest';
import { browserHost } from '#host/browser';
import { useHost } from '#host/current';
import type { ChannelPage } from '#host/host';
import type { Maker } from '#server/maker/maker';
import type { GameServer } from '#server/server';
import { CorvaneSdk } from '#startup/platform/cv-sdk';
import { type Ports, usePorts } from '#startup/platform/ports';
import { startBackEnds } from './back-ends';
import type { StandInOptions } from './mini-game';
import { startRun } from './sdk-run';

interface PlatformOptions extends StandInOptions {
  maker?: Maker;
  server?: GameServer;
  /** Nobody has logged in to the game yet. */
  isUnknown?: boolean;
  skipsAds?: boolean;
  openTestLogin?: Ports['openTestLogin'];
  /** A facade that has served before. */
  sdk?: CorvaneSdk;
}

/** A mini game, or the program on a page of its own or of the maker's channel. */
export type Place = 'wechat' | 'bytedance' | 'browser' | ChannelPage;

/** The platform facade in its place, with the maker's back end and the game's web server behind it. */
export function startPlatform(place: Place, options: PlatformOptions = {}) {
  const { maker, server, sdk: _, openTestLogin, isUnknown, skipsAds = false, ...standIn } = options;
  const backEnds = startBackEnds({ maker, server });
  const { request } = backEnds;
  const run =
    place === 'wechat' || place === 'bytedance'
      ? startRun({ kind: place, maker: backEnds.maker, request, ...standIn })
      : undefined;
  if (!run) {
    const host = browserHost();
    const channel = place === 'browser' ? undefined : (place as ChannelPage);
    useHost({
      ...host,
      page: { server: 'localhost:5173', open: () => {}, channel },
      network: {
        ...host.network,
        request: async call => ({ ok: true, value: { status: 200, body: String(request(call)) } }),
      },
    });
  }

  /** What the player saw and heard, and what the settings were told. */
  const seen: string[] = [];
  const note =
    (name: string) =>
    (...values: unknown[]) =>
      void seen.push([name, ...values].join(' '));
  usePorts({
    role: () => (isUnknown ? undefined : { playerId: 7, name: '冒险者', level: 10, createDt: 1_700_000_000 }),
    area: () => ({ serverId: 24, name: '麦浪田野' }),
    skipsAds: () => skipsAds,
    music: { pause: note('silence'), resume: note('music') },
    keepSubscription: note('keep'),
    openTestLogin: openTestLogin ?? (async () => new Error('no screen')),
  });
  const sdk = options.sdk ?? new CorvaneSdk();
  const reportEvent = vi.fn();
  sdk.eventCallback = reportEvent;
  sdk.init({
    showTips: note('tip'),
    closeAllAd: note('hide ads'),
    flushAd: note('show ads'),
    startShortLoad: note('wait'),
    endShortLoad: note('go on'),
  });
  if (options.sdk) sdk.initApi(sdk.getConfigData());
  return { ...backEnds, sdk, run, seen, reportEvent };
}
