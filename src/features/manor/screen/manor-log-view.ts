import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { plainText } from '#state/chat-cards';
import { getSecond, timeFormat } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { type ManorLogEntry, ManorRecordEvent } from '../events';
import { fetchLog, markLogRead } from './log-news';

const { EVENT1, EVENT2, EVENT3, EVENT4 } = ManorRecordEvent;

const texts: Record<ManorRecordEvent, (name: string, num: number) => string> = {
  [EVENT1]: (name, num) => `你从${name}的庄园带走了${num}个供品`,
  [EVENT2]: (name, num) => `${name}偷走了你的${num}个供品`,
  [EVENT3]: (name, num) => `${name}帮你追回了${num}个供品`,
  [EVENT4]: (name, num) => (num > 0 ? `${name}追上了你，拿回${num}个供品` : `${name}把你赶走了`),
};

export class ManorLogRow extends Component {
  text = ref(Label);
  time = ref(Label);

  init({ event, name = '', num, time }: ManorLogEntry): void {
    this.text.text = texts[event]?.(plainText(name), num) ?? '';
    this.time.text = timeFormat(getSecond() - time);
  }
}

/** What others have done in the player's manor, and he in theirs. */
export class ManorLogView extends ViewObject {
  list = ref(RowList);
  empty = ref(Node);

  override async start(): Promise<void> {
    this.empty.active = false;
    const log = await fetchLog();
    if (!this.valid) return;
    if (log) markLogRead();
    this.empty.active = !log?.length;
    this.list.showRows(log ?? [], ManorLogRow, (row, entry) => row.init(entry));
  }
}
