import { host } from '#host/current';
import { attributed, getGameStatus, reportAttribution } from './attribution';
import { postSigned } from './backend';
import { getArgs } from './launch-args';
import { loginClient } from './links';
import { endpointsOf, member } from './member';
import { checkOrderStatusAgain } from './order-checks';
import { settleOpenPayments } from './payment-notices';
import { changeWxMiniPay, RoadQuery } from './payment-roads';
import { withVerify } from './public-record';
import { type Callback, type Fields, fields, type Text, whole } from './records';
import { store } from './store';
import { tell } from './tell';

interface GameConfig {
  game_name: string;
  game_ver: string;
  offer_id: string;
  company_id: number;
  android_game_id: Text;
  ios_game_id: Text;
  callback_source_id?: Text;
  callback_secret_key?: string;
}

const SDK_VERSION = '1.9.0';
const CLIENT_OFFER_DELAY = 3200;
const ORDER_CHECK_DELAY = 3000;

let stopWatching: (() => void) | undefined;

export function tqInit(config: GameConfig, callback: Callback): void {
  const { game_name, game_ver, offer_id, company_id, callback_source_id, callback_secret_key } = config;
  const stored: Fields = {
    game_name,
    game_ver,
    offer_id,
    company_id,
    sdk_ver: SDK_VERSION,
    game_id: host.device.os() === 'android' ? config.android_game_id : config.ios_game_id,
    ...(callback_source_id && { wx_source_id: callback_source_id, wx_secret_key: callback_secret_key }),
  };
  host.sharing?.showMenu(
    host.kind === 'bytedance'
      ? { menus: ['record', 'share'] }
      : { withShareTicket: true, menus: ['shareAppMessage', 'shareTimeline'] },
  );
  store('game_config', stored);
  sdkinit(stored, callback);
  // The game may start the SDK again when it restarts.
  stopWatching?.();
  stopWatching = host.life.onShow(options => {
    getArgs(options);
    store('minigame_show_query', options.query);
    comeBack();
  });
}

let comingBack: ReturnType<typeof setTimeout>[] = [];

function comeBack(): void {
  settleOpenPayments();
  // A player who has left again at once comes back once.
  for (const timer of comingBack) clearTimeout(timer);
  comingBack = [setTimeout(() => checkOrderStatusAgain(order => order.os_type === 'ios'), ORDER_CHECK_DELAY)];
  const answer = member.clientIsCloseConfig;
  if (answer.is_close === 0 && answer.strategy === 2) {
    comingBack.push(setTimeout(() => loginClient(answer), CLIENT_OFFER_DELAY));
  }
  if (member.conversionTracker.reportPurchase) reportAttribution('on_show_success', attributed());
}

export function sdkinit(config: Fields, callback: Callback): void {
  const launch = host.life.launch();
  getArgs(launch);
  store('minigame_launch_query', launch.query);
  member.endpoints = endpointsOf(whole(config.company_id));
  store('trace_id', `${Date.now()}${Math.random().toFixed(10).slice(3, 9)}`);
  void getVirtualCode();
  void getGameStatus(config.game_ver, () => {}, true);
  void changeWxMiniPay({}, () => {}, RoadQuery.Start);
  tell(callback, { ret: 1, data: config, msg: '初始化完成' });
}

/** The back end's name for this device, with the levels that it wants reported. */
async function getVirtualCode(): Promise<void> {
  const { ret, content } = await postSigned(
    `${member.endpoints.member_api}/v2/oauth/virtualCode`,
    withVerify({ aaa: 'aaa' }),
  );
  if (ret !== 1) return;
  const { virtual_code, report_config } = fields(content);
  if (virtual_code) store('virtual_code', virtual_code);
  member.reportConfig = fields(report_config);
}
