/*
 * Hosts the bargain page and the goods page behind two tabs and decides which of them is open. On
 * enabling it loads the bargain and then the player's own choice of goods, and getDefaultPage
 * picks the page from what arrived. Changes of page go through #showPage, which keeps secInd, the
 * checked tab, the title and the help button in step. While it lives, events on overallEventTarget
 * redraw the dots and the price without a new load.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { closeWithGuild } from '#features/guild/close-with-guild';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { GuildAssistState } from '#state/public-def/guild';
import { openHelpWindow, showRedPoint } from '#state/utils';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { GuildAssistPage } from './guild-assist-page';
import { GuildGoodsPage } from './guild-goods-page';

/** Pages, as their tabs are numbered. */
const Page = { bargain: 0, goods: 1 } as const;

/** The guild bargains for a pack, and members choose what the next one holds. */
export class GuildAssistView extends HalfFullScreenView {
  tabs = refs(Toggle);
  title = ref(Label);
  bargain = ref(GuildAssistPage);
  goods = ref(GuildGoodsPage);
  helpBtn = ref(Node);
  secInd = 0;
  /** A page that the opener has asked for; -1 for none. */
  _mustOpenInd = -1;

  initData(page = -1): void {
    this._mustOpenInd = page;
  }

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('GuildAssistStateChange', this.#changed);
    // A new day can bring up a bargain that waits; otherwise the current page stays. This works on
    // the data at hand and asks for nothing.
    on('updateDayAlarmClock', () => this.getDefaultPage(true));
    on('GuildAssistPricePush', () => {
      this.#showDots();
      this.bargain.refresh();
    });
    closeWithGuild(this);
    this.bargain.view = this;
  }

  override onEnable(): void {
    // The view may be gone before the replies are in, hence the check of valid. A request that
    // gets no reply leaves the old data in place, and a page is opened all the same.
    void this.#load().then(() => this.valid && this.getDefaultPage());
  }

  async #load(): Promise<void> {
    const { guildAssist } = playerData;
    await guildAssist.requestAssistHelpInfoMsg();
    await guildAssist.requestTodaySelectGoods();
  }

  /** The player stays where he is. */
  override refresh(): void {
    void this.#load().then(() => {
      if (!this.valid) return;
      this.#showDots();
      this.#showPage(this.secInd);
    });
  }

  override onDestroy(): void {
    overallEventTarget.emit('GuildAssistStateChange', { state: GuildAssistState.everything });
  }

  override close(): void {
    super.close();
    overallEventTarget.emit('GuildAssistPricePush');
  }

  get #isBargainRed(): boolean {
    const { guildAssist } = playerData;
    return guildAssist.getAssistBuyRed() || guildAssist.getAssistHelpRed();
  }

  /** Opens the page where something waits. With `keeps` the player stays where he is, unless a bargain waits. */
  getDefaultPage(keeps = false): void {
    const isGoodsRed = playerData.guildAssist.getGoodsRed();
    this.#showDots();
    // Later lines outrank earlier ones. If goods and bargain both have a dot, page is first 1 and
    // then 0; after initData(1) it ends as 1 all the same.
    let page: number = keeps ? this.secInd : isGoodsRed ? Page.goods : Page.bargain;
    if (this.#isBargainRed) page = Page.bargain;
    if (this._mustOpenInd !== -1) page = this._mustOpenInd;
    // The wish counts once. If it stayed, the call on a new day would throw the player back to
    // that page.
    this._mustOpenInd = -1;
    this.#showPage(page);
  }

  #showDots(): void {
    showRedPoint(this.tabs[Page.bargain]!.node, this.#isBargainRed);
    showRedPoint(this.tabs[Page.goods]!.node, playerData.guildAssist.getGoodsRed());
  }

  #showPage(page: number): void {
    // Set before the tab is checked, so that onClickToggle, if called for this same page, finds
    // nothing to do.
    this.secInd = page;
    this.tabs[page]!.checked = true;
    this.helpBtn.active = page === Page.bargain;
    this.title.text = this.tabs[page]!.node.getComponentInChildren(Label)?.text ?? '';
    // The goods page needs no call here, as it fills itself in its own onEnable.
    if (page === Page.bargain) this.bargain.refresh();
  }

  onClickToggle(_event: unknown, page: string): void {
    if (Number(page) !== this.secInd) this.#showPage(Number(page));
  }

  onClickChangeGoods(): void {
    this.#showPage(Page.goods);
  }

  onClickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.guildAssist);
  }

  /**
   * An event without details counts as a change of everything. States numbered above chosen leave
   * the dots as they are.
   */
  #changed = ({ state }: { state: number } = { state: GuildAssistState.everything }): void => {
    if (state <= GuildAssistState.chosen) this.#showDots();
  };
}
