/*
 * Draws one guild in the list of those to join and handles its buttons. The row keeps the guild's
 * own object instead of a copy, and `applying` on that object decides between the apply button and
 * the mark. So a mark set on it outlives the row's reuse for another guild.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { GuildInfo } from '#messages/records/guild';
import { ErrorCodes } from '#startup/error-utils';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { GUILD_DEF_CONST } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';
import { setNodeGray } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { GuildFlagItem } from '../flag/guild-flag-item';
import { joinGuild, refusals } from './join-guild';

const { APPLY_WAITING } = GUILD_DEF_CONST;

/** A guild that the player can join. */
export class GuildItem extends Component {
  flag = ref(GuildFlagItem);
  namelabel = ref(Label);
  lvlabel = ref(Label);
  numlabel = ref(Label);
  locklabel = ref(Label);
  /** To apply, and the mark of who has. */
  btn_Node = refs(Node);
  data: GuildInfo = {};

  init(guild: GuildInfo): void {
    const { name = '', level = 1, memberNum = 0, autoapplyLevel = 0, flag1 = 0, flag2 = 0 } = guild;
    this.data = guild;
    this.namelabel.text = name;
    this.lvlabel.text = `${level}级`;
    // For a level missing from the table the member count serves as the limit: 12 members show as
    // 12/12, and the guild counts as full.
    const places = sysData.sysGuild.findBylv(level)?.membernum ?? memberNum;
    this.numlabel.text = `${memberNum}/${places}`;
    this.locklabel.text = `${autoapplyLevel}级`;
    this.flag.init(flag1, flag2);
    // With 29 of 30 places taken and level 20 asked for, a player of level 20 finds it open and
    // one of level 19 finds it grey.
    const isOpen = memberNum < places && (playerData.role._roleData.level ?? 1) >= autoapplyLevel;
    setNodeGray(this.btn_Node[0]!, !isOpen);
    this.#show(guild.applying === 1);
  }

  #show(isApplying: boolean): void {
    const [apply, mark] = this.btn_Node;
    apply!.active = !isApplying;
    mark!.active = isApplying;
  }

  async onclickButton(_event: unknown, button: string): Promise<void> {
    if (button === '1') await this.#apply();
    else if (button === '2') viewManage.showTips(refusals[ErrorCodes.guild_applied]);
    else
      viewManage.open(DRD.viewObject.guild_hall_view_other, view => {
        // The other view gets the same object, so the callback can read from it whether `applying`
        // has changed.
        void view.init(this.data);
        view.setEventCallback(() => this.valid && this.#show(this.data.applying === 1));
      });
  }

  async #apply(): Promise<void> {
    const entry = this.data;
    // Refusals give 0, and a guild entered at once has already been stored by `joinGuild`; neither
    // needs the mark.
    if ((await joinGuild(entry)) !== APPLY_WAITING) return;
    entry.applying = 1;
    // The row may serve another guild by now.
    if (this.valid && this.data === entry) this.#show(true);
  }
}
