import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { cvSdk } from '#startup/platform/cv-sdk';
import { tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { setLocalStorage } from '#state/utils';
import { RowList } from '../kit/row-list';
import { ViewObject } from './view-object';

export interface Notice {
  title: string;
  /** Rich text. */
  content: string;
  notice_id: number;
}

/** How many notices the player has seen, for the red dot of new ones. */
const SEEN = 'GameNotice';

const welcome: Notice = {
  title: '系统公告',
  content: '亲爱的冒险者，欢迎来到这个世界！<br/>        愿你的旅途充满惊喜。<br/>',
  notice_id: 101,
};

/** What the operator has to tell the players of a server. */
export class SystemNoticeView extends ViewObject {
  content = ref(RowList);

  initView(): void {
    const { role } = playerData;
    if (!role) return;
    // Those known from the start, so that the window has its height at once.
    this.createNoticeItem();
    cvSdk.getGameNoticeList(role._roleData.serverId ?? 0, ({ data }) => {
      role.gameNoticeList = Array.isArray(data) ? data.toReversed() : [];
      if (this.valid) this.createNoticeItem();
    });
  }

  createNoticeItem(): void {
    const notices = playerData.role?.gameNoticeList ?? [];
    this.content.showRows(notices.length > 0 ? notices : [welcome], NoticeItem, (row, notice) =>
      row.setData(notice),
    );
  }

  override close(): void {
    if (this.node.ending) return;
    super.close();
    setLocalStorage(SEEN, String(playerData.role?.gameNoticeList.length ?? 0));
    tellRed(RedPointType.gameNotice);
  }
}

export class NoticeItem extends Component {
  title = ref(Label);
  desc = ref(RichText);

  setData({ title, content }: Notice): void {
    this.title.text = title;
    this.desc.text = content;
  }
}
