/*
 * Shows how the player stands today against the boss, and starts what can be done there: fight,
 * repeat the best damage, open boxes. `init` fetches the day's state, which `getWorldBossInfo`
 * also stores in `playerData`, and `initView` draws it. Boxes and tries are read from that store
 * rather than from the argument, so it has to be filled first. A report or an opened box ends with
 * the event AbyssCopyEndFight, which runs `init` again and so brings the screen up to date.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import { showMatchServers } from '#features/copies/match-servers';
import { GameRoute } from '#messages/game-route';
import type { PlayerShow } from '#messages/records/player-show';
import { CCError, CCLog } from '#startup/cc-log';
import { gameApi } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { PlayerData, playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import { CrossSystemType } from '#state/public-def/cross-server';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { changeNumToK, loadUIRole, openHelpWindow, setSprite, showCommonReward } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { FullScreenView } from '#ui/views/full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import { fightAbyss } from './abyss-fight';
import {
  type AbyssInfo,
  boxes,
  getWorldBossInfo,
  hasReward,
  hasUp,
  reportDamage,
  TRIES,
  triesLeft,
} from './abyss-info';

/** A box for the damage of a day. */
export class AbyssBox extends Component {
  icon = ref(Sprite);
  /** Closed and opened. */
  looks = refs(SpriteFrame);
  damageTxt = ref(Label);
  red = ref(Node);
  /**
   * A tap before the first `show` does nothing.
   */
  #tapped: () => unknown = () => {};

  show(index: number, damage: number, tapped: () => unknown): void {
    // Boxes count from 0 here but from 1 in the server's list, so box 0 is looked up as 1. `hasUp`
    // takes the index as it is.
    const isOpened = hasReward(index + 1);
    this.#tapped = tapped;
    this.damageTxt.text = changeNumToK(damage, 0);
    this.icon.frame = this.looks[isOpened ? 1 : 0]!;
    this.red.active = !isOpened && hasUp(index);
  }

  onclickBox(): unknown {
    return this.#tapped();
  }
}

/** The boss of the abyss, whom all fight for themselves; what counts is the damage. */
export class CopyAbyssView extends FullScreenView {
  pic = ref(Sprite);
  head = ref(CommonHead);
  txt_name = ref(Label);
  txt_damage = ref(Label);
  txt_rank = ref(Label);
  /** Who is first today. */
  node_top = ref(Node);
  txt_top = ref(Label);
  model = ref(Node);
  boxes = refs(AbyssBox);
  bar = ref(ProgressBar);
  firstRewards = ref(Node);
  firstItems = ref(Node);
  tips = ref(Node);
  txt_count = ref(Label);
  btn_sweep = ref(Node);
  /** What shows once the server has told how the player does today. */
  known = refs(Node);

  get #copy() {
    return sysData.sysCopy.getCopyRefById(CopyType.CopyTypeBoss)!;
  }

  override onLoad(): void {
    const { roleType, head, name = '' } = playerData.role._roleData;
    this.txt_name.text = name;
    this.head.init(playerData.getPlayerId(), head, 1, roleType, false);
    void setSprite(this.pic, `sprite/copyIcon/${this.#copy.pic}`);
    overallEventTarget.on('AbyssCopyEndFight', this.#refresh, this);
  }

  override onDestroy(): void {
    tellRed(RedPointType.home);
  }

  #refresh = (): void => void this.init();

  async init(): Promise<void> {
    // Hidden while the answer is awaited; only `initView` brings it back, so it stays hidden when
    // the request fails.
    this.btn_sweep.active = false;
    const info = await getWorldBossInfo();
    // The state has been stored by now even if the view is gone; only the drawing is left out.
    if (!info) CCError('获取世界boss信息失败:');
    else if (this.valid) this.initView(info);
  }

  initView({ selfDamage = 0, selfRank = 0, totalDamage = 0, firstInfo }: AbyssInfo): void {
    for (const part of this.known) part.active = true;
    this.txt_damage.text = `伤害:${changeNumToK(selfDamage, 0)}`;
    this.txt_rank.text = selfRank > 0 ? String(selfRank) : '未上榜';
    this.node_top.active = !!firstInfo;
    if (firstInfo) {
      this.txt_top.text = plainText(firstInfo.name ?? '');
      this.loadRoleModel(this.model, firstInfo);
    }
    const rows = boxes();
    // A box without a row shows 0 and cannot be reached, as `hasUp` then compares with infinity.
    for (const [i, box] of this.boxes.entries())
      box.show(i, rows[i]?.damage ?? 0, () => this.openRewardPreview(i));
    this.bar.progress = Math.min(1, totalDamage / rows.reduce((sum, { damage }) => sum + damage, 0));
    this.initReward();
    this.txt_count.text = `${triesLeft()}/${TRIES}`;
    this.btn_sweep.active = selfDamage > 0;
  }

  loadRoleModel(holder: Node, { id, role_type = 1, skins = {} }: PlayerShow): void {
    const isOwn = id === playerData.getPlayerId();
    const look = isOwn
      ? playerData.getNewModel(role_type, skins)
      : PlayerData.getOtherPlayerModel(role_type, skins);
    void loadUIRole(look, holder);
  }

  initReward(): void {
    const { FirstChallenge } = sysData.sysCopy.copyParamRef;
    // One of the two shows, never both. An empty list still counts as present and gives the reward
    // part without items.
    this.firstRewards.active = !!FirstChallenge;
    this.tips.active = !FirstChallenge;
    PropItem.showItems(this.firstItems, FirstChallenge ?? []);
  }

  async openRewardPreview(index: number): Promise<void> {
    // A tap has three outcomes: an opened box does nothing, one not yet reached shows its
    // contents, and one that is reached is claimed from the server.
    if (hasReward(index + 1)) return;
    if (!hasUp(index)) {
      this.viewManage.shortLoad(DRD.viewObject.rewardPreview, view => {
        view.show();
        view.initView(boxes()[index]?.reward ?? []);
      });
      return;
    }
    const reply = await gameApi.askOnce(GameRoute.area_areaCopyHandler_bossCopyGetBox, { pos: index + 1 });
    if (!reply) return;
    void playerData.bag.resultData(reply.rewards);
    showCommonReward(reply.rewards ?? []);
    // `hasReward` reads the stored state, which still lacks this box; the fetch that follows the
    // event makes it look opened.
    overallEventTarget.emit('AbyssCopyEndFight');
  }

  // Fighting

  #hasTry(): boolean {
    // With 3 of 5 fights entered, 2 are left. The player is told here, so callers just return.
    if (triesLeft() > 0) return true;
    this.viewManage.showTips('挑战次数不足');
    return false;
  }

  async openFight(): Promise<void> {
    // The damage comes through the callback when the fight has ended, not through the awaited
    // promise.
    if (this.#hasTry()) await fightAbyss(damage => void this.#report(damage));
  }

  /** Who leaves before the first blow has not fought. */
  readonly #report = oneAtATime(async (damage: number) => {
    // Without damage nothing is sent, so no try is used and no refresh follows.
    if (damage === 0) return;
    CCLog('伤害:', damage);
    // There may be no reply although the server has counted the fight, when its answer was lost
    // and the fetched count of fights has moved on. No reward is shown then.
    const reply = await reportDamage(damage);
    if (reply) showCommonReward(reply.rewards ?? []);
    else CCError('世界boss结算失败:', damage);
    // Also after a failure, since the number of tries may have changed all the same.
    overallEventTarget.emit('AbyssCopyEndFight');
  });

  /** The best damage of the day once more, without a fight. */
  async onclickSd(): Promise<void> {
    if (!this.#hasTry()) return;
    const { selfDamage = 0 } = playerData.copyData.copyAbyssData ?? {};
    // Goes the same way as a real fight, so it uses up a try and brings the same kind of reward.
    if (selfDamage > 0) await this.#report(selfDamage);
    else this.viewManage.showTips('今日还未参与,无法扫荡');
  }

  // Further windows

  onClickJoinServer(): void {
    showMatchServers(CrossSystemType.bossCopy);
  }

  onclickHelp(): void {
    openHelpWindow(this.#copy.helpId!);
  }

  onclickRank(): void {
    this.viewManage.open(DRD.viewObject.copyAbyssRankView);
  }
}
