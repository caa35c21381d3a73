/*
 * Compares the lines a library holds with the new ones that wait, and lets the player settle them
 * or pray again. `init` fills the rows from the shared statue record, which requests update before
 * they return. Every button goes through `#send`, so settling and praying again share one guard.
 * While the view is open, `statueRedChange` either redraws it or closes it, depending on whether
 * new lines still wait for its library.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { audioManage } from '#state/audio-manage';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { showPropSourceView } from '#state/utils';
import { Price } from '#ui/kit/price';
import { swell } from '#ui/kit/swell';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { type Line, linesOf } from '../lines';
import { PrayerKind, Settling } from '../rows';
import { textsOf } from './line-texts';
import { priceOf } from './statue-pray-page';

const titles = { [PrayerKind.ordinary]: '普通祈愿', [PrayerKind.superior]: '高级祈愿' };

/** One of the two lines that a row compares. */
export class StatuePrayListItem extends Component {
  label_quantity = ref(Label);
  label_attr = ref(Label);
  label_flag = ref(Label);

  init(line: Line, libId: number): void {
    const { attribute, share, rarity, color } = textsOf(line, libId);
    this.label_quantity.text = share;
    this.label_attr.text = attribute;
    this.label_flag.text = rarity;
    for (const label of [this.label_quantity, this.label_attr, this.label_flag]) label.color = color;
  }
}

/** A line before and after a prayer. */
export class StatuePrayList extends Component {
  icon_flag = ref(Node);
  item_left = ref(StatuePrayListItem);
  item_right = ref(StatuePrayListItem);
  /** Stands in for a line that there has not been yet. */
  nothing = ref(Node);

  /**
   * Either side may be missing. With only a new line the placeholder takes the left side; with
   * only an old one the icon and the right side are hidden.
   */
  init(now: Line | undefined, next: Line | undefined, libId: number): void {
    this.item_left.node.active = now !== undefined;
    this.nothing.active = now === undefined;
    this.icon_flag.active = next !== undefined;
    this.item_right.node.active = next !== undefined;
    if (now) this.item_left.init(now, libId);
    if (next) this.item_right.init(next, libId);
  }

  /** The new line has just been rolled. */
  playFlashAnimation(): void {
    swell(this.item_right.node);
  }
}

/** The new lines of a prayer beside the old ones: the player takes them, keeps the old ones, or prays again. */
export class StatuePrayPopView extends HalfFullScreenView {
  title = ref(Label);
  item_list = refs(StatuePrayList);
  btn_goon = ref(Price);
  libId = 1;
  /**
   * Takes the whole action as a function, so that keeping, replacing and praying again pass
   * through the same wrapper.
   */
  #send = oneAtATime((ask: () => Promise<void>) => ask());

  override onLoad(): void {
    // A lost answer may have brought other lines, or settled them.
    overallEventTarget.on(
      'statueRedChange',
      () => (this.#waiting ? this.init(this.libId) : this.close()),
      this,
    );
  }

  /**
   * Read afresh from the record on each access, because requests change the record while the view
   * is open.
   */
  get #waiting() {
    const { newSchemeInfo } = playerData.statueData.statueMsg;
    return newSchemeInfo.find(({ id }) => id === this.libId);
  }

  /**
   * Falls back to the ordinary kind when nothing waits, so the title and the price have a value in
   * that case too.
   */
  get #kind(): PrayerKind {
    return this.#waiting?.type === PrayerKind.superior ? PrayerKind.superior : PrayerKind.ordinary;
  }

  /**
   * Can be called again at any time: after another prayer and on `statueRedChange` it rebuilds all
   * rows for the same library.
   */
  init(libId: number): void {
    this.libId = libId;
    const old = linesOf(playerData.statueData.statueMsg.schemeInfo, libId);
    const waiting = this.#waiting?.detail ?? [];
    this.title.text = titles[this.#kind];
    for (const [i, row] of this.item_list.entries()) {
      // Lines are matched by their own `index`, which counts from 1, and not by their position in
      // the list. Row 0 looks for index 1, so a gap in the list doesn't shift later lines.
      const at = (lines: readonly Line[]) => lines.find(({ index }) => index === i + 1);
      const now = at(old);
      const next = at(waiting);
      row.node.active = now !== undefined || next !== undefined;
      row.init(now, next, libId);
    }
    // The price follows the kind of the waiting prayer and the locks on the old lines, as
    // `priceOf` reads `schemeInfo`.
    this.btn_goon.showKnown(priceOf(libId, this.#kind));
  }

  onClickKeep(): Promise<void> {
    return this.#settle(Settling.keep);
  }

  onClickReplace(): Promise<void> {
    return this.#settle(Settling.replace);
  }

  #settle(code: Settling): Promise<void> {
    return this.#send(async () => {
      const reply = await playerData.statueData.requestKeepOrRepleace(this.libId, code);
      // The request emits `statueRedChange` before it returns, and the listener may have closed
      // the view already, so `valid` is checked first. Without a reply the view stays open for
      // another try.
      if (reply && this.valid) this.close();
    });
  }

  onClickGoon(): Promise<void> {
    return this.#send(async () => {
      // Worked out on the click, not when the view was drawn, so that it fits the present record.
      const price = priceOf(this.libId, this.#kind);
      if (price && playerData.bag.getAmount(price[0]) < price[1]) {
        showPropSourceView(price[0]);
        return;
      }
      // The code 1 tells the server that this prayer is meant although lines still wait. The kind
      // is that of the waiting prayer.
      const reply = await playerData.statueData.requestToPray(this.libId, this.#kind, 1);
      if (!reply || !this.valid) return;
      void audioManage.playOneShot('sound/sound_2');
      // `requestToPray` emits no `statueRedChange`, so the view redraws itself. The rows must hold
      // the new lines before they are animated.
      this.init(this.libId);
      for (const row of this.item_list) row.playFlashAnimation();
    });
  }
}
