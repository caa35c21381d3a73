import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { cvSdk } from '#startup/platform/cv-sdk';
import { overallEventTarget } from '#state/overall-event-target';
import { RedPointType } from '#state/public-def/red-points';
import { setLocalStorage } from '#state/utils';
import { RowList } from '../kit/row-list';
import { holders, type Notice } from '../widgets/neighbours';
import { ViewObject } from './view-object';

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
    const { role } = holders();
    if (!role) return;
    cvSdk.getGameNoticeList(role._roleData.serverId ?? 0, ({ data }) => {
      role.gameNoticeList = Array.isArray(data) ? data.toReversed() : [];
      if (this.valid) this.createNoticeItem();
    });
  }

  createNoticeItem(): void {
    const notices = holders().role?.gameNoticeList ?? [];
    this.content.showRows(notices.length > 0 ? notices : [welcome], NoticeItem, (row, notice) =>
      row.setData(notice),
    );
  }

  override close(): void {
    if (this.node.ending) return;
    super.close();
    setLocalStorage(SEEN, String(holders().role?.gameNoticeList.length ?? 0));
    overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.gameNotice });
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
