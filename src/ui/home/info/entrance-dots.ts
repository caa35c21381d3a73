/*
 * Works out the red dots and locks of the lasting entrances, and keeps the red packet mark on the
 * chat icon. `updateRedPoint` hands a notice to `gatherNotice`; `updateRedPoint1` works off a
 * single one, picking the checks for its type from a table. Those checks take nothing from the
 * notice: they read the current game data and pass the result to `showEntryDot`, so they can also
 * be called without one. The red packet methods share two pieces of state, the mark's active flag
 * and the count of swings left.
 */
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { optional, ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GameRoute } from '#messages/game-route';
import { gameApi, MsgCode } from '#startup/game-api';
import type { RedPointNotice } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { holders, tables, wrappers } from '../neighbours';
import { gatherNotice } from '../red-notices';
import { showEntryDot } from '../side/entry-dot';
import { NavEntry } from './nav-entry';
import { PlayerPanel } from './player-panel';

/**
 * Asked afresh at each call, so a function that opens during play counts from the next check on.
 */
const isOpen = (id: FunctionOpenId) => sysData.sysFuncOpen.IsOpenFunction(id);

/** How often the red packet swings. */
const SWINGS = 5;

/** The lasting entrances with their locks and dots. */
export abstract class EntranceDots extends PlayerPanel {
  entrances = refs(NavEntry);
  /** At the lower edge; gone as long as it is empty. */
  navRow = ref(Node);
  hero_enter = optional(Node);
  park_enter = optional(Node);
  guild_enter = optional(Node);
  skill_enter = optional(Node);
  pet_node = optional(Node);
  dungeon_enter = optional(Node);
  shilian_enter = optional(Node);
  jjcNode = optional(Node);
  shop_node = optional(Node);
  summon_node = optional(Node);
  quest_node = optional(Node);
  chat_icon_node = optional(Node);
  /**
   * Its active flag also remembers that waiting packets have already been announced.
   */
  chat_icon_red = optional(Node);
  /** The manor can be robbed. */
  stealBubble = optional(Node);
  /** Guild members ask for help, and how many. */
  helpNode = optional(Node);
  helpLb = optional(Label);
  _updateRedSet: Record<number, RedPointNotice> = {};
  /**
   * Swings left in the running round: from 5 down to 0, then back to 5 for the next round.
   */
  playRedTime = SWINGS;

  initBtnLock = (): void => {
    for (const entrance of this.entrances) entrance.refresh();
    // Read after the loop, so that it sees the children as the refresh left them. A row without
    // children is hidden too, since `some` gives false for an empty list.
    this.navRow.active = this.navRow.children.some(({ active }) => active);
  };

  // Notices

  updateRedPoint = (notice: RedPointNotice): void => gatherNotice(this, notice);

  /**
   * First comes what a few types need beyond the table, then the checks listed for the type. A
   * missing notice is ignored.
   */
  updateRedPoint1(notice?: RedPointNotice): void {
    if (!notice) return;
    const { type, num = 0 } = notice;
    if (type === RedPointType.mail) {
      holders().role?.setEmailRed(num);
      // With num 3 the event says red is true; a mail notice without a number counts as 0 and says
      // false.
      overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: FunctionOpenId.openid_600001, red: num > 0 });
    } else if (type === RedPointType.privateChat) {
      // The notice only prompts the question. The chat data decides, and without it the dot goes
      // out.
      this.setChatEnterRedPoint(holders().chatData?.checkPriveChatRedPoint() ?? false);
    } else if (type === RedPointType.friendSend) {
      overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: FunctionOpenId.openid_60001 });
    }
    // Also runs after one of the branches above, and does nothing for a type without a rule.
    this.#rules[type]?.();
  }

  /**
   * The arrow functions are needed because several checks are fields assigned further down:
   * `this.setArenaRed`, for one, is still undefined while this table is built, and a bare
   * reference would store just that.
   */
  readonly #rules: Readonly<Record<number, () => unknown>> = {
    [RedPointType.home]: () => this.checkParkRedPoint(),
    [RedPointType.rechargeGift]: () => this.checkParkRedPoint(),
    [RedPointType.codex]: () => this.updateCodexRed(),
    [RedPointType.skill]: () => {
      this.setHeroRedPoint();
      this.setSkillRed();
    },
    [RedPointType.pet]: () => this.setPetRed(),
    [RedPointType.talent]: () => this.setHeroRedPoint(),
    [RedPointType.role]: () => this.setHeroRedPoint(),
    [RedPointType.career]: () => this.setHeroRedPoint(),
    [RedPointType.arena]: () => this.setArenaRed(),
    [RedPointType.crossArena]: () => this.setArenaRed(),
    [RedPointType.occupationPVP]: () => this.setArenaRed(),
    [RedPointType.crossOccPVP]: () => this.setArenaRed(),
    [RedPointType.rotateTower]: () => this.setArenaRed(),
    [RedPointType.guild]: () => this.setGuildRed(),
    [RedPointType.redpacket]: () => this.initRedPackState(),
    // Notices about the wild boss have the same number.
    [RedPointType.shop]: () => this.setShopRed(),
    // The skill entrance counts summon news among its signs, so its dot would go stale if only the
    // summon entrance were drawn again.
    [RedPointType.summonNew]: () => {
      this.setSummonRed();
      this.setSkillRed();
    },
  };

  // One entrance each

  async setGuildRed(): Promise<void> {
    const { guild, guildWar, shop } = holders();
    if (!guild || !isOpen(FunctionOpenId.openid_1000001)) {
      showEntryDot(this.guild_enter, false);
      return;
    }
    // In these answers it is `False: false` that means red. The strict comparison below keeps a
    // missing field from counting as news.
    const titles = [await guild.isRedTille(), await guild.isBossRedTille()];
    // Stops at the first sign that holds, so `getGvgRed` is awaited only when none before it does.
    const isRed =
      titles.some(title => title.False === false) ||
      guildWar?.getCanJoinGuildWarRed() ||
      guildWar?.getCanJoinGuildGodRed() ||
      guildWar?.getGuildWarBuildRed() ||
      guildWar?.getGuildWarBossTipsRed() ||
      (await guild.getGvgRed()) ||
      shop?.checkGuildShopDayFreeRed() ||
      false;
    // The screen may have gone during the awaits, and its nodes must not be touched then.
    if (!this.valid) return;
    const asking = guild.getHelpNum();
    if (this.helpNode) this.helpNode.active = asking > 0;
    if (this.helpLb && asking > 0) this.helpLb.text = String(asking);
    // The number of requests takes the place of the dot. With 3 members asking, the label reads 3
    // and the dot stays off even if `isRed` is true; with 0 the dot follows `isRed`.
    showEntryDot(this.guild_enter, isRed && asking === 0);
  }

  setSkillRed = (): void => {
    const { skill, summonData, codex } = holders();
    const { used, up } = tables().sysSkill?.isRedTitle() ?? {};
    const books = codex?.isRedTitle();
    // A missing table or holder gives undefined here and counts as no news.
    const isRed =
      used ||
      up ||
      summonData?.checkAllSummonRed() ||
      skill?.getAllRecommendRed() ||
      skill?.getAllFightOnSkillUpStarRed() ||
      skill?.hasNewSkill() ||
      books?.pet ||
      books?.skill;
    showEntryDot(this.skill_enter, isOpen(FunctionOpenId.openid_10030) && !!isRed);
  };

  /**
   * Red is `False: false` here too. Without the pet table the whole chain gives undefined, which
   * is not false, so no dot shows.
   */
  setPetRed = (): void => showEntryDot(this.pet_node, tables().sysPet?.isRedTitle().False === false);

  /**
   * `#showPark` draws the dot and its result drives the bubble, so the two do not show together.
   */
  checkParkRedPoint = (): void => {
    const isRobbable = this.#showPark();
    if (this.stealBubble) this.stealBubble.active = isRobbable;
  };

  /** Whether the manor can be robbed, which shows in place of a dot. */
  #showPark(): boolean {
    const { sysHome } = tables();
    const { pratice, study, tfGameData, fishingData, minigameBirdData, minigameCardData } = holders();
    if (!isOpen(FunctionOpenId.openid_200001)) {
      showEntryDot(this.park_enter, false);
      return false;
    }
    const manor = sysHome?.checkManorCondition();
    const isRobbable = !!manor?.red && manor.isSteal;
    const isRed =
      manor?.red ||
      sysHome?.getMineRedPoint() ||
      sysHome?.checkStatueCondition() ||
      sysHome?.getPrivilegeRedPoint() ||
      pratice?.getRed() ||
      study?.isRedTitle() ||
      study?.isTalentUpgradeFinishRed() ||
      tfGameData?.getRed() ||
      fishingData?.redPoint.rpAll ||
      minigameBirdData?.redAlways() ||
      minigameCardData?.redAlways();
    // A robbable manor is also red, so the dot has to be held back here. That covers other news of
    // the park as well: if the mine is red too, only the bubble shows.
    showEntryDot(this.park_enter, !!isRed && !isRobbable);
    return isRobbable;
  }

  setHeroRedPoint = (): void => {
    const { role, talant } = holders();
    const isRed = role?.getTittleRed?.() || role?.isSkinRedTitle?.() || talant?.isRedTitle?.();
    showEntryDot(this.hero_enter, !!isRed);
  };

  updateCodexRed = (): void => {
    const red = holders().codex?.isRedTitle();
    showEntryDot(this.quest_node, !!(red?.quest || red?.questAchievement || red?.questWeek));
  };

  setArenaRed = (): void => showEntryDot(this.jjcNode, holders().arenaData?.getRed?.() ?? false);

  setShopRed = (): void => showEntryDot(this.shop_node, tables().sysShop?.isRedTille() ?? false);

  setSummonRed = (): void =>
    showEntryDot(this.summon_node, holders().summonData?.checkAllSummonRed() ?? false);

  setChatEnterRedPoint(isRed: boolean): void {
    showEntryDot(this.chat_icon_node, isRed);
  }

  // Red packets

  initRedPackState = (): void => {
    if (!this.chat_icon_red) return;
    const isWaiting =
      isOpen(FunctionOpenId.openid_50001) && playerData.redData.getRedDataByType(RedPointType.redpacket) > 0;
    // Only the change from hidden to shown starts the swinging. A further notice while the mark is
    // up starts nothing; otherwise two chains of tweens would use up the same count.
    const isNew = isWaiting && !this.chat_icon_red.active;
    this.chat_icon_red.active = isWaiting;
    if (isNew) this.playRedPacket();
  };

  /**
   * Calls itself after each swing until the count is used up: 5 swings of 0.15 seconds, about 0.75
   * seconds in all.
   */
  playRedPacket = (): void => {
    const packet = this.chat_icon_red;
    if (!packet) return;
    if (this.playRedTime > 0) {
      this.playRedTime--;
      tween(packet).to(0.075, { angle: 10 }).to(0.075, { angle: -10 }).call(this.playRedPacket).start();
      return;
    }
    // The last swing ends at -10 degrees, so the packet has to be set upright.
    packet.angle = 0;
    this.playRedTime = SWINGS;
    if (isOpen(FunctionOpenId.openid_50001)) {
      // Should this lead back to `initRedPackState`, the mark is still active and no new round
      // starts.
      overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.redpacket });
    }
  };

  // What the dot of the home park rests on

  async getParkRedPointData(): Promise<void> {
    const home = tables().sysHome?.homeReadPointData;
    if (!home) return;
    const manor = await gameApi.ask(GameRoute.area_homeManorHandler_onManorInfo, {});
    // Without an answer the manor data already held stays; the statue below is set either way.
    if (manor) {
      home.manor = manor;
      overallEventTarget.emit('AttrChange');
    }
    home.statue = holders().statueData;
  }

  /** False when the server does not answer; so below. */
  getMineInfo(): Promise<boolean> {
    const { homeApi } = wrappers();
    if (!homeApi) return Promise.resolve(false);
    return new Promise(resolve =>
      homeApi.getMineInfo(({ code, data }) => {
        // Stored before the promise resolves, so whoever awaits it finds the new data in place.
        if (code === MsgCode.OK) playerData.initHomeMineData(data);
        resolve(code === MsgCode.OK);
      }),
    );
  }

  getWorldBossInfo(): Promise<boolean> {
    const { copyApi } = wrappers();
    const { copyData } = holders();
    // Without a place to keep the answer, nothing is asked.
    if (!copyApi || !copyData) return Promise.resolve(false);
    return new Promise(resolve =>
      copyApi.getWorldBossCopyInfo(({ code, data }) => {
        if (code === MsgCode.OK) copyData.copyAbyssData = data;
        resolve(code === MsgCode.OK);
      }),
    );
  }
}
