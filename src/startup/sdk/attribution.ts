import { host } from '#host/current';
import { settings } from '#settings';
import { CCWarn } from '#startup/cc-log';
import { postQuietly, postSigned } from './backend';
import { type ConversionTracker, member, type TrackerOptions } from './member';
import { withVerify } from './public-record';
import { type Fields, fields, text, whole } from './records';
import { memberId, store, storedRecord, storedText } from './store';
import { tell } from './tell';

type TrackerClient = (options: TrackerOptions) => ConversionTracker;

let trackerClient: TrackerClient | undefined;
let stopWatching: (() => void) | undefined;

/** The advertising platform's client is a program of its own; the package that carries it hands it over here. */
export function useTrackerClient(client: TrackerClient | undefined): void {
  trackerClient = client;
}

/** Asks what kind of game this build is to be, and sets up attribution with the same answer. */
export async function getGameStatus(
  version: unknown,
  callback: (kind: unknown) => void,
  withAds: boolean,
): Promise<void> {
  const reply = await postSigned(
    `${member.endpoints.game_api}/miniGameApi/miniGameType`,
    withVerify({ cp_version: version || '1.0.0' }),
  );
  if (reply.error) {
    if (withAds) initAdSdk(storedRecord('game_config'), true);
    return tell(callback, 1);
  }
  if (reply.ret !== 1) return tell(callback, 1);
  const content = fields(reply.content);
  if (withAds) initAdSdk(content);
  store('applet_kf_app_id', content.kf_app_id);
  store('applet_kf_link', content.kf_link);
  store('game_switch', content.type);
  store('open_embedgame_config', content);
  tell(callback, content.type);
}

export function initAdSdk({ wx_source_id, wx_secret_key }: Fields, failed = false): void {
  if (!wx_source_id) return;
  const appid = host.device.appId();
  member.conversionTracker = createTracker({
    actionSetId: whole(wx_source_id),
    secretKey: text(wx_secret_key),
    appId: appid,
  });
  reportAttribution('gdt_active_official', { statistics_id: wx_source_id, appid, user_id: memberId() });
  store('wx_source_id', wx_source_id);
  member.trackerKnowsPlayer = false;
  introducePlayer();
  // A game that starts again sets this up again.
  stopWatching?.();
  stopWatching = host.shortcuts?.onAddedToFavourites?.(() => {
    tell(() => member.conversionTracker.track?.('ADD_TO_WISHLIST', { type: 'default' }));
    reportAttribution('gdt_to_wishlist', { statistics_id: wx_source_id });
  });
  if (failed) reportAttribution('get_source_id_fail', { user_id: memberId(), appid });
}

/** The player may have logged in before the tracker was set up. */
export function introducePlayer(): void {
  const { conversionTracker: tracker, player } = member;
  if (!player) return;
  if (tracker.setOpenId) {
    tell(() => tracker.setOpenId?.(player.openId));
    member.trackerKnowsPlayer = true;
  }
  if (player.isNew && tracker.reportRegistration) {
    player.isNew = false;
    tell(() => tracker.reportRegistration?.());
    reportAttribution('gdt_register_official', { ...attributed(), user_id: player.userId });
  }
}

function createTracker(options: TrackerOptions): ConversionTracker {
  try {
    return trackerClient?.(options) ?? {};
  } catch (error) {
    CCWarn('SDK conversion tracker:', error);
    return {};
  }
}

export function reportAttribution(callback_type: string, record: Fields): void {
  const { data_api } = member.endpoints;
  void postQuietly(data_api + settings.maker.attributionPath, { callback_type, ...record });
}

/** Whose deed it was, and through which advertisement they came. */
export function attributed(): Fields {
  return { statistics_id: storedText('wx_source_id'), user_id: memberId() };
}
