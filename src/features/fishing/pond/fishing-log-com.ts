/*
 * Shows the log kept in fishingData as a scrolling list. It is drawn on start and again in full
 * whenever FishingAddLog is emitted, so the component holds no entries of its own.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { XScrollView } from '#ui/lists/x-scroll-view';
import type { LogEntry } from '../team-log';

export class FishingLogItem extends Component {
  txtLog = ref(RichText);
  nodeLine = ref(Node);

  setData({ content }: LogEntry, showLine: boolean): void {
    this.txtLog.text = content;
    this.nodeLine.active = showLine;
  }
}

/** What the team has caught and come upon, the latest at the end. */
export class FishingLogCom extends Component {
  svLog = ref(ScrollView);
  pfLog = ref(Prefab);
  #list!: XScrollView;

  override onLoad(): void {
    // Made in onLoad because start already draws into it.
    this.#list = new XScrollView(this.svLog);
  }

  override start(): void {
    overallEventTarget.on('FishingAddLog', this.#show, this);
    this.#show();
  }

  override onDestroy(): void {
    this.#list.destroy();
  }

  #show = (): void => {
    const log = playerData.fishingData.getLog();
    // The whole node hides while the log is empty. The listener is still registered, and the first
    // entry brings the node back.
    this.node.active = log.length > 0;
    this.#list.showRows(log, this.pfLog, FishingLogItem, (row, entry) => row.setData(entry, true));
    // Put off until the new rows are in, so that the latest entry comes into sight.
    this.scheduleOnce(() => this.svLog.scrollToBottom());
  };
}
