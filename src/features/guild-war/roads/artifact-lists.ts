/*
 * Shows placed artifacts at two levels: the placements of a whole side, and the single artifacts
 * within one placement. The list of a side is drawn from the shared guild war state at once and
 * again after a fetch. The detail view is handed its placement by the caller and asks for nothing.
 * Both views close through the same helper, which also reports the guild's red dot.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { ArtifactPlacement, PlacedArtifact } from '#messages/records/guild-war';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { setSprite } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { RowList } from '#ui/kit/row-list';
import { Stars } from '#ui/kit/stars';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { artifactRow } from '../artifact-row';
import { fetchArtifacts } from '../fetch-artifacts';
import { Side } from '../kinds';
import { showPlace } from '../medals';
import { OWN_ARTIFACT } from '../war-artifacts';
import { GuildGodItem, ListMode } from './guild-god-item';

/** The largest bonus first. */
export const sortedPlacements = (list: readonly ArtifactPlacement[]): ArtifactPlacement[] =>
  [...list].sort((a, b) => (b.total_add ?? 0) - (a.total_add ?? 0));

/**
 * Both steps belong to closing: a view that only called `close` would leave out the notice for the
 * guild's red dot.
 */
const closeAndTell = (view: HalfFullScreenView): void => {
  view.close();
  tellRed(RedPointType.guild);
};

/** All artifacts that count for a side now. */
export class GuildWarAllGodView extends HalfFullScreenView {
  title = ref(Label);
  scrView = ref(ScrollView);
  prefItem = ref(Prefab);
  empty = ref(Node);
  type: Side = Side.own;
  #list: XScrollView | null = null;

  initView(side: Side): void {
    // Set first, because `#show` reads the side from here, also when it runs again after the
    // fetch.
    this.type = side;
    this.title.text = side === Side.own ? '己方神器' : '敌方神器';
    this.#show();
    // What is at hand is on display during the fetch. The second drawing is skipped if the view
    // has closed by then.
    void fetchArtifacts(side).then(() => this.valid && this.#show());
  }

  #show(): void {
    // Sorting works on a copy, so the list in the shared state keeps its order. A placement
    // without a total counts as 0 and goes to the end.
    const list = sortedPlacements(playerData.guildWar.getAllRoadGodEquipData(this.type));
    this.#list ??= new XScrollView(this.scrView);
    // The rank is the position after sorting, from 1. `ListMode.all` lets a row name its road,
    // since the roads are mixed here.
    this.#list.showRows(list, this.prefItem, GuildGodItem, (row, placement, i) =>
      row.setData(this.type, i + 1, placement, ListMode.all),
    );
    this.empty.active = list.length === 0;
  }

  onClose(): void {
    closeAndTell(this);
  }
}

/** The artifacts that a member has placed together. */
export class GuildWarGodDetailView extends HalfFullScreenView {
  content = ref(RowList);
  empty = ref(Node);
  data: ArtifactPlacement = {};

  initView(_side: Side, placement: ArtifactPlacement): void {
    // `getGodList` reads this field, so it has to be set before the list is taken.
    this.data = placement;
    const list = this.getGodList();
    this.empty.active = list.length === 0;
    this.content.showRows(list, GuildGodDetailItem, (row, artifact, i) => row.setData(i, artifact));
  }

  getGodList(): PlacedArtifact[] {
    return playerData.guildWar.getMemberGodList(this.data);
  }

  onClose(): void {
    closeAndTell(this);
  }
}

/**
 * One artifact of a placement, with its position, bonus, stars and icon. Name, icon and quality
 * come from its configuration row, the level and the bonus from the server's record.
 */
export class GuildGodDetailItem extends Component {
  txt_rank = ref(Label);
  img_rank = refs(Node);
  god_name = ref(Label);
  add_rate = ref(Label);
  godItem = ref(Medallion);
  star_node = ref(Stars);

  setData(index: number, artifact?: PlacedArtifact): void {
    if (!artifact) return;
    const { id, lv = 0, add = 0 } = artifact;
    const row = artifactRow(artifact);
    const isOwn = id === OWN_ARTIFACT;
    // The index counts from 0, but `showPlace` expects places from 1.
    showPlace(index + 1, this.img_rank, this.txt_rank);
    // The bonus is in thousandths of a percent: 2500 reads "2.5%".
    this.add_rate.text = `加成：${add / 1000}%`;
    // Stars are hidden for `OWN_ARTIFACT` and for an artifact without a configuration row.
    this.star_node.node.active = !!row && !isOwn;
    this.star_node.lit = lv;
    this.god_name.text = row?.name ?? '';
    this.godItem.node.active = !!row;
    // Without a configuration row the medallion is already hidden and the name blank, and there is
    // no icon or quality to set.
    if (!row) return;
    void setSprite(this.godItem.icon, DRD.icon.itemPath + row.icon);
    this.godItem.quality = row.quality;
  }
}
