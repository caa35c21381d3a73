/*
 * Lists what a city brings: a reward for taking it and an income for holding it. The view makes
 * two blocks from the city's table row, each block makes a row for each place in its list, and
 * each row fills its cells. Nothing is asked of the server here, so it is all drawn within init.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { FEAT } from '../feats';
import type { GvgMainView } from '../screen/gvg-main-view';

interface AwardCell {
  /**
   * A cell without one shows its text alone.
   */
  icon?: string;
  text: string;
}

interface OccupyAward {
  awardTitle: string;
  awardCityWall: string;
  /** The best place first. */
  awardList: AwardCell[][];
}

/** Cells of one place. */
export class GvgOccupyPlace extends Component {
  txt_rank = ref(Label);
  cells = refs(Node);
  icons = refs(Sprite);
  txt_reward = refs(Label);
}

/** A block of rewards. */
export class GvgOccupyAwardItem extends Component {
  gvgOccupyItemPrefab = ref(Prefab);
  title = ref(Label);
  cityGroup = ref(Node);
  cityWallName = ref(Label);
  content = ref(Node);

  init({ awardTitle, awardCityWall, awardList }: OccupyAward): void {
    this.title.text = awardTitle;
    this.cityGroup.active = awardCityWall !== '';
    this.cityWallName.text = awardCityWall;
    // Places are counted from 1, so the row at index 0 is numbered 1.
    showRows(this.content, this.gvgOccupyItemPrefab, awardList, GvgOccupyPlace, (row, cells, i) =>
      this.setGvgOccupySubAward(row, cells, i + 1),
    );
  }

  setGvgOccupySubAward(row: GvgOccupyPlace, cells: readonly AwardCell[], place: number): void {
    row.txt_rank.text = String(place);
    // Goes by the cells of the prefab, not by the rewards: with four cells and three rewards the
    // fourth is hidden and its text emptied, while a reward beyond the last cell is not shown.
    // Icons and texts are found by the same index, so the prefab needs at least as many of them as
    // cells.
    for (const [i, node] of row.cells.entries()) {
      const cell = cells[i];
      node.active = !!cell;
      row.icons[i]!.node.active = !!cell?.icon;
      row.txt_reward[i]!.text = cell?.text ?? '';
      // The hidden sprite of a cell without an icon keeps its old picture.
      if (cell?.icon) void setSprite(row.icons[i]!, cell.icon);
    }
  }
}

/** What a city brings those who take it, and those who hold it. */
export class GvgOccupyAwardView extends ViewObject {
  blocks = refs(GvgOccupyAwardItem);

  init(cityId: number, _view: GvgMainView): void {
    const row = sysData.sysCrossGVG.getBuilderById(cityId);
    // For an unknown city the blocks stay as the scene has them.
    if (!row) return;
    const { level, name, score, guildSupplies, personalSupplies } = row;
    // The reward for taking grows with the level, so a city of level 3 gives three times each FEAT
    // value; the income is read from the row as it stands.
    const awards: OccupyAward[] = [
      {
        awardTitle: '攻占奖励',
        awardCityWall: name,
        awardList: [
          [
            { icon: 'emoji/trophy', text: `公会积分+${FEAT.city * level}` },
            { icon: 'emoji/star', text: `个人积分+${FEAT.player * level}` },
            { icon: 'emoji/fleur-de-lis', text: `功勋+${FEAT.merit * level}` },
          ],
        ],
      },
      {
        awardTitle: '占领收益（每5分钟）',
        awardCityWall: '',
        awardList: [
          [
            { icon: 'emoji/trophy', text: `公会积分+${score}` },
            { icon: 'emoji/package', text: `公会物资+${guildSupplies}` },
            { icon: 'emoji/package', text: `个人物资+${personalSupplies}` },
          ],
        ],
      },
    ];
    // Blocks and awards are matched by order, so the scene must not hold more than two blocks; a
    // third would find no award.
    for (const [i, block] of this.blocks.entries()) block.init(awards[i]!);
  }
}
