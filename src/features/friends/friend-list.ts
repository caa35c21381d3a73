/*
 * Shows the friends held in playerData.friendData, exchanges coins with all of them at one tap and
 * removes those long away. Both actions ask the server first and then go through init, which loads
 * the friends again and redraws. The flag clickType joins them: it is lowered while one is under
 * way, and init raises it once the load is over.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { showErrorTips } from '#startup/error-utils';
import { gameApi, type Outcome, outcomeOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { getSecond } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { FriendItem } from './cells/friend-item';
import type { FriendView } from './friend-view';

/** Seconds without a visit: the first offers to tidy up, the second is what it takes to be removed. */
const QUIET = 103_680;
/**
 * Three days, while QUIET is 1.2 days. A friend away for two days, 172800 seconds, makes the
 * button show but is not removed.
 */
const GONE = 259_200;

const CLEAN_UP = 100;

/** The player's friends, with whom he exchanges coins. */
export class FriendList extends Component {
  item = ref(Prefab);
  scrollView = ref(ScrollView);
  deleteBtn = ref(Node);
  no_have = ref(Node);
  /** The buttons may be used; false until the list has been loaded again. */
  clickType = false;
  view: FriendView | null = null;
  #list: XScrollView | null = null;

  override onEnable(): void {
    void this.init();
  }

  async init(): Promise<void> {
    await playerData.friendData.fetch();
    if (!this.valid) return;
    // Raised even when the server did not answer, or the buttons would stay dead; initView then
    // draws what was known before.
    this.clickType = true;
    this.initView();
  }

  initView(): void {
    const { data } = playerData.friendData;
    if (!data) return;
    const { list: friends = [] } = data;
    this.#list ??= new XScrollView(this.scrollView);
    this.no_have.active = friends.length === 0;
    this.#list.showRows(friends, this.item, FriendItem, (row, entry) => row.init(entry, this));
    // Somebody online has no offlineDt or 0; without the first check, 0 would count as an absence
    // since the start of the clock.
    this.deleteBtn.active = friends.some(({ offlineDt }) => offlineDt && getSecond() - offlineDt >= QUIET);
  }

  onclickButton(_event: unknown, button: string): void {
    if (button === '1') void this.#exchangeCoins();
    else if (this.clickType) this.#askToCleanUp();
  }

  // Coins

  async #exchangeCoins(): Promise<void> {
    if (!this.clickType) {
      viewManage.showTips('赠送太频繁');
      return;
    }
    const { friendData, redData } = playerData;
    // Lowered before the first wait, so that a second tap during the requests ends in the tip
    // above.
    this.clickType = false;
    // Coins that have come since the list was loaded change only the dot.
    if (friendData.redHasCoin() && !friendData.data?.getCoins?.length) await friendData.fetch();
    const canCollect = !!friendData.data?.getCoins?.length;
    const canSend = friendData.getsendCoinList().length > 0;
    // Nothing to collect even after a fresh look means that the dot is out of date.
    if (!canCollect) redData.updateRed(RedPointType.friendSend, 0);
    if (!canCollect && !canSend) {
      viewManage.showTips('没有可赠送对象');
      this.clickType = true;
      return;
    }
    // A half that is skipped counts as refused, so the error tip below comes only when neither
    // half got through. If collecting is refused, sending is still tried.
    const collected = canCollect ? await this.getCoi() : 'refused';
    if (collected === 'done') {
      redData.updateRed(RedPointType.friendSend, 0);
      viewManage.showTips('领取成功');
    }
    const sent = canSend ? await this.sendCoin() : 'refused';
    if (sent === 'done') viewManage.showTips('赠送成功');
    if (collected === 'refused' && sent === 'refused') showErrorTips(undefined);
    if (this.valid) await this.init();
  }

  async getCoi(): Promise<Outcome> {
    const ids = JSON.stringify(playerData.friendData.data?.getCoins ?? []);
    return outcomeOf(await gameApi.friendApi.getCoi(ids));
  }

  async sendCoin(): Promise<Outcome> {
    const ids = JSON.stringify(playerData.friendData.getsendCoinList());
    return outcomeOf(await gameApi.friendApi.sendCoin(ids));
  }

  // Friends who no longer come

  #askToCleanUp(): void {
    this.clickType = false;
    const closed = () => {
      // Covers the player who closes the question without agreeing; otherwise neither button would
      // work until the next load.
      this.clickType = true;
    };
    confirmByTips(CLEAN_UP, () => void this.#cleanUp(), { closed });
  }

  async #cleanUp(): Promise<void> {
    const { data } = playerData.friendData;
    if (!data) return;
    const now = getSecond();
    const gone = (data.list ?? []).filter(({ offlineDt }) => offlineDt && now - offlineDt >= GONE);
    viewManage.startShortLoad();
    try {
      for (const { showInfo } of gone) {
        // The request takes a single id, so friends go one after another. The answer isn't looked
        // at: whoever could not be deleted turns up again in the load at the end.
        await gameApi.friendApi.delFriend(showInfo?.id ?? 0);
        // The overlay turns on between them.
        await new Promise<void>(resolve => viewManage.scheduleOnce(() => resolve()));
      }
    } finally {
      // Ends the overlay even if a deletion throws, as it would otherwise cover the screen.
      viewManage.endShortLoad();
    }
    if (this.valid) await this.init();
  }
}
