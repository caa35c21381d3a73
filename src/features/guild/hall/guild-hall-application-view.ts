/*
 * Shows the applicants of the guild and the settings for automatic admission. `init` first draws
 * the settings from the guild record held locally, then asks the server for the applicants. A
 * changed setting goes through `#save`, which updates that record only once the server has replied
 * and otherwise draws everything anew from it. News about the guild also runs `init`, so any
 * choice on the screen is replaced by what the record says.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { GameRoute } from '#messages/game-route';
import type { GuildApplicant } from '#messages/records/guild';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { GUILD_DEF_CONST, GuildPower } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { closeWithGuild } from '../close-with-guild';
import { GuildHallApplicationListItem } from './guild-hall-application-list-item';
import { GuildHallSvItem } from './guild-hall-sv-item';

const { AUTO_APPLY_0, AUTO_APPLY_1 } = GUILD_DEF_CONST;

/** Who wants to join, and who may. */
export class GuildHallApplicationView extends ViewObject {
  scrollView = ref(ScrollView);
  item = ref(Prefab);
  nothingTips = ref(Node);
  /** What only some posts may set. */
  settings = ref(Node);
  autoToggle = ref(Toggle);
  levelLabel = ref(Label);
  svnode = ref(Node);
  levels = ref(RowList);
  /** As the player has chosen it. */
  autoapplyLevel = 0;
  #list: XScrollView | null = null;

  override onLoad(): void {
    closeWithGuild(this);
    overallEventTarget.on('UpdateGuildInfo', this.#changed, this);
  }

  #changed = (): void => void this.init();

  async init(): Promise<void> {
    const { guild } = playerData;
    const { autoapply, autoapplyLevel = 0 } = guild.guilddata ?? {};
    this.autoapplyLevel = autoapplyLevel;
    this.autoToggle.checked = autoapply === AUTO_APPLY_1;
    // A post that isn't found gives no powers, which hides the settings.
    const powers = sysData.sysGuild.findPosById(guild.getSelfPos())?.powerList ?? [];
    this.settings.active = powers.includes(GuildPower.admission);
    this.levels.showRows(guild.autoapplyLevellist, GuildHallSvItem, (row, level) => {
      row.view = this;
      row.init(level);
    });
    // Must come after `autoapplyLevel` is set, because closing the choice also writes the label
    // from it.
    this.svnodeActive(false);
    const reply = await gameApi.ask(GameRoute.area_guildBaseHandler_onGuildApplyList, {});
    // Without a reply the rows shown before stay as they are.
    if (reply && this.valid) this.#show(reply.list ?? []);
  }

  #show(applicants: readonly GuildApplicant[]): void {
    this.nothingTips.active = applicants.length === 0;
    // Made at the first reply and kept, so later calls fill the same list again instead of putting
    // another one on the scroll view.
    this.#list ??= new XScrollView(this.scrollView);
    this.#list.showRows(applicants, this.item, GuildHallApplicationListItem, (row, applicant) => {
      row.view = this;
      row.init(applicant);
    });
  }

  svnodeActive(isOpen: boolean): void {
    this.svnode.active = isOpen;
    this.levelLabel.text = GuildHallSvItem.textOf(this.autoapplyLevel);
  }

  onclickLevel(): void {
    this.svnodeActive(!this.svnode.active);
  }

  chooseLevel(level: number): void {
    // The label shows the new level before the server has agreed; if the request fails, `init` in
    // `#save` brings back the old one.
    this.autoapplyLevel = level;
    this.svnodeActive(false);
    void this.#save({ autoapplyLevel: level });
  }

  onclickAuto(): void {
    void this.#save({ autoapply: this.autoToggle.checked ? AUTO_APPLY_1 : AUTO_APPLY_0 });
  }

  /** The other setting goes along, or it could be taken for 0. Only one that the server hasn't told is left out. */
  async #save(change: { autoapply: number } | { autoapplyLevel: number }): Promise<void> {
    const { autoapply, autoapplyLevel } = playerData.guild.guilddata ?? {};
    // `change` is spread last so that it wins over the record: with level 50 stored and 80 chosen,
    // the body carries 80 beside the unchanged `autoapply`.
    const body = { autoapply, autoapplyLevel, ...change };
    const reply = await gameApi.ask(GameRoute.area_guildBaseHandler_onGuildApplySet, body);
    // The record is touched only after a reply. That is why `init` can undo a failed change: it
    // still finds the old values there.
    if (reply) Object.assign(playerData.guild.guilddata ?? {}, change);
    else if (this.valid) void this.init();
  }
}
