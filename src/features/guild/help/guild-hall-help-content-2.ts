/*
 * Shows a log of timers that were shortened by help: what was finished, who helped, how much time
 * it saved and when. `init` fetches the log and fills the list, and each row builds its own
 * sentence from its entry.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { GuildHelpLog } from '#messages/records/guild';
import { gameApi, replyOf } from '#startup/game-api';
import { sysData } from '#state/sys-data';
import { dateTime, getTimeDate } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';

/** Names that are told; of more there are dots. */
const NAMES = 3;

/** What has been done sooner by the help of others. */
export class GuildHallHelpContent2 extends Component {
  item = ref(Prefab);
  scrollView = ref(ScrollView);
  nothingTips = ref(Node);
  #list: XScrollView | null = null;

  override start(): void {
    void this.init();
  }

  async init(): Promise<void> {
    const logs = await this.initdata();
    if (!this.valid) return;
    // A missing reply and an empty log look the same here: no rows, and the tip is shown.
    this.nothingTips.active = !logs?.length;
    this.#list ??= new XScrollView(this.scrollView);
    this.#list.showRows(logs ?? [], this.item, GuildHallHelpItem2, (row, log) => row.init(log));
  }

  async initdata(): Promise<GuildHelpLog[] | undefined> {
    const reply = replyOf(await gameApi.guildApi.onHelpLog());
    return reply && (reply.list ?? []);
  }
}

export class GuildHallHelpItem2 extends Component {
  text_label = ref(Label);
  time_label = ref(Label);

  init({ type = 0, time = 0, nameList = [], stime = 0 }: GuildHelpLog): void {
    const what = sysData.sysGuild.findByIdHelp(type)?.desc ?? '';
    // Three names are written out in full, while A, B, C and D become "A,B,C...".
    const names = nameList.slice(0, NAMES).join(',') + (nameList.length > NAMES ? '...' : '');
    this.text_label.text = `${what}升级完成,协助者：${names}，共节约时间${savedTime(time)}`;
    // `stime` counts seconds; the factor turns it into milliseconds.
    this.time_label.text = `——${dateTime(stime * 1000)}`;
  }
}

/** From the largest unit that there is. */
function savedTime(seconds: number): string {
  const { dayTime, hourTime, minuteTime, secondTime } = getTimeDate(seconds, false);
  const parts = [
    [dayTime, '天'],
    [hourTime, '时'],
    [minuteTime, '分'],
    [secondTime, '秒'],
  ] as const;
  const first = parts.findIndex(([value]) => value > 0);
  // Units before the first one above zero are cut, later zeros stay: 0, 1, 0, 5 gives "1时0分5秒". If
  // all are zero, `first` is -1 and the slice keeps the last unit alone, so the text is "0秒" and
  // not empty.
  return parts
    .slice(first < 0 ? -1 : first)
    .map(([value, unit]) => value + unit)
    .join('');
}
