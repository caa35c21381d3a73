import { host } from '#host/current';
import type { RoadAnswer } from './records';

const REOPEN_DELAY = 1000;

let latestOffer = 0;

/** Offers the links of the answer to the player, who opens them outside the game. */
export async function payToClient(answer: RoadAnswer, announce: boolean): Promise<void> {
  const offer = ++latestOffer;
  const single = answer.button === 1;
  const confirmed = await host.dialogs?.ask({
    title: answer.jump_title,
    content: answer.jump_content?.replaceAll('<br>', '\r\n') ?? '',
    confirmText: answer.jump_content_title,
    cancelText: answer.jump_secret_title,
    showCancel: !single,
  });
  void copyLink(single || confirmed ? answer.jump_url : answer.jump_secret, announce);
  if (answer.is_close !== 0) return;
  setTimeout(() => {
    // A newer offer has taken this one's place.
    if (offer === latestOffer) void payToClient(answer, false);
  }, REOPEN_DELAY);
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
  if (copied?.ok && announce) host.dialogs?.toast('复制成功');
}

function offerOnce(answer: RoadAnswer): void {
  if (answer.jump_url) void payToClient({ ...answer, button: 1, is_close: 1 }, true);
}
