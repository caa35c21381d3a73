/*
 * Builds the record of game, device, advertising data and time that goes out with signed calls.
 * Values are read from storage, the host and the member on each call, so a record reflects the
 * moment it was made. An operation puts its own fields in through withVerify.
 */
import { host } from '#host/current';
import { getMiniGameType } from './game-type';
import { member } from './member';
import { type Fields, text, whole } from './records';
import { stored, storedRecord, storedText } from './store';

const ALWAYS_EMPTY = {
  android_id: '',
  user_agent: '',
  imsi: '',
  wifi_name: '',
  bluetooth: '',
  mac: '',
  cpu_type: '',
  inner_ip: '',
  is_root: '',
  orientation_sensor: '',
  oaid: '',
  usb: '',
  baseband: '',
  charge: '',
  gravity_sensor: '',
  ios_idfa: '',
};

/** What every signed call tells of the game and the device. */
export function getPubData(): Fields {
  const { game_id, game_name, game_ver, sdk_ver } = storedRecord('game_config');
  const info = host.device.info();
  // 'iOS 17.1' gives 'iOS' and '17.1'; with no space the version is sent as an empty string.
  const [osType, osVersion] = info.system.split(' ');
  // A host may give null, which is sent as null; a fraction such as 0.456 becomes 46.
  const brightness = host.device.brightness();
  const launch = stored('minigame_params');
  return {
    game: { game_id, game_name, game_ver },
    device: {
      ...ALWAYS_EMPTY,
      screen_height: whole(info.screenHeight),
      screen_width: whole(info.screenWidth),
      device_id: 'h5',
      package_name: 'com',
      android_imei: member.advertData.clue_token ?? '',
      android_adv_id: member.advertData.ios_channel_ad_id ?? '',
      device_name: info.platform,
      os_type: osType ?? '',
      os_ver: osVersion ?? '',
      sdk_ver: sdk_ver ?? '1.0.0',
      net_type: host.network.type(),
      screen_brightness: brightness === null ? null : Math.round(brightness * 100),
      brand: info.brand,
      model: info.model,
      battery_level: info.batteryLevel === undefined ? '' : whole(info.batteryLevel),
      virtual_code: storedText('virtual_code'),
      ...(launch !== undefined && {
        extra: JSON.stringify({ minigame: launch, minigame_scene: stored('minigame_scene') ?? 0 }),
      }),
    },
    channel_platform: { ...member.advertData },
    other: clientTime(),
    verify: { flag: getMiniGameType('public') },
  };
}

/** The public record with the operation's own fields in place of `verify`. */
export function withVerify(verify: Fields, more: Fields = {}): Fields {
  // verify comes last, so it wins over the flag of the public record and over a verify in more.
  return { ...getPubData(), ...more, verify };
}

export function clientTime(): { client_time_zone: string; client_ts: number } {
  return { client_time_zone: timeZone(), client_ts: Math.round(Date.now() / 1000) };
}

/** The back end's own form: "+ 08:00" in China, "+ 05.5:00" in India. */
function timeZone(): string {
  // The offset counts minutes west of UTC: China's -480 gives -8 and so '+ 08:00', while UTC
  // itself comes out as '- 00:00'.
  const west = new Date().getTimezoneOffset() / 60;
  const hours = Math.abs(west);
  return `${west < 0 ? '+' : '-'} ${hours < 10 ? '0' : ''}${text(hours)}:00`;
}
