import { showDuel } from '#battle/field/duel';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { shareFight } from '#features/arena/screen/result-view';
import { readFightRecord } from '#features/chat/cards/shared-fights';
import type { PracticeNews } from '#messages/records/practice';
import { gameApi, replyOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { ChannelType, ChatBattleType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { getSecond, timeFormat } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { PracticeEvent } from '../events';

const { out, held, won, lost, guest, fee, collected } = PracticeEvent;

const texts: Record<PracticeEvent, (name: string, halo: string, num: number) => string> = {
  [out]: (name, halo, num) => `${name}击败了你的${halo}，夺走${num}修炼币`,
  [held]: (name, halo) => `你的${halo}击退了${name}`,
  [won]: (name, halo, num) => `你击败了${name}的${halo}，夺得${num}修炼币`,
  [lost]: (name, halo) => `你没能击败${name}的${halo}`,
  [guest]: (name, halo) => `${name}的${halo}来到你的练功房修炼`,
  [fee]: (name, _, num) => `${name}缴纳了${num}修炼币管理费`,
  [collected]: (_, halo, num) => `${halo}修炼归来，带回${num}修炼币`,
};

export class PraticeLogRow extends Component {
  text = ref(Label);
  time = ref(Label);
  /** Of fights that can be seen again. */
  fight = ref(Node);
  #news: PracticeNews = {};

  init(news: PracticeNews): void {
    const { event = guest, name = '', mid = 0, num = 0, time = 0, dtMill } = news;
    this.#news = news;
    const halo = sysData.sysHalo.getHaloAppearanceById(mid)?.name ?? '阵法';
    this.text.text = texts[event as PracticeEvent]?.(plainText(name), halo, num) ?? '';
    this.time.text = timeFormat(getSecond() - time);
    this.fight.active = !!dtMill;
  }

  async onclickWatch(): Promise<void> {
    const own = playerData.getPlayerId();
    const record = await readFightRecord(ChatBattleType.PRATICE, this.#news.dtMill ?? 0, own);
    if (record) await showDuel(record, '练功房', () => {});
  }

  onclickShare(): void {
    const { dtMill } = this.#news;
    shareFight({ targetId: playerData.getPlayerId(), dtMill }, ChatBattleType.PRATICE, ChannelType.WORLD);
  }
}

/** Fights about the player's halos, and what else has happened in his room. */
export class PraticeLogView extends ViewObject {
  pages = refs(Toggle);
  list = ref(RowList);
  empty = ref(Node);

  override start(): void {
    void this.#load(0);
  }

  onclickPage(_event: unknown, page: string): void {
    void this.#load(Number(page));
  }

  async #load(page: number): Promise<void> {
    for (const [i, toggle] of this.pages.entries()) toggle.checked = i === page;
    this.empty.active = false;
    const { praticeApi } = gameApi;
    const reply = replyOf(await (page === 0 ? praticeApi.onFightLog({}) : praticeApi.onEventLog({})));
    if (!this.valid || !this.pages[page]!.checked) return;
    const log = reply?.log ?? [];
    this.empty.active = log.length === 0;
    this.list.showRows(log, PraticeLogRow, (row, news) => row.init(news));
  }
}
