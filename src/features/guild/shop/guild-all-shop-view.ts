/*
 * Holds three shops behind tabs and fills the chosen one when it is opened or its tab is clicked.
 * `_viewType` remembers the choice, so `init` fills that shop again. Two of the tabs are there
 * only while their functions are open, and the guild's own tab carries the red point.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { watchDots } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { CommonShopView } from '#ui/common/shop/common-shop-view';
import { FullScreenView } from '#ui/views/full-screen-view';
import { closeWithGuild } from '../close-with-guild';
import { GuildShopView } from './guild-shop-view';

/**
 * The types count from 1 and `tabs` from 0, hence `type - GUILD`: GVG, 3, is `tabs[2]`. A new type
 * needs its toggle in that place and a branch in `flushGuildShop`, where the last `else` takes
 * whatever is left for GVG.
 */
export const GuildShopViewType = { GUILD: 1, GUILD_WAR: 2, GVG: 3 } as const;
export type GuildShopViewType = (typeof GuildShopViewType)[keyof typeof GuildShopViewType];

const { GUILD, GUILD_WAR } = GuildShopViewType;

/** The shops of the guild: its own, and those for what it wins in its wars. */
export class GuildAllShopView extends FullScreenView {
  guildShop = ref(GuildShopView);
  guildWarShop = ref(CommonShopView);
  gvgShop = ref(CommonShopView);
  /** In the order of `GuildShopViewType`. */
  tabs = refs(Toggle);
  guildToggle = ref(Node);
  guildWarToggle = ref(Node);
  gvgToggle = ref(Node);
  _viewType: GuildShopViewType = GUILD;

  override onLoad(): void {
    closeWithGuild(this);
    watchDots(this, this.updateRedPoint);
  }

  /** Who has no guild has no shop either. */
  init(): void {
    const { sysFuncOpen } = sysData;
    const isThere = (id: number) => sysFuncOpen.hasScreen(id) && sysFuncOpen.IsOpenFunction(id);
    this.flushGuildShop(this._viewType);
    this.guildWarToggle.active = isThere(Functions.GUILD_WAR);
    this.gvgToggle.active = isThere(Functions.GUILD_MAP);
    this.updateRedPoint();
  }

  flushGuildShop(type: GuildShopViewType): void {
    this.tabs[type - GUILD]!.checked = true;
    if (type === GUILD) this.guildShop.init();
    else if (type === GUILD_WAR) this.guildWarShop.init(_ShopType.GUILD_WAR);
    else this.gvgShop.init(_ShopType.GVG);
  }

  onClickToggle(_event: unknown, data: string): void {
    const type = Number(data) as GuildShopViewType;
    if (type === this._viewType) return;
    // This is set before `flushGuildShop` ticks the toggle; should ticking raise the event again,
    // the comparison above ends it.
    this._viewType = type;
    this.flushGuildShop(type);
  }

  /**
   * An arrow function, because `watchDots` receives it without its object and `this` would be lost
   * in a plain method.
   */
  updateRedPoint = (): void => showRedPoint(this.guildToggle, playerData.shop.checkGuildShopDayFreeRed());
}
