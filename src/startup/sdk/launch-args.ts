import { host } from '#host/current';
import type { LaunchOptions } from '#host/host';
import { CCWarn } from '#startup/cc-log';
import { member } from './member';
import { type Fields, fields, parsed, text } from './records';
import { forget, store, stored, storedText } from './store';

/** Keeps what the launch or the return to the game tells of where the player came from. */
export function getArgs(options: LaunchOptions): void {
  try {
    const query: Fields = options.query ?? {};
    const merged = { ...earlierParams(), ...query };
    store('before_deletion_params', merged);
    store('minigame_params', filtered(merged));
    store('minigame_scene', options.scene);

    const { extraData } = options.referrerInfo ?? {};
    if (extraData) member.start_extra = extraData.extra;
    // A return without a landing page leaves that of the launch.
    member.advertData = { ...member.advertData, ...advertData(query) };
  } catch (error) {
    CCWarn('SDK launch arguments:', error);
  }
}

/** What is no record has been damaged, such as by encoding it twice, and goes. */
function earlierParams(): Fields {
  const value = stored('minigame_params');
  if (value === undefined) return {};
  const params = typeof value === 'string' ? parsed(value) : value;
  if (params === fields(params)) return fields(params);
  forget('minigame_params');
  return {};
}

function filtered(params: Fields): Fields {
  const fragments = stored('minigame_regex');
  if (host.kind !== 'wechat' || !Array.isArray(fragments)) return params;
  // An empty text is in every name.
  const unwanted = fragments.map(text).filter(Boolean);
  return Object.fromEntries(
    Object.entries(params).filter(([name]) => !unwanted.some(fragment => name.includes(fragment))),
  );
}

function advertData(query: Fields): typeof member.advertData {
  const channelAdId = host.device.os() === 'android' ? text(query.channel_ad_id) : 'appstore';
  lastSeen('mix_game_id', query.mix_game_id);
  return {
    weixinadinfo_id: text(query.weixinadinfo).split('.')[0],
    ad_id: lastSeen('channel_ad_id', channelAdId === 'minigames' ? '' : channelAdId) || 'minigames',
    gdt_vid: text(query.gdt_vid),
    ios_channel_ad_id: lastSeen('ios_channel_ad_id', query.ios_channel_ad_id),
    clue_token: lastSeen('clue_token', query.clue_token),
    ...(query.landing_url ? { landing_url: decoded(text(query.landing_url)) } : {}),
  };
}

/** A start without the value keeps the one of an earlier start. */
function lastSeen(key: string, value: unknown): string {
  if (!text(value)) return storedText(key);
  store(key, value);
  return text(value);
}

function decoded(url: string): string {
  try {
    return decodeURIComponent(url);
  } catch {
    return url;
  }
}
