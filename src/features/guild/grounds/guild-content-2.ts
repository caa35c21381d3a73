/*
 * Runs the screen of the guild's grounds: the guild's name, level and flag, the entrances with
 * their red dots and notes, and the buttons. onLoad subscribes to events, and init then fills
 * everything in from the player's data; later events run the same refreshing methods again. A dot
 * goes through the entrance first and from there to the small map, so the two agree. Clicks arrive
 * as numbers and lead either through the table of ways or to a branch of their own.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { DRD } from '#state/drd';
import type { RedPointNotice } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, GuideType } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { isCalendarNew } from '#state/slots/calendar';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { GuildFlagItem } from '../flag/guild-flag-item';
import type { GuildView } from '../guild-view';
import { hasHelperDot } from '../help/helper-dot';
import { EntryNotes } from './entry-notes';
import { GuildEntrance } from './guild-entrance';
import { GuildMap } from './guild-map';
import { GuildMiniMap } from './guild-mini-map';
import { GuildNPC } from './guild-npc';
import { GvgWays } from './gvg-ways';

/** The numbers of the buttons, and where they lead by the table of functions alone. */
const HALL = 1;
const HELP = 6;
const SHOP = 7;
const CHAT = 9;
const LEAVE = 10;
const CALENDAR = 11;
const GVG = 12;
const DEALER = 13;
const BOSS = 5;

/**
 * A button found here goes straight to its function. The others have branches in onclickButton,
 * and a number known to neither, such as 8, does nothing.
 */
const ways: Readonly<Record<number, number>> = {
  2: Functions.GUILD_QUIZ,
  3: Functions.GUILD_EXPEDITION,
  4: Functions.GUILD_WAR,
  [BOSS]: Functions.GUILD_BOSS,
  [CHAT]: Functions.CHAT,
};

/** Steps of the guide to the boss: to be pointed out, and seen. */
const POINTED_OUT = 1;
/**
 * The step moves from 1 to 2 on the first click that finds the boss open, and the pointer does not
 * come back after that.
 */
const SEEN = 2;

/** The grounds of the player's guild, with the ways into all that members do together. */
export class GuildContent2 extends Component {
  flag = ref(GuildFlagItem);
  lv_label = ref(Label);
  name_label = ref(Label);
  people_label = ref(Label);
  map = ref(GuildMap);
  miniMap = ref(GuildMiniMap);
  ggdt = ref(GuildEntrance);
  ggboss_red = ref(GuildEntrance);
  /** The expedition. */
  ptyNode = ref(GuildEntrance);
  guildWarBtn = ref(GuildEntrance);
  gvgBtn = ref(GuildEntrance);
  guildShopBtn = ref(GuildEntrance);
  quizBtn = ref(GuildEntrance);
  gvgMiniEnter = ref(Node);
  helpBtn = ref(Node);
  activityScheduleBtn = ref(Node);
  /** Guards the chest. */
  guildNpc = ref(GuildNPC);
  /** Who bargains. */
  guildNpc1 = ref(GuildNPC);
  /** Points out the boss until the player has been there. */
  guildBoss = ref(Node);
  /**
   * Has to be set before init, which already calls whenSeen on it.
   */
  view!: GuildView;
  /**
   * Created while this component's own fields are still being filled; its constructor only keeps
   * the reference and reads the entrances later, in show.
   */
  readonly #notes = new EntryNotes(this);
  readonly #gvg = new GvgWays(this);

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('UpdateRedPoint', notice => void this.setGuildRed(notice));
    for (const event of ['GuildNameChange', 'GuildFlagChange', 'GuildLvChange', 'onGuildChange'] as const)
      on(event, this.changeData);
    // A new level can open functions, so the notes and the pointer to the boss are worked out
    // again, besides the label that changeData renews.
    on('GuildLvChange', () => {
      this.#notes.show();
      this.#pointOutBoss();
    });
    for (const event of ['GuildAssistPricePush', 'GuildAssistStateChange'] as const)
      on(event, this.guildAssistUpdateRed);
    this.guildNpc1.miniMap = this.miniMap;
  }

  init(): void {
    // What is closed is so from the first moment, whatever waits in the others.
    for (const entrance of this.node.getComponentsInChildren(GuildEntrance)) entrance.refresh(false);
    this.changeData();
    void this.map.init();
    // Both run without being awaited: the expedition's dot is set at once, the rest after the
    // guild has answered.
    for (const type of [RedPointType.guild, RedPointType.guildExpedition]) void this.setGuildRed({ type });
    this.activityScheduleBtn.active = sysData.sysFuncOpen.IsOpenFunction(Functions.CALENDAR);
    this.guildNpc1.node.active = sysData.sysFuncOpen.hasScreen(Functions.GUILD_BARGAIN);
    this.#pointOutBoss();
    this.#notes.show();
    this.view.whenSeen(() => void this.#gvg.checkEnterInfo());
    this.#showCalendarDot();
  }

  changeData = (): void => {
    const { guilddata = {}, isguild } = playerData.guild;
    // Until the full guild data is there, name and level come from the short record in isguild,
    // and both flags are 0, which lets the flag item fall back to the initial ones.
    const { name = isguild.name, level = isguild.level, memberNum = 0, flag1 = 0, flag2 = 0 } = guilddata;
    this.name_label.text = name;
    this.lv_label.text = `Lv.${level}`;
    // Without a row for this level the count stands for the limit as well, so 12 members read
    // 12/12.
    this.people_label.text = `${memberNum}/${sysData.sysGuild.findBylv(level)?.membernum ?? memberNum}`;
    this.flag.init(flag1, flag2);
  };

  override lateUpdate(): void {
    const { main } = this.map;
    // The map may not have its main figure yet, and then the small map simply stays as it is.
    if (main) this.miniMap.follow(main.node);
  }

  // Red points

  setGuildRed = async ({ type }: Pick<RedPointNotice, 'type'>): Promise<void> => {
    // A notice for the expedition touches that one dot and ends at the next line; a guild notice
    // goes on to refresh them all.
    if (type === RedPointType.guildExpedition) this.setGuildExpeditionRed();
    if (type !== RedPointType.guild) return;
    const { guild, shop } = playerData;
    const { juanzeng, Add, help } = await guild.isRedTille();
    // The screen may have been closed during the await, and the dots need both this component and
    // the small map.
    if (!this.valid || !this.miniMap.valid) return;
    this.#dot(this.ggdt, juanzeng || Add || help);
    showRedPoint(this.helpBtn, help || hasHelperDot());
    this.#dot(this.guildShopBtn, shop.checkGuildShopDayFreeRed());
    this.setGuildExpeditionRed();
    this.#dot(this.guildWarBtn);
    this.#dot(this.quizBtn);
    this.guildAssistUpdateRed();
    // The result is not used here, but the boss and guild map dots are set only after it and the
    // next request are done.
    await guild.hasOtherNews();
    const gvg = await guild.getGvgRed();
    // Two more awaits have passed since the first check, so it has to be made again.
    if (!this.valid || !this.miniMap.valid) return;
    this.#dot(this.ggboss_red);
    this.#dot(this.gvgBtn, gvg);
    showRedPoint(this.gvgMiniEnter, gvg);
  };

  setGuildExpeditionRed(): void {
    this.#dot(this.ptyNode);
  }

  guildAssistUpdateRed = (): void => this.guildNpc1.setRed();

  /** On the building and on the small map. */
  #dot(entrance: GuildEntrance, isRed?: boolean): void {
    // The small map is addressed by the node's name, so renaming an entrance node changes the key.
    // It gets what refresh returns, not isRed itself, which may be undefined.
    this.miniMap.show(entrance.node.name, entrance.refresh(isRed));
  }

  #showCalendarDot(): void {
    showRedPoint(this.activityScheduleBtn, isCalendarNew());
  }

  // Buttons

  onclickButton(_event: unknown, number: string): void {
    const button = Number(number);
    const functionId = ways[button];
    // Comes before the jump, so that the pointer is already gone when the player returns.
    if (button === BOSS) this.#seeBoss();
    if (functionId) sysData.sysFuncOpen.goHome(functionId);
    else if (button === HALL)
      viewManage.open(DRD.viewObject.guild_hall_view, view => {
        view.view = this.view;
        void view.init();
      });
    else if (button === HELP) viewManage.open(DRD.viewObject.guild_hall_help);
    else if (button === SHOP) viewManage.open('view/guildAllShopView', view => view.init());
    else if (button === LEAVE) this.view.close();
    else if (button === CALENDAR) {
      sysData.sysFuncOpen.goHome(Functions.CALENDAR);
      // Asked again after the jump, since opening the calendar may have changed whether it counts
      // as new.
      this.#showCalendarDot();
    } else if (button === GVG) this.#gvg.enter();
    else if (button === DEALER) this.guildNpc1.onClickNpc(undefined, '1');
  }

  #pointOutBoss(): void {
    const isNew = playerData.guideData[GuideType.gonghui] === POINTED_OUT;
    this.guildBoss.active = isNew && sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD_BOSS);
  }

  #seeBoss(): void {
    // A click on a closed boss leaves the step at 1, so he is still pointed out once the function
    // opens.
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD_BOSS)) return;
    this.guildBoss.active = false;
    // Only step 1 moves on to 2; with another value the pointer is hidden but nothing is stored.
    if (playerData.guideData[GuideType.gonghui] === POINTED_OUT)
      playerData.setGuideData(GuideType.gonghui, SEEN);
  }
}
