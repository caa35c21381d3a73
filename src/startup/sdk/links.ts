import { host } from '#host/current';
import type { Dialog } from '#host/host';
import { type RoadAnswer, text } from './records';

const REOPEN_DELAY = 1000;

let latestOffer = 0;

/** Offers the links of the answer to the player, who opens them outside the game. */
export async function payToClient(answer: RoadAnswer, announce: boolean): Promise<void> {
  const offer = ++latestOffer;
  const single = answer.button === 1;
  const confirmed = await host.dialogs?.ask({
    ...linkDialog(answer),
    cancelText: answer.jump_secret_title || '取消',
    showCancel: !single,
  });
  void copyLink(single || confirmed ? answer.jump_url : answer.jump_secret, announce);
  if (answer.is_close !== 0) return;
  setTimeout(() => {
    // A newer offer has taken this one's place.
    if (offer === latestOffer) void payToClient(answer, false);
  }, REOPEN_DELAY);
}

/** In the words of the answer, which may have none. */
export function linkDialog({ jump_title, jump_content, jump_content_title }: RoadAnswer): Dialog {
  return {
    title: text(jump_title),
    content: text(jump_content).replaceAll('<br>', '\r\n') || '请复制链接，在浏览器中打开',
    confirmText: jump_content_title || '复制链接',
  };
}

/** Leads the player to log in with another client. */
export function loginClient(answer: RoadAnswer): void {
  offerOnce(answer);
}

/** Leads the player to pay on a web page. */
export function changeWxMiniPayWeb(answer: RoadAnswer): void {
  offerOnce(answer);
}

export async function copyLink(link: string | undefined, announce: boolean): Promise<void> {
  if (!link) return;
  const copied = await host.clipboard?.write(link);
  if (announce) host.dialogs?.toast(copied?.ok ? '复制成功' : '复制失败');
}

function offerOnce(answer: RoadAnswer): void {
  if (answer.jump_url) void payToClient({ ...answer, button: 1, is_close: 1 }, true);
}
