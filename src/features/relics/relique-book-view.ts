/*
 * Builds the book of relics as groups that fold, one for each row of reliqueTypeRef. initView
 * creates the groups and unfolds the first or all of them by the same method that a tap calls. A
 * group fills its cards only when its arrow is used, and each card then shows the relic at its
 * highest star and whether the active plan wears it.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { Niche } from '#ui/kit/niche';
import { Plaque } from '#ui/kit/plaque';
import { showRows } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { ReliqueStarItem } from './cells/relique-star-item';
import { ReliqueQualityName } from './quality-names';
import type { RelicRow, RelicTypeRow } from './rows';
import { talentText } from './talent-text';

/** A relic as it is with all its stars. */
export class SecondReliqueItem extends Component {
  niche = ref(Niche);
  skill_desc = ref(RichText);
  img_puton = ref(Node);
  /** Behind the text of a worn relic. */
  light_bg = ref(Node);
  curStarItem = ref(ReliqueStarItem);

  setData(groupId: number, row: RelicRow): void {
    const { reliqueData } = playerData;
    const most = sysData.sysRelique.getMaxReliqueStarById(row.id);
    // The type is also the number of the slot, counted from 1, while the list counts from 0: type
    // 3 is found at index 2.
    const isWorn = reliqueData.worn[groupId - 1] === row.id;
    this.niche.label.text = row.name;
    this.niche.quality = row.quality;
    // There can be more of them than it shows.
    this.niche.stars.node.active = false;
    void setSprite(this.niche.icon, DRD.icon.relique + row.icon);
    this.curStarItem.setData(most);
    // Asks for the text of star 1 at least, even if the highest star of the relic is 0.
    this.skill_desc.text = talentText(row.id, Math.max(1, most));
    this.img_puton.active = isWorn;
    this.light_bg.active = isWorn;
  }
}

/** The relics of a type, which can be folded away. */
export class SubReliqueItem extends Component {
  icon = ref(Sprite);
  title_name = ref(Plaque);
  arrow = ref(Node);
  sub_wight = ref(Node);
  item_pref = ref(Prefab);
  groupId = 1;
  isOpen = false;

  setData(row: RelicTypeRow): void {
    this.groupId = row.id;
    // A type is one below its quality, and the names start with quality 1 at index 0, so the type
    // serves as the index: type 5 has quality 6 and reads 史诗.
    this.title_name.label.text = `${row.name}（${ReliqueQualityName[row.id]}）`;
    this.title_name.quality = row.id + 1;
    void setSprite(this.icon, DRD.icon.relique + row.icon);
  }

  onClickArrow(): void {
    this.isOpen = !this.isOpen;
    this.arrow.angle = this.isOpen ? 90 : -90;
    // Type 5 lists the relics of quality 6. The cards are set on folding too, which brings the
    // marks for worn relics up to date; the last line decides whether they are seen.
    const relics = sysData.sysRelique.getReliqueListByQuality(this.groupId + 1);
    showRows(this.sub_wight, this.item_pref, relics, SecondReliqueItem, (card, row) =>
      card.setData(this.groupId, row),
    );
    this.sub_wight.active = this.isOpen;
  }
}

/** All relics there are. */
export class ReliqueBookView extends HalfFullScreenView {
  scr_view = ref(ScrollView);
  item_pref = ref(Prefab);

  initView(isAllOpen = false): void {
    const groups: SubReliqueItem[] = [];
    const types = sysData.sysRelique.reliqueTypeRef;
    showRows(this.scr_view.content, this.item_pref, types, SubReliqueItem, (group, row) => {
      group.setData(row);
      groups.push(group);
    });
    // onClickArrow toggles, so this unfolds a group because isOpen starts as false.
    for (const group of isAllOpen ? groups : groups.slice(0, 1)) group.onClickArrow();
    // Scrolls a tenth of a second later and not in the same call that adds the cards.
    if (isAllOpen) this.scheduleOnce(() => this.scr_view.scrollToBottom(0.1), 0.1);
  }
}
