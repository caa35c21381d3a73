/*
 * Lists the events of the team's room, shows one in detail and settles it with the server. The
 * view remembers only the id of the chosen event and reads the events from fishingData at each
 * refresh. Reading goes straight to the server; an exchange first opens FishingSelectPropView,
 * which hands the chosen fish back through a callback. Both ways end in #settle, which shows the
 * reward, asks for the events again and redraws.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import type { FishInfo, RoomEvent } from '#messages/records/fish';
import { gameApi, outcomeOf } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, setSprite, showCommonReward } from '#state/utils';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { countDown } from '#ui/kit/count-down';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { FishingPropItem } from '../catch/fishing-prop-item';
import { EventKind, type FishEventRow } from '../rows';

/**
 * Undefined for an id that the table does not know; the callers then fall back to empty texts and
 * lists.
 */
const rowOf = ({ eventId = 0 }: RoomEvent): FishEventRow | undefined =>
  sysData.sysFishing.getFishEvent(eventId);

/** However they were weighed. */
const heldOf = (id: number): number =>
  playerData.fishingData.getFishPackageById(id).reduce((sum, { fishCount = 0 }) => sum + fishCount, 0);

/** What a choice of fish says: `fishWeight` is 1 if there are enough of them, `fishCount` how many the player has. */
export type FishChoice = Required<Pick<FishInfo, 'fishId' | 'fishWeight' | 'fishCount'>>;

export class FishingEventItem extends Component {
  iconEvent = ref(Sprite);
  txtEvent = ref(Label);
  nodeSelected = ref(Node);
  data: RoomEvent = {};
  index = 0;
  #clicked: ((row: FishingEventItem) => void) | null = null;

  setData(event: RoomEvent, index: number): void {
    this.data = event;
    this.index = index;
    const { icon = '', name = '' } = rowOf(event) ?? {};
    void setSprite(this.iconEvent, DRD.icon.fishEventIcon + icon);
    this.txtEvent.text = name;
  }

  setSelected(isSelected: boolean): void {
    this.nodeSelected.active = isSelected;
  }

  /**
   * The callback gets the row itself, so the view can read its data at the time of the click.
   */
  setClickCallback(clicked: (row: FishingEventItem) => void): void {
    this.#clicked = clicked;
  }

  btnEventClick(): void {
    this.#clicked?.(this);
  }
}

/** What the team has come upon: news, gifts, wishes and those who need help. */
export class FishingEventView extends ViewObject {
  /** By the kind of the event. */
  comState = ref(CommonStateSwitch);
  svEvent = ref(ScrollView);
  pfEvent = ref(Prefab);
  txtTime = ref(Label);
  txtDesc = ref(RichText);
  /** What the event brings, and what the player has of what it asks for. */
  comGiven = ref(FishingPropItem);
  comOwn = ref(FishingPropItem);
  /** The fish that it takes. */
  comExchanges = refs(FishingPropItem);
  txtTitle = ref(Label);
  iconPet = ref(Sprite);
  nodeDone = ref(Node);
  nodeButtons = ref(Node);
  #list!: XScrollView;
  /**
   * An id and not the event, so that the choice can be found again in a list fetched anew.
   */
  #chosen = 0;

  override getViewName(): string {
    return 'FishingEventView';
  }

  override onLoad(): void {
    this.#list = new XScrollView(this.svEvent);
  }

  override start(): void {
    // Starts with the first unread event. If all are read, 0 is kept and #event falls back to the
    // first one.
    this.#chosen = playerData.fishingData.getFishEvent().find(({ isRead }) => !isRead)?.id ?? 0;
    this.refresh();
    // The view is drawn at once and again when the fish have arrived, because the amounts held
    // depend on them.
    void playerData.fishingData.reqFishPackage().then(() => this.valid && this.refresh());
  }

  override onDestroy(): void {
    this.#list.destroy();
  }

  get #event(): RoomEvent | undefined {
    const events = playerData.fishingData.getFishEvent();
    // When the chosen event has left the list, the first one takes its place; undefined means that
    // there are none.
    return events.find(({ id }) => id === this.#chosen) ?? events[0];
  }

  override refresh(): void {
    const events = playerData.fishingData.getFishEvent();
    const event = this.#event;
    if (!event) {
      // Without events there is nothing to show, so the view closes, also when the last one
      // vanishes after #settle.
      this.close();
      return;
    }
    this.#list.showRows(events, this.pfEvent, FishingEventItem, (row, each, index) => {
      row.setData(each, index);
      row.setSelected(each === event);
      row.setClickCallback(({ data }) => {
        this.#chosen = data.id ?? 0;
        this.refresh();
      });
    });
    this.#showEvent(event);
  }

  #showEvent(event: RoomEvent): void {
    const row = rowOf(event);
    // An event without a row is drawn as a plain notice with no texts, cost or reward.
    const { kind = EventKind.Notice, name = '', desc = '', icon = '', cost = [], reward = [] } = row ?? {};
    this.comState.state = kind;
    this.txtTitle.text = name;
    this.txtDesc.text = desc;
    this.iconPet.node.active = icon !== '';
    if (icon) void setSprite(this.iconPet, DRD.icon.fishEventIcon + icon);
    countDown(this.txtTime, () => (event.endTime ?? 0) - getSecond(), '剩余时间：');
    const [itemId, amount = 0] = reward;
    this.comGiven.node.active = !!itemId;
    if (itemId) this.comGiven.setData({ fishId: itemId, fishCount: amount });
    // The cost names a type of fish, not a single fish: every fish of that type is a possible
    // payment, each in the same count.
    const [type, count = 0] = cost;
    const fish = type ? sysData.sysFishing.getFishByType(type) : [];
    for (const [i, cell] of this.comExchanges.entries()) {
      // Cells beyond the number of fish are hidden, and for other kinds of event all of them are.
      cell.node.active = kind === EventKind.Exchange && !!fish[i];
      if (fish[i]) cell.setData({ fishId: fish[i].id, fishCount: count });
    }
    // One kind has to pay alone: that of which the player has most.
    const [own] = fish
      .map(({ id }) => ({ fishId: id, fishCount: heldOf(id) }))
      .sort((a, b) => b.fishCount - a.fishCount);
    // With 3 of one fish and 5 of another the 5 are shown, not 8. If the player holds none, the
    // cell is hidden.
    this.comOwn.node.active = kind === EventKind.Exchange && !!own?.fishCount;
    if (own) this.comOwn.setData(own);
    this.nodeDone.active = !!event.isRead;
    this.nodeButtons.active = !event.isRead;
  }

  /** News are read, gifts taken, help is given. */
  async btnReadClick(): Promise<void> {
    // Kept from before the request, so that the reward belongs to the event that was sent even if
    // another row is chosen meanwhile.
    const event = this.#event ?? {};
    const result = await gameApi.fishingApi.reqReadRoomEvent(event.id ?? 0);
    await this.#settle(event, outcomeOf(result) === 'done');
  }

  btnExchangeClick(): void {
    const event = this.#event;
    if (!event) return;
    this.viewManage.open('view/fishing/select_prop_view', view => {
      view.setData(event);
      // The callback holds on to this event, so the fish go to the one for which they were picked.
      view.setCallback(choice => void this.#exchange(event, choice));
    });
  }

  async #exchange(event: RoomEvent, { fishId }: FishChoice): Promise<void> {
    // The count comes from the cost in the table. The fishCount of a choice is what the player
    // holds, and sending that would offer all of it.
    const [, fishCount = 0] = rowOf(event)?.cost ?? [];
    const result = await gameApi.fishingApi.reqExchangeRoomEvent(event.id ?? 0, { fishId, fishCount });
    // Fetched before #settle, whose refresh then counts the fish that are left.
    await playerData.fishingData.reqFishPackage();
    await this.#settle(event, outcomeOf(result) === 'done');
  }

  /** The answer says nothing of what the event has brought: that comes into the bag with the next login. */
  async #settle(event: RoomEvent, isDone: boolean): Promise<void> {
    // The reward shown is taken from the table row; an event without one shows nothing.
    const [itemId, amount = 0] = rowOf(event)?.reward ?? [];
    if (isDone && itemId) {
      gameApi.catchUp();
      showCommonReward([{ itemId, amount }]);
    }
    // Asked for after a failure as well, so the list follows the server either way.
    await playerData.fishingData.reqFishingEvent();
    if (this.valid) this.refresh();
  }
}

/** Which fish to give. */
export class FishingSelectPropView extends ViewObject {
  comItem = refs(FishingPropItem);
  #choices: FishChoice[] = [];
  #chosen: FishChoice | null = null;
  #callback: ((choice: FishChoice) => void) | null = null;

  setData(event: RoomEvent): void {
    const [type = 0, count = 0] = rowOf(event)?.cost ?? [];
    const fish = sysData.sysFishing.getFishByType(type);
    this.#choices = fish.map(({ id }) => {
      const held = heldOf(id);
      // With a cost of 3, holding 4 gives a fishWeight of 1 and holding 2 gives 0. Fish that are
      // too few remain in the list and are turned down on confirming.
      return { fishId: id, fishWeight: held >= count ? 1 : 0, fishCount: held };
    });
    for (const [i, cell] of this.comItem.entries()) {
      const choice = this.#choices[i];
      cell.node.active = !!choice;
      if (!choice) continue;
      cell.setClickCallback(this.#choose);
      // The index i is passed along because #choose uses it to find the entry in #choices.
      cell.setData({ fishId: choice.fishId, fishCount: choice.fishCount }, i);
    }
  }

  /**
   * An arrow function, since the cells get it as a bare callback and it needs `this`.
   */
  #choose = ({ index }: FishingPropItem): void => {
    this.#chosen = this.#choices[index] ?? null;
    for (const cell of this.comItem) cell.setSelected(cell.index === index);
  };

  setCallback(callback: (choice: FishChoice) => void): void {
    this.#callback = callback;
  }

  btnConfirmClick(): void {
    // Nothing chosen and too few fish end alike: a tip, and the view stays open for another
    // choice.
    if (!this.#chosen?.fishWeight) {
      this.viewManage.showTips('道具不足');
      return;
    }
    // Called before close, because onDestroy drops the callback.
    this.#callback?.(this.#chosen);
    this.close();
  }

  override onDestroy(): void {
    this.#callback = null;
  }
}
