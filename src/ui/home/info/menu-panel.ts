/*
 * Fills a menu anew whenever it opens: two dots, and a row for each further function that has a
 * screen. Nothing refreshes these while the menu stays up, so a change shows at the next `open`.
 * Closing just deactivates the node, and a second close changes nothing, which matters because a
 * view that shows also closes the menu.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { RowList } from '../../kit/row-list';
import { viewManage } from '../../views/view-manage';
import { OtherFunctionOpenItem } from '../../widgets/other-function-open-item';
import { hasSettingsDot } from '../side/head-dot';

const SETTINGS_VIEW = 'view/set/set_main_view';

/** Opens under the player's head: his settings and the further functions of the game. */
export class MenuPanel extends Component {
  functions = ref(RowList);
  newNotices = ref(Node);
  newSettings = ref(Node);

  override onLoad(): void {
    // What it leads to takes its place.
    overallEventTarget.on('ViewObjectShow', () => this.onclickClose(), this);
  }

  open(): void {
    this.node.active = true;
    this.newNotices.active = playerData.role?.redSysGameNotice() ?? false;
    this.newSettings.active = hasSettingsDot();
    const { sysFuncOpen } = sysData;
    // Functions without a screen drop out here. Those that are merely not open yet stay, and their
    // cells are told so by the second argument of `setData`.
    const rows = sysFuncOpen.homeViewOtherNodeList.filter(({ refId }) => sysFuncOpen.hasScreen(refId));
    this.functions.node.active = rows.length > 0;
    this.functions.showRows(rows, OtherFunctionOpenItem, (cell, row) =>
      cell.setData(row, !sysFuncOpen.IsOpenFunction(row.refId)),
    );
  }

  onclickClose(): void {
    this.node.active = false;
  }

  onclickSettings(): void {
    this.onclickClose();
    viewManage.open(SETTINGS_VIEW);
  }

  onclickNotices(): void {
    this.onclickClose();
    sysData.sysFuncOpen.openGameNoticeView();
  }
}
