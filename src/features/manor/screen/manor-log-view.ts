/*
 * Shows the log of thefts and chases: it fetches the entries once on start, marks them as read and
 * turns each into a sentence and a row. Nothing is kept between openings.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { ParkLogRow } from '#features/home-park/park-log-row';
import { plainText } from '#state/chat-cards';
import { ChatBattleType } from '#state/public-def/chat';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { ManorRecordEvent } from '../events';
import { fetchLog, markLogRead } from './log-news';

const { EVENT1, EVENT2, EVENT3, EVENT4, EVENT5 } = ManorRecordEvent;

/**
 * In the last three a count of 0 means that no goods came back, and a different sentence is
 * chosen.
 */
const texts: Record<ManorRecordEvent, (name: string, num: number) => string> = {
  [EVENT1]: (name, num) => `你从${name}的庄园带走了${num}个供品`,
  [EVENT2]: (name, num) => `${name}偷走了你的${num}个供品`,
  [EVENT3]: (name, num) => (num > 0 ? `${name}帮你追回了${num}个供品` : `${name}帮你赶走了小偷`),
  [EVENT4]: (name, num) => (num > 0 ? `${name}追上了你，拿回${num}个供品` : `${name}把你赶走了`),
  [EVENT5]: (name, num) => (num > 0 ? `你赶走了${name}，追回${num}个供品` : `你没能赶走${name}`),
};

/** What others have done in the player's manor, and he in theirs. */
export class ManorLogView extends ViewObject {
  list = ref(RowList);
  empty = ref(Node);

  override async start(): Promise<void> {
    this.empty.active = false;
    const log = await fetchLog();
    // The view may have been closed during the request.
    if (!this.valid) return;
    if (log) markLogRead();
    // Only a log that arrived empty shows the notice. A failed request leaves it hidden and the
    // log unread.
    this.empty.active = log?.length === 0;
    this.list.showRows(log ?? [], ParkLogRow, (row, { event, name = '', num, time, dtMill }) =>
      row.init(texts[event]?.(plainText(name), num) ?? '', time, {
        kind: ChatBattleType.MANOR,
        dtMill,
        title: '驱赶小偷',
      }),
    );
  }
}
