/*
 * Opens common windows and small controls with fixed texts and numbers. Handlers typed with a view
 * call it directly, while those that receive a bare node first fetch the component from it, which
 * must therefore be present. Callbacks passed to the windows do nothing, so pressing their buttons
 * has no effect through them. The marquee has no view to fill: its text is sent as an event on the
 * shared event target, for whoever listens there.
 */
import type { Node } from '#engine/node';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import type { CommonAttrView } from '#ui/common/controls/common-attr-view';
import type { CommonCountDown } from '#ui/common/controls/common-count-down';
import { CommonFloor } from '#ui/common/controls/common-floor';
import { CommonListView } from '#ui/common/controls/common-list-view';
import type { CommonChangeName } from '#ui/common/players/common-change-name';
import type { CommonChangeNameEx } from '#ui/common/players/common-change-name-ex';
import type { CommonMessageBox } from '#ui/common/windows/common-message-box';
import type { ConfirmWindow } from '#ui/common/windows/confirm-window';
import type { HelpWindow } from '#ui/common/windows/help-window';
import type { SetMainView } from '#ui/views/settings/set-main-view';
import type { SubscribeView } from '#ui/views/settings/subscribe-view';
import type { SystemNoticeView } from '#ui/views/system-notice-view';
import { WorldLevelView } from '#ui/widgets/world-level-view';
import type { Samples } from '../samples';

/**
 * The remainder of the index by 3 spreads the marks: 0, 3 and 6 are limited, 1 and 4 have a red
 * point, 2 and 5 have neither. No button has both.
 */
const buttons = ['每日特惠', '限时礼包', '成长基金', '战令', '周年庆典', '累计充值', '幸运转盘'].map(
  (name, i) => ({
    actId: i,
    icon: 'emoji/wrapped-gift',
    name,
    redPoint: i % 3 === 1,
    isLimit: i % 3 === 0,
  }),
);

export default {
  'view/confirmwindow': (view: ConfirmWindow) =>
    view.initWindows(sysData.sysWindowTips.getWindTipsCfg(30_001)!, () => {}),
  'view/commonMessageBox': (view: CommonMessageBox) => view.init('是否确认拉黑,拉黑后亲密度降至0', () => {}),
  'view/home/common/help_window': (view: HelpWindow) => view.initData(21),
  'view/home/common/big_help_window': (view: HelpWindow) => view.initData(4),
  'view/changeName': (view: CommonChangeName) => {
    // This window is filled through separate setters after it is shown, whereas its sibling below
    // takes title, hint, icon and cost in a single init call.
    view.show();
    view.setTitle('请输入您的新名字');
    view.setMaxStringLength(6);
    view.setDescTxt('首次改名获得');
    view.setCostInfo('emoji/gem-stone', 100);
    view.setBtnRedPoint(true);
  },
  'view/changeNameEx': (view: CommonChangeNameEx) =>
    view.init('修改名字', '请输入公会名称', 'emoji/gem-stone', 500),
  'view/set/set_main_view': (view: SetMainView) => view.initOpenInd(2),
  'view/setSubscribeView': (view: SubscribeView) => view.setData(),
  'view/systemNoticeView': (view: SystemNoticeView) => {
    view.show();
    view.initView();
  },
  'view/commonAttrView': (view: CommonAttrView) => {
    // Builds one object with six attribute names, each set to 123,456, so that long numbers can be
    // seen in every row.
    const values = Object.fromEntries(
      ['hp', 'atk', 'def', 'spd', 'fin_atk', 'fin_hp'].map(name => [name, 123_456]),
    );
    // Assigned before init so that the filter is in place when the values are laid out. An
    // attribute with show 0 and type 4 passes; one with show 1, or with type 5 or more, does not.
    view.checkCondition = ({ show, type }) => show !== 1 && type < 5;
    view.init(values);
  },
  'view/home/common/common_count_down': (view: CommonCountDown) => view.init(3),
  'view/home/common/common_floor': (node: Node) => node.getComponent(CommonFloor)!.init(buttons, () => {}),
  'view/home/common/common_list_view': (node: Node) => {
    const list = node.getComponent(CommonListView)!;
    // The entries differ in length on purpose of layout: the longest shows how the list copes with
    // wide text.
    list.setData(['全部品质', '传说以上', '史诗', '精良及以下的装备', '普通']);
    // Called after the entries are set, as a tap on the control would do, so the sample starts
    // from the clicked state.
    list.onClick();
  },
  'view/home/common/world_level': (node: Node) => node.getComponent(WorldLevelView)!.init(),
  'view/home/common/common_marquee': () =>
    overallEventTarget.emit('ShowMarquee', '恭喜冒险者小星星获得传说装备'),
} satisfies Samples;
