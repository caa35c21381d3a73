/*
 * Keeps the home screen's entries to the gift groups up to date, one entry for each kind. start
 * listens for events and asks for the groups; once they open, a refresh runs every second to show,
 * hide and label the entries. An entry's name carries its kind, which decides both the group
 * displayed and the one opened by a tap.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { dotOf } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond, getShortTimeTxt } from '#state/utils';
import { showEntryDot } from '#ui/home/side/entry-dot';
import { SideList } from '#ui/home/side/entry-rail';
import { viewManage } from '#ui/views/view-manage';

/** The name of an entry ends with its kind of groups. */
const kindOf = (name: string) => Number(name.slice('order_gift_'.length));

/** The ways from the home screen to gifts that open one after the other: one for each kind of groups. */
export class SequeceGiftEntrance extends Component {
  /**
   * These three lists are matched by index, so their order must agree.
   */
  btnOrderGift = refs(Node);
  names = refs(Label);
  durations = refs(Label);

  override start(): void {
    const on = overallEventTarget.onFor(this);
    on('SequenceGiftOpen', this.#setUp);
    on('SequenceGiftBuyScuccess', this.#refresh);
    on('SequenceGiftRedPoint', this.#showDots);
    for (const event of ['LevelUp', 'BoxUpgrades'] as const)
      on(event, () => playerData.sequenceGiftData.checkGiftGroupInfo());
    // Asked last, when the listeners are in place, so that no event it leads to is missed.
    void playerData.sequenceGiftData.checkGiftGroupInfo();
  }

  #setUp = (): void => {
    // The event can come more than once; dropping the old timer first keeps a single one running.
    this.unschedule(this.#refresh);
    this.schedule(this.#refresh, 1);
    this.#refresh();
  };

  #refresh = (): void => {
    const { sequenceGiftData } = playerData;
    const isShown = sequenceGiftData.isShowEntrance();
    const list = this.getComponent(SideList);
    for (const [i, entry] of this.btnOrderGift.entries()) {
      // For order_gift_2, kindOf cuts the 11 characters of the prefix and gives 2.
      const group = isShown ? sequenceGiftData.getMaxGiftGroup(kindOf(entry.name)) : undefined;
      // Called only on a change, as this code runs every second.
      if (entry.active !== !!group) list?.controlHVStayEnter(entry, !!group);
      if (!group) continue;
      const left = group.endTime - getSecond();
      this.durations[i]!.text = left > 0 ? getShortTimeTxt(left) : '';
      this.names[i]!.text = sysData.sysShop.getOrderGiftGroup(group.groupId)?.name ?? '';
    }
    this.#showDots();
  };

  #showDots = (): void => {
    const dot = dotOf(Functions.SEQUENCE_GIFTS);
    // The entries share the dot of the whole function, whichever kind has caused it.
    for (const entry of this.btnOrderGift) showEntryDot(entry, dot);
  };

  onClickButton(_event: unknown, name: string): void {
    viewManage.shortLoad(DRD.viewObject.activitySequenceView, view => {
      // Set before show and initView, because the view picks its group by kind.
      view.kind = kindOf(name);
      void view.show();
      view.initView();
    });
  }
}
