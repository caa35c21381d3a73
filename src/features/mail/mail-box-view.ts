/*
 * Shows the mailbox and keeps its list in step with the server. The list is fetched on start;
 * later changes of status arrive as ChangeMailState events, whether a button here or an opened
 * letter caused them, so one handler updates the rows. Each drawing counts the mails with rewards
 * and sends that number out as a red point notice, which this view hears too and compares with its
 * own count.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { GameRoute } from '#messages/game-route';
import type { Mail } from '#messages/records/mail';
import type { ReplyOf } from '#messages/routes';
import { CCWarn } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import type { RedPointNotice } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { showCommonReward } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { collectRewards } from './collect';
import { MailItem } from './mail-item';
import { hasRewards, isDone, isUnread, MailStatus, sortKey } from './status';

interface ListedMail extends Mail {
  id: number;
  sort: number;
}

/**
 * The status decides first and the date only among equals, newest first: an old unread mail with
 * rewards (key 0) stands above a new one that was read but not emptied (key 2).
 */
const inOrder = (a: ListedMail, b: ListedMail) => a.sort - b.sort || (b.dt ?? 0) - (a.dt ?? 0);

const idsOf = (mails: readonly ListedMail[]) => mails.map(({ id }) => id);

/** All mails of the player. */
export class MailBoxView extends ViewObject {
  scr_view = ref(ScrollView);
  item_pref = ref(Prefab);
  txt_empty = ref(Node);
  btn_receive = ref(Node);
  btn_read_all = ref(Node);
  mail_list: ListedMail[] = [];
  xscr_view!: XScrollView;

  override getViewName(): string {
    return 'MailBoxView';
  }

  override onLoad(): void {
    this.xscr_view = new XScrollView(this.scr_view);
    overallEventTarget.on('ChangeMailState', this.#changeState, this);
    overallEventTarget.on('UpdateRedPoint', this.#hearCount, this);
  }

  override async start(): Promise<void> {
    const { code, data, msg } = await gameApi.mailApi.getMailList();
    if (code === MsgCode.OK) this.#take(data);
    else CCWarn('获取邮箱列表失败:', msg ?? data);
  }

  override refresh(): void {
    void this.start();
  }

  #take({ list = [], rewards = [] }: ReplyOf<'area.mailHandler.getMailList'>): void {
    this.#keep(rewards);
    // The rewards above are kept even if the view was closed while the answer was on its way; only
    // the drawing needs a living view.
    if (!this.valid) return;
    // Each row is a copy with its own sort key, so #changeState can write to it without touching
    // the reply. A mail without a status gets key 3, the last place.
    this.mail_list = list.map(mail => ({ ...mail, id: mail.id ?? 0, sort: sortKey(mail.status) }));
    this.#refresh();
  }

  #keep(rewards: ReplyOf<'area.mailHandler.getMailReward'>['rewards'] = []): void {
    void playerData.bag.resultData(rewards);
    showCommonReward(rewards);
  }

  #refresh(): void {
    this.mail_list.sort(inOrder);
    this.txt_empty.active = this.mail_list.length === 0;
    this.initList();
  }

  /** Mails that have rewards left. */
  get #waiting(): number {
    return this.mail_list.filter(({ status }) => hasRewards(status)).length;
  }

  /** The server counts differently: mail has come, unless the view is just about to hear why. */
  #hearCount({ type, num }: RedPointNotice): void {
    // The notice that initList sends carries this very count and stops here; without the
    // comparison each drawing would schedule another check.
    if (type === RedPointType.mail && num !== this.#waiting) this.scheduleOnce(this.#compareCounts);
  }

  /**
   * Takes the number from redData again instead of the one in the notice, since a ChangeMailState
   * may have settled the difference meanwhile: if the notice said 0 while 2 were waiting, and both
   * have since been collected, nothing is fetched.
   */
  #compareCounts = (): void => {
    if (playerData.redData.getRedDataByType(RedPointType.mail) !== this.#waiting) void this.start();
  };

  initList(): void {
    this.xscr_view.showRows(this.mail_list, this.item_pref, MailItem, (row, mail) =>
      row.init(mail, () => this.#open(mail)),
    );
    const num = this.#waiting;
    overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.mail, num });
    // One of the two buttons is shown at a time: with 2 mails waiting it is the one for
    // collecting, with 0 the one for reading all.
    this.btn_receive.active = num > 0;
    this.btn_read_all.active = num === 0;
  }

  #open(mail: ListedMail): void {
    this.viewManage.open('view/mail/mail_detail', view => view.init(mail));
  }

  /**
   * The new sort key is stored, but nothing is sorted here: the rows keep their places until
   * #refresh runs next.
   */
  #changeState(ids: readonly number[], status: number, sort: number): void {
    for (const mail of this.mail_list) if (ids.includes(mail.id)) Object.assign(mail, { status, sort });
    this.initList();
  }

  /** These mails are gone. */
  updateMailList(ids: readonly number[]): void {
    this.mail_list = this.mail_list.filter(({ id }) => !ids.includes(id));
    this.#refresh();
  }

  // Buttons

  async onClickGetReward(): Promise<void> {
    const ids = idsOf(this.mail_list.filter(({ status }) => hasRewards(status)));
    if (ids.length > 0) await collectRewards(ids);
  }

  async onClickReadAllMail(): Promise<void> {
    if (!this.mail_list.some(({ status }) => isUnread(status))) {
      this.viewManage.showTips('邮件已全部读取');
      return;
    }
    const { code, data, msg } = await gameApi.request(GameRoute.area_mailHandler_onKeyRead, {});
    if (code !== MsgCode.OK) {
      CCWarn('一键读取邮件失败:', msg ?? data);
      return;
    }
    const read = this.mail_list.filter(({ id }) => data.readIds?.includes(id));
    // An event carries one status for all its ids, so the mails are split by the status they had:
    // 1 becomes 2, and 5 becomes 6. The first event already changes the listed mails, but none of
    // them can match the second pair, because 2 is not 5.
    for (const [before, after] of [
      [MailStatus.unRead, MailStatus.hadRead],
      [MailStatus.unReadUnGet, MailStatus.readUnGet],
    ] as const) {
      const ids = idsOf(read.filter(({ status }) => status === before));
      if (ids.length > 0) overallEventTarget.emit('ChangeMailState', ids, after, sortKey(after));
    }
  }

  async onClickDelete(): Promise<void> {
    // The request names no mails. These ids are what the view takes off its own list once the
    // server has agreed.
    const ids = idsOf(this.mail_list.filter(({ status }) => isDone(status)));
    if (ids.length === 0) {
      this.viewManage.showTips('没有已读邮件');
      return;
    }
    const { code, data, msg } = await gameApi.mailApi.delReadMail();
    if (code !== MsgCode.OK) CCWarn('删除邮件失败:', msg ?? data);
    else if (this.valid) this.updateMailList(ids);
  }
}
