/*
 * Draws one member's placement as a row and opens its details on a tap. `setData` keeps the side
 * and the placement, because the tap handler needs both later. The row serves lists of one road as
 * well as lists of all roads, and the mode tells it which.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ArtifactPlacement } from '#messages/records/guild-war';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { CommonHead } from '#ui/common/players/common-head';
import { viewManage } from '#ui/views/view-manage';
import { GuildWarRoadName, Side } from '../kinds';
import { showPlace } from '../medals';

/** Of a road, or of all. */
export const ListMode = { road: 1, all: 2 } as const;

/** What a member has placed on a road. A tap shows all of it. */
export class GuildGodItem extends Component {
  txt_rank = ref(Label);
  img_rank = refs(Node);
  player_name = ref(Label);
  add_rate = ref(Label);
  head = ref(CommonHead);
  type: Side = Side.own;
  data: ArtifactPlacement | null = null;

  /**
   * `rank` counts from 1. Without a placement the row keeps its former content and also the data
   * for the tap.
   */
  setData(side: Side, rank: number, placement?: ArtifactPlacement, mode: number = ListMode.road): void {
    if (!placement) return;
    this.type = side;
    this.data = placement;
    const { showInfo = {}, total_add = 0, road = 1 } = placement;
    const { id, name = '', head, skins, role_type, serverId } = showInfo;
    showPlace(rank, this.img_rank, this.txt_rank);
    this.player_name.text = name;
    // The road is named only for the own side in a list of all roads: a total of 12500 on road 2
    // reads "12.5%" followed by "(中路)".
    const place = mode === ListMode.all && side === Side.own ? `(${GuildWarRoadName[road - 1]})` : '';
    this.add_rate.text = `加成：${total_add / 1000}%${place}`;
    this.head.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
  }

  onClickBtn(): void {
    // Taken before the view loads, so the callback opens the placement that was tapped even if the
    // row has been given another one by then.
    const { type, data } = this;
    // Null until `setData` has had a placement, and then a tap does nothing.
    if (!data) return;
    // The view is reached through `DRD` and not by importing its class, whose module already
    // imports this one.
    viewManage.shortLoad(DRD.viewObject.guildWarGodDetailView, view => {
      void view.show();
      view.initView(type, data);
    });
  }
}
