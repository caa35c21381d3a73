import { ask, type Outcome } from '#host/answer';
import { host } from '#host/current';
import type { ShareCard } from '#host/services';
import { attributed, reportAttribution } from './attribution';
import { postSigned } from './backend';
import { member } from './member';
import { checkOrderStatus } from './order-checks';
import { getPubData } from './public-record';
import { type Fields, fields, type Handlers, text } from './records';
import { storedRecord } from './store';
import { tell } from './tell';

export interface ShareOptions extends Handlers {
  /** The player has shared from the host's menu. */
  callback?: () => void;
  code?: string;
  channel?: string;
  withVideoId?: boolean;
  createChallenge?: boolean;
  abortWhenCutTemplateUnavailable?: boolean;
  videoPath?: string;
  video_title?: string;
  videoTag?: string;
  defaultBgm?: string;
  cutTemplateId?: string;
  hashtag_list?: string[];
}

const ATTRIBUTION = { TIME_LINE: 'gdt_time_line', APP_MESSAGE: 'gdt_app_meaasge' };
const SHARE_NOW = 2;

/** Kind 2 shares to a chat at once; the others prepare what the host's own share menu sends. */
export async function shareWxMessage(kind: number, query?: string, options?: ShareOptions): Promise<void> {
  const reply = await postSigned(`${member.endpoints.game_api}/miniGameWeb/shareGameInfo`, {
    ...getPubData(),
    game_id: storedRecord('game_config').game_id,
    type: kind === 1 ? 2 : kind === 2 ? 3 : 1,
    ...(options?.code !== undefined && { code: options.code }),
    time: Math.round(Date.now() / 1000),
  });
  const content = reply.ret === 1 ? fields(reply.content) : {};
  const card =
    host.kind === 'bytedance' ? byteDanceCard(content, query, options) : weChatCard(content, query);

  const handOver = (target: keyof typeof ATTRIBUTION): ShareCard => {
    reportShare(target);
    return host.kind === 'bytedance' && options ? { ...card, ...answeredOnce(options) } : card;
  };

  if (kind === SHARE_NOW) {
    host.sharing?.share(handOver('APP_MESSAGE'));
    return;
  }
  const onShare = (target: keyof typeof ATTRIBUTION) => () => {
    tell(options?.callback);
    return handOver(target);
  };
  host.sharing?.onShareToTimeline?.(onShare('TIME_LINE'));
  host.sharing?.onShareToChat(onShare('APP_MESSAGE'));
}

/** Handlers for the host, which may call both. */
function answeredOnce({ success, fail }: Handlers): Outcome {
  let outcome: Outcome = {};
  void ask(handlers => {
    outcome = handlers;
  }).then(answer => {
    if (answer.ok) tell(success, { ret: 1, content: answer.value });
    else tell(fail, { ret: 0, content: answer.error, msg: text(answer.error.errMsg) });
  });
  return outcome;
}

function weChatCard({ title, image }: Fields, query = ''): ShareCard {
  return { title: title || storedRecord('game_config').game_name, imageUrl: image || null, query };
}

function byteDanceCard(
  { title, image, summary }: Fields,
  query = '',
  options: ShareOptions | undefined,
): ShareCard {
  return {
    query,
    // The back end names a template by giving the same text for both.
    ...(title === image ? { templateId: image || '' } : { title, imageUrl: image, desc: summary || '' }),
    ...(options && { channel: options.channel || '', extra: videoExtra(options) }),
  };
}

function videoExtra(options: ShareOptions): Fields {
  return {
    withVideoId: options.withVideoId === true,
    createChallenge: options.createChallenge === true,
    abortWhenCutTemplateUnavailable: options.abortWhenCutTemplateUnavailable === true,
    videoPath: options.videoPath || '',
    video_title: options.video_title || '',
    videoTag: options.videoTag || '',
    defaultBgm: options.defaultBgm || '',
    cutTemplateId: options.cutTemplateId || '',
    hashtag_list: options.hashtag_list ?? ['小游戏', storedRecord('game_config').game_name],
  };
}

function reportShare(target: keyof typeof ATTRIBUTION): void {
  const tracker = member.conversionTracker;
  if (!tracker.track) return;
  tell(() => tracker.track?.('SHARE', { target }));
  reportAttribution(ATTRIBUTION[target], attributed());
  checkOrderStatus('show');
}
