import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { showRedPoint } from '#state/utils';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { FriendAdd } from './friend-add';
import { FriendBlack } from './friend-black';
import { FriendData } from './friend-data';
import { FriendGet } from './friend-get';
import { FriendList } from './friend-list';

const Tab = { list: 0, add: 1, get: 2, black: 3 } as const;

/** Friends, and who may become one. Each page loads what it shows when it is opened. */
export class FriendView extends HalfFullScreenView {
  /** By tab, as are the buttons. */
  viewNode = refs(Node);
  /** Their children "yes" and "no" show the tab as chosen and as not chosen. */
  btnNode = refs(Node);
  list = ref(FriendList);
  add = ref(FriendAdd);
  get = ref(FriendGet);
  black = ref(FriendBlack);

  override getViewName(): string {
    return 'FriendView';
  }

  override onLoad(): void {
    watchDots(this, () => this.updateRedPoint());
    // He can also lose friends in another view, over this one. With a new day coins go round again.
    for (const event of [FriendData.DEL_FRIEND, 'AddBlack', 'updateDayAlarmClock'] as const)
      overallEventTarget.on(event, this.#reload, this);
    this.setBtnRed();
  }

  override refresh(): void {
    this.#reload();
  }

  override onEnable(): void {
    this.list.view = this;
    this.get.view = this;
  }

  init(tab = 0): void {
    this.showPagebyIndex(tab);
    this.setBtnRed();
  }

  onclickButton(_event: unknown, tab: string): void {
    this.showPagebyIndex(Number(tab));
  }

  showPagebyIndex(tab: number): void {
    for (const [i, page] of this.viewNode.entries()) page.active = i === tab;
    for (const [i, button] of this.btnNode.entries()) {
      for (const [look, isShown] of [
        ['yes', i === tab],
        ['no', i !== tab],
      ] as const) {
        const node = button.child(look);
        if (node) node.active = isShown;
      }
    }
  }

  /** The page itself stays as it is: nothing moves away under the player's finger. */
  updateRedPoint(): void {
    this.setBtnRed();
  }

  setBtnRed(): void {
    showRedPoint(this.btnNode[Tab.list], playerData.friendData.redHasCoin());
    showRedPoint(this.btnNode[Tab.get], playerData.friendData.redHasApply());
  }

  #reload = (): void => {
    const page = [this.list, this.add, this.get, this.black].find(({ node }) => node.active);
    void page?.init();
  };
}
