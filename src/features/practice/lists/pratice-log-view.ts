/*
 * Shows the practice log on two pages, fights on page 0 and other events on the next. Opening the
 * view loads page 0 and a click on a toggle loads its page; both go through one loader that marks
 * the toggle, asks the server and turns each piece of news into a sentence for its row. The
 * checked toggle doubles as the record of which page is wanted.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { ParkLogRow } from '#features/home-park/park-log-row';
import type { PracticeNews } from '#messages/records/practice';
import { gameApi, replyOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { ChatBattleType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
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

/**
 * News without an event reads as a guest's arrival. An event number that has no template gives an
 * empty text instead of an error.
 */
function textOf({ event = guest, name = '', mid = 0, num = 0 }: PracticeNews): string {
  const halo = sysData.sysHalo.getHaloAppearanceById(mid)?.name ?? '阵法';
  return texts[event as PracticeEvent]?.(plainText(name), halo, num) ?? '';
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
    const reply = replyOf(await (page === 0 ? praticeApi.onFightLog() : praticeApi.onEventLog()));
    // The view may have closed or the page changed during the request. Without this check, fights
    // could end up under the toggle for events.
    if (!this.valid || !this.pages[page]!.checked) return;
    const log = reply?.log ?? [];
    // A lost answer leaves the sign hidden, as it doesn't prove that the log is empty.
    this.empty.active = !!reply && log.length === 0;
    this.list.showRows(log, ParkLogRow, (row, news) => {
      const fight = { kind: ChatBattleType.PRATICE, dtMill: news.dtMill, title: '练功房' };
      row.init(textOf(news), news.time ?? 0, fight);
    });
  }
}
