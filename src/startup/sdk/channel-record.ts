/*
 * Builds the record that channel requests carry about game, device and time, and signs a finished
 * body. The plain form names the channel under agent; the advertising form swaps in the mapped
 * game id and adds platform ids from the member state and the channel store. Both forms are put
 * together anew at every call, so they show whatever has been stored by then.
 */
import { host } from '#host/current';
import { settings } from '#settings';
import { readStore } from './channel-store';
import { member } from './member';
import { clientTime } from './public-record';
import { type Fields, fields, text, whole } from './records';
import { signed } from './signature';

export interface GameConf {
  game_id?: unknown;
  game_name?: unknown;
  game_ver?: unknown;
  sdk_ver?: string;
  /** Which order of fields the back end signs in. */
  sign_ver: string;
  channel_id: number;
  game_channel_id?: unknown;
  mapping_game_id?: unknown;
}

/** What every record of the channel layer tells of the game and the device; with `advertising`, of the player's way here. */
export function getChannelPubData(conf: GameConf, advertising = false): Fields {
  const record = {
    game: { game_id: conf.game_id || '', game_name: conf.game_name || '', game_ver: conf.game_ver || '1.0' },
    device: device(conf),
    other: clientTime(),
  };
  // Without advertising, a channel id of 0 is written as an empty string, because || treats zero
  // as missing.
  if (!advertising) {
    return {
      ...record,
      agent: { channel_id: conf.channel_id || '', game_channel_id: conf.game_channel_id || '' },
    };
  }
  const { advertData } = member;
  const launch = readStore('minigame_params');
  const oaid = storedField('local_oaid');
  // The later game and device replace those from the spread record, so each must spread its old
  // fields first. The keys extra and oaid are left out altogether when nothing is stored.
  return {
    ...record,
    game: { ...record.game, game_id: conf.mapping_game_id },
    channel_platform: { ...advertData },
    device: {
      ...record.device,
      android_imei: advertData.clue_token || '',
      android_adv_id: advertData.ios_channel_ad_id || '',
      virtual_code: storedField('virtual_code') ?? '',
      ...(launch !== undefined && {
        extra: JSON.stringify({
          minigame: launch,
          minigame_scene: storedField('minigame_scene'),
        }),
      }),
      ...(oaid !== undefined && { oaid }),
    },
  };
}

export function signedForChannel(body: Fields, { sign_ver }: GameConf): Fields {
  const { channelFieldOrders, channelKey } = settings.maker;
  // Just the exact string '2' picks the second field order; any other version falls back to the
  // first.
  return signed(body, channelFieldOrders[sign_ver === '2' ? 2 : 1], channelKey);
}

function device({ sdk_ver, game_name }: GameConf): Fields {
  const info = host.device.info();
  // "iOS 17.1" gives the type iOS and the version 17.1; a single word gives the version '1'.
  const words = info.system.split(' ');
  // Brightness is sent as a percentage: 0.456 becomes 46, and an unknown brightness counts as 0.
  return {
    screen_height: whole(info.screenHeight),
    screen_width: whole(info.screenWidth),
    device_id: 'h5',
    ios_idfa: '',
    android_imei: '',
    android_adv_id: '',
    android_id: '',
    user_agent: '',
    imsi: '',
    wifi_name: '',
    mac: '',
    device_name: text(info.platform),
    os_type: words[0],
    os_ver: words[1] ?? words[3] ?? '1',
    sdk_ver: sdk_ver || '1.0.0',
    package_name: game_name,
    net_type: host.network.type(),
    brand: info.brand,
    model: info.model,
    battery_level: info.batteryLevel === undefined ? '' : whole(info.batteryLevel),
    screen_brightness: Math.round((host.device.brightness() ?? 0) * 100),
  };
}

/** Some channels store a record that holds the value under the same name, the member layer the value itself. */
function storedField(key: string): unknown {
  const value = readStore(key);
  // With the key virtual_code, both 'v1' and { virtual_code: 'v1' } give 'v1'. The comparison
  // holds when fields hands back the very object it was given.
  return value === fields(value) ? fields(value)[key] : value;
}
