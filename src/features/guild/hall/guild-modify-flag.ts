/*
 * Lets the player combine a ground and a sign into a flag and sends the result to the server. The
 * choice is held in flagdata, shared by the window and its cells: a cell writes its id there, then
 * has the preview and the marks of the cells refreshed. The guild's stored flag changes after the
 * server has answered.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { GUILD_DEF_CONST } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { owners } from '#ui/theme';
import { ViewObject } from '#ui/views/view-object';
import { closeWithGuild } from '../close-with-guild';
import { GuildFlagItem } from '../flag/guild-flag-item';
import type { GuildFlagRow } from '../rows';

const { FLAG_TYPE_1, FLAG_TYPE_2 } = GUILD_DEF_CONST;

/** The flag is put together of a ground and a sign. */
export class GuildModifyFlagView extends ViewObject {
  flag = ref(GuildFlagItem);
  grounds = ref(RowList);
  signs = ref(RowList);
  /** As the player has put it together. */
  flagdata = { flag1: 0, flag2: 0 };

  override onLoad(): void {
    closeWithGuild(this);
  }

  init(): void {
    const { flag1, flag2 } = playerData.guild.guilddata ?? {};
    const { sysGuild } = sysData;
    // A part that is missing or 0 falls back to the initial flag of its type, and to 0 if there is
    // none. This is a fresh object, so trying out flags leaves the guild's data alone.
    this.flagdata = {
      flag1: flag1 || (sysGuild.getInitFlag(FLAG_TYPE_1) ?? 0),
      flag2: flag2 || (sysGuild.getInitFlag(FLAG_TYPE_2) ?? 0),
    };
    for (const [type, list] of [
      [FLAG_TYPE_1, this.grounds],
      [FLAG_TYPE_2, this.signs],
    ] as const)
      list.showRows(sysGuild.findFlagByType(type) ?? [], GuildModifyFlagItem, (cell, row) => {
        // A cell reads and writes the common choice through the view, so setUsedActive below
        // depends on this.
        cell.view = this;
        cell.init(row);
      });
    this.setFlagSprite();
    // Comes after the rows, since a cell compares the id of the row that its init has stored.
    this.setUsedActive();
  }

  setFlagSprite(): void {
    this.flag.init(this.flagdata.flag1, this.flagdata.flag2);
  }

  setUsedActive(): void {
    // Goes over grounds and signs alike; a cell looks at the half of the choice that matches its
    // type.
    for (const cell of this.node.getComponentsInChildren(GuildModifyFlagItem)) cell.setUsed();
  }

  async onclickButton(): Promise<void> {
    // Both ids are taken before the wait, so a tap during the request cannot make the stored flag
    // differ from the sent one.
    const { flag1, flag2 } = this.flagdata;
    const reply = await gameApi.ask(GameRoute.area_guildBaseHandler_onGuildFlag, { flag1, flag2 });
    // Without a reply the window stays open with the choice as it was.
    if (!reply) return;
    // Stored even if the window has been closed in the meantime; only closing needs a window that
    // still exists.
    playerData.guild.changeGuildFlag(flag1, flag2);
    if (this.valid) this.close();
  }
}

/** A ground or a sign to be chosen. */
export class GuildModifyFlagItem extends Component {
  icon = ref(Sprite);
  used = ref(Node);
  data!: GuildFlagRow;
  view!: GuildModifyFlagView;

  get #key(): 'flag1' | 'flag2' {
    // Whatever is not of the first type counts as a sign.
    return this.data.type === FLAG_TYPE_1 ? 'flag1' : 'flag2';
  }

  init(row: GuildFlagRow): void {
    this.data = row;
    const folder = row.type === FLAG_TYPE_1 ? DRD.icon.guildflagBg : DRD.icon.guildflagIcon;
    // A row without a colour leaves the icon's own tint untouched.
    if (row.color) this.icon.color = owners[row.color].roof;
    void setSprite(this.icon, folder + row.image);
  }

  setUsed(): void {
    this.used.active = this.view.flagdata[this.#key] === this.data.id;
  }

  onclickButton(): void {
    // A tap on the part already in use changes nothing, so no redraw is needed.
    if (this.view.flagdata[this.#key] === this.data.id) return;
    this.view.flagdata[this.#key] = this.data.id;
    this.view.setFlagSprite();
    // The cell chosen before has to lose its mark too, so the whole set is gone through.
    this.view.setUsedActive();
  }
}
