/*
 * Brings the player to customer service by whichever way the host offers, and tells the outcome
 * through the success and fail handlers. On WeChat that is the service mini program if its id is
 * stored, otherwise the host's conversation, after an optional check for players served by another
 * client. On ByteDance the ways are tried in turn: that other client, a conversation, a hint to
 * the feedback menu, and a contact button. The button is kept in the shared member state and used
 * again.
 */
import { ask } from '#host/answer';
import { host } from '#host/current';
import type { ButtonStyle } from '#host/services';
import { loginClient } from './links';
import { filePicture, member } from './member';
import { changeWxMiniPay, RoadQuery } from './payment-roads';
import { type Fields, type Handlers, text } from './records';
import { memberId, storedRecord, storedText } from './store';
import { tell } from './tell';

export interface ServiceOptions extends Handlers {
  sessionFrom?: string;
  /** First ask whether this player is served by another client. */
  checkVip?: boolean;
  /** 1 keeps one contact button, which a tap hides. */
  show_type?: number;
  tt_type?: string;
  tt_image?: string;
  tt_text?: string;
  tt_style?: Partial<ButtonStyle>;
}

const FEEDBACK =
  '如果您对充值有问题，可以点击「右上角三个点」-「反馈与帮助」-「意见建议」选择「充值问题」进行反馈，我们会第一时间对您的问题进行跟踪处理。';

/**
 * Used for each style field the game has not chosen itself.
 */
const BUTTON_STYLE: ButtonStyle = {
  left: -10,
  top: 400,
  width: 60,
  height: 60,
  lineHeight: 40,
  backgroundColor: '#000000',
  textColor: '#ffffff',
  borderColor: '#ffffff',
  textAlign: 'center',
  fontSize: 16,
  borderRadius: 4,
  borderWidth: 1,
};

/** Host applications whose conversations know one kind only, and those that refer the player to their menu. */
const PLAIN_CONVERSATION = ['douyin_lite', 'aweme_hotsoon', 'Toutiao', 'news_article_lite'];
const NO_CONVERSATION = 'ppx';
const FEEDBACK_APPS = ['ppx', 'Momoyu'];

export async function toService(options: ServiceOptions = {}): Promise<void> {
  if (host.kind === 'bytedance') return serveOnByteDance(options);
  if (!options.checkVip) return serveOnWeChat(options);
  // For a player served by another client only success is told here; anyone else goes on to the
  // usual WeChat way.
  const openUnlessServed = ({ is_vip }: { is_vip?: boolean }) => {
    if (is_vip) tell(options.success, { ret: 1, content: {}, msg: '' });
    else void serveOnWeChat(options);
  };
  return changeWxMiniPay(storedRecord('role_info'), openUnlessServed, RoadQuery.Service);
}

async function serveOnWeChat(options: ServiceOptions): Promise<void> {
  // Without a stored program id there is nothing to open, so the conversation takes over.
  const appId = storedText('applet_kf_app_id');
  if (!appId) return openConversation(options);
  // The tracker's key is nobody else's business.
  const { wx_secret_key: _, ...game_info } = storedRecord('game_config');
  const opened = await host.programs?.open?.({
    appId,
    path: 'pages/contactUs/contactUs',
    extraData: {
      contactInfo: {
        link: storedText('applet_kf_link'),
        role_info: storedRecord('role_info'),
        game_info,
        user_id: memberId(),
        plat_user_id: storedText('plat_user_id'),
      },
    },
  });
  // An opening that the host does not support gives undefined and ends in fail with ret 0.
  if (opened?.ok) tell(options.success, { ret: 1, content: opened.value, msg: '跳转成功' });
  else tell(options.fail, { ret: 0, content: opened?.error, msg: '跳转失败' });
}

async function serveOnByteDance(options: ServiceOptions): Promise<void> {
  // Comes before any look at the host application, so these players go to the other client
  // wherever they play.
  if (member.clientIsCloseConfig.is_vip) {
    loginClient(member.clientIsCloseConfig);
    return tell(options.success, { ret: 1, content: {}, msg: '' });
  }
  const app = text(host.device.info().appName);
  // The application is checked besides the operation: ppx is sent on to the feedback hint even if
  // the host offers a conversation.
  if (host.service?.openConversation && app !== NO_CONVERSATION) {
    return openConversation(options, { type: conversationType(app) });
  }
  // novelapp refers the player to the menu only away from Android; on Android it can still get the
  // contact button.
  const refers = FEEDBACK_APPS.includes(app) || (app === 'novelapp' && host.device.os() !== 'android');
  if (refers || !host.service?.contactButton) return showFeedback(options);
  return showContactButton(options);
}

async function openConversation(options: ServiceOptions, more: Fields = {}): Promise<void> {
  const { success, fail, ...rest } = options;
  // The order of the spreads decides: the game's options replace the defaults, and the type worked
  // out for ByteDance replaces both. The handlers are taken out first and do not reach the host.
  const opened = await host.service?.openConversation?.({
    sessionFrom: 'kefu',
    show_type: 1,
    ...rest,
    ...more,
  });
  if (opened?.ok) tell(success, { ret: 1, content: opened.value, msg: '' });
  else tell(fail, { ret: 0, content: opened?.error, msg: text(opened?.error.errMsg) });
}

function conversationType(app: string): number {
  const kind = member.kf_config?.kf_type;
  // Without a configured kind, type 1 is the plain choice for any application.
  if (PLAIN_CONVERSATION.includes(app) || kind === undefined) return 1;
  if (kind === 3 && host.device.supports('openCustomerServiceConversation.type.3')) return 3;
  // A configured 1 becomes type 2. A configured 3 becomes type 3 where the host supports it, and
  // type 1 otherwise.
  return kind === 1 ? 2 : 1;
}

async function showFeedback(options: ServiceOptions): Promise<void> {
  // Waits for the dialog, so fail is told after the player has closed it. A host without dialogs
  // goes straight to fail.
  await host.dialogs?.ask({ content: FEEDBACK, confirmText: '我知道了', showCancel: false });
  tell(options.fail, { ret: 0, content: {}, msg: '当前终端暂不支持该功能' });
}

async function showContactButton(options: ServiceOptions): Promise<void> {
  const made = await ask(({ success }) => {
    // Made once and kept: later calls show the same button again, and the styles or texts they
    // pass have no effect.
    member.contactButton ??= makeContactButton(options);
    member.contactButton.show();
    success?.({});
  });
  if (made.ok) tell(options.success, { ret: 1, content: {}, msg: '' });
  else tell(options.fail, { ret: 0, content: made.error, msg: text(made.error.errMsg) });
}

function makeContactButton({ show_type = 1, tt_type, tt_image, tt_text, tt_style = {} }: ServiceOptions) {
  // The assertions rely on serveOnByteDance, which has checked that contactButton exists before
  // coming here.
  const button = host.service!.contactButton!({
    type: tt_type || 'image',
    image: tt_image || filePicture(member.endpoints.domain, 'tt_service.png'),
    text: tt_text || '联系客服',
    style: { ...BUTTON_STYLE, ...chosen(tt_style) },
  });
  // The button is hidden, not destroyed, so the next call can show it again.
  if (show_type === 1) button.onTap(() => button.hide());
  return button;
}

/** Zero counts as not chosen. */
function chosen(style: Partial<ButtonStyle>): Partial<ButtonStyle> {
  // A style of { left: 0, top: 200 } keeps only top, so left stays at the default of -10.
  return Object.fromEntries(Object.entries(style).filter(([, value]) => value));
}
