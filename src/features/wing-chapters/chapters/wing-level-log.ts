/*
 * Loads a chapter's log and shows each entry with its date, a title and either rewards or a text.
 * Enabling the view starts the request; the reply goes through createLogItem, which drops events
 * the config doesn't know, then through fill, which decodes an entry for its row. The text comes
 * from a buff, from the event itself or from its text group, in that order.
 */
import { buffText } from '#battle/ui/buff-item';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { GameRoute } from '#messages/game-route';
import type { ItemChange } from '#messages/records/item-change';
import type { ChapterLogEntry } from '#messages/records/wing-chapter';
import { gameApi } from '#startup/game-api';
import { calendarTime } from '#startup/game-calendar';
import { sysData } from '#state/sys-data';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';

/** What an entry tells beside its event. */
interface Content {
  /** Of the text that was shown. */
  idx?: number;
  reward?: ItemChange[];
  buffId?: number;
}

/** What the player has done in a chapter. */
export class WingLevelLog extends HalfFullScreenView {
  scr = ref(ScrollView);
  item = ref(Prefab);
  nodeEmpty = ref(Node);
  _xscr: XScrollView | null = null;
  _fid = 0;

  /**
   * Has to be called before the view is enabled, because the request made then uses this id.
   */
  initData(chapterId: number): void {
    this._fid = chapterId;
  }

  override onEnable(): void {
    void this.#load();
  }

  override onDestroy(): void {
    this._xscr?.destroy();
  }

  async #load(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.connector_wingChapterHandler_onChapterLog, { id: this._fid });
    // Without a reply the view stays as it was, and a view destroyed during the wait is left
    // alone.
    if (reply && this.valid) this.createLogItem(reply.list ?? []);
  }

  createLogItem(entries: readonly ChapterLogEntry[]): void {
    // fill relies on this filter, as it reads the event's config without checking that it exists.
    const known = entries.filter(({ eId = 0 }) => sysData.sysWingLevel.getEeventConf(eId));
    this.nodeEmpty.active = known.length === 0;
    this._xscr ??= new XScrollView(this.scr);
    // The list outlives a single load, so old rows are removed first; otherwise enabling the view
    // again would append the log a second time.
    this._xscr.clear();
    for (const entry of known) {
      const slot = this._xscr.add(this.item);
      // Filling comes before fitting, since the row's height depends on whether it holds rewards
      // or a text.
      slot.initCallback = () => {
        fill(slot.scrollItem!.getComponent(WingLevelLogItem)!, entry);
        slot.fitRow();
      };
    }
  }
}

function fill(row: WingLevelLogItem, { content, eId = 0, time = 0 }: ChapterLogEntry): void {
  // The details arrive as JSON in a string. A missing or empty one is replaced by an empty object,
  // because parsing an empty string would throw.
  const { buffId, idx, reward }: Content = content ? JSON.parse(content) : {};
  const { year, month, day } = calendarTime(time);
  const title = sysData.sysWingLevel.getLogTitByEid(eId, sysData.sysWingLevel.getEeventConf(eId)!.name);
  row.setData(`${year}年${month}月${day}日`, title, textOf(eId, idx, buffId), reward);
}

/**
 * A buff that is found wins over the event's own texts. If its id is missing, 0 or unknown, the
 * event decides: without a text group its fixed text is used.
 */
function textOf(eventId: number, index: number | undefined, buffId: number | undefined): string {
  const buff = buffId ? sysData.sysSkill.findBuffById(buffId) : undefined;
  if (buff) return buffText(buff);
  const { text = '', textGroup } = sysData.sysWingLevel.getEeventConf(eventId) ?? {};
  if (!textGroup) return text;
  // An index of 3 is passed on as 3, but 0 or a missing one becomes -1. The first match gives the
  // title, and no match gives an empty text.
  return sysData.sysWingLevel.getTextConf(textGroup, index || -1)[0]?.title ?? '';
}

/** An entry of the log: its rewards or, without any, what happened. */
export class WingLevelLogItem extends Component {
  label_time = ref(Label);
  label_tit = ref(Label);
  label_des = ref(Label);
  contentItem = ref(Node);

  /**
   * The order matters: the description is written first, and createAwardItem then blanks it if
   * there are rewards.
   */
  setData(date: string, title: string, description: string, reward?: readonly ItemChange[]): void {
    this.setBasicVo(date, title, description);
    this.createAwardItem(reward);
  }

  setBasicVo(date: string, title: string, description: string): void {
    this.label_time.text = date;
    this.label_tit.text = title;
    this.label_des.text = description;
  }

  /**
   * Rewards and description exclude each other. A missing or empty list hides the container and
   * leaves the description visible; a single reward is enough to swap them. Both nodes are set
   * each time, so a row can be filled again.
   */
  createAwardItem(reward: readonly ItemChange[] = []): void {
    const hasReward = reward.length > 0;
    this.contentItem.active = hasReward;
    this.label_des.node.active = !hasReward;
    if (hasReward) this.label_des.text = '';
    PropItem.showItems(
      this.contentItem,
      reward.map(({ amount = 0, itemId = 0 }) => ({ itemId, amount })),
    );
  }
}
