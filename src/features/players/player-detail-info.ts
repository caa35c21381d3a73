/*
 * Fills a full-screen page about another player and carries out what one may do with him. initView
 * keeps the details in data and draws from them, and the button handlers later read the id, the
 * server or the skills from that same field. refresh fetches the details anew and goes through
 * initView again. Friend requests share #askFriends and, once accepted, end in #leaveWith, which
 * closes the page. The record of a duel stays in battle_msg, from where the result view can have
 * it played again.
 */
import { showDuel } from '#battle/field/duel';
import { resources } from '#engine/bundles';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { optional, ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { FightRecord } from '#messages/records/fight-record';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode, type Result, replyOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { PlayerData, playerData } from '#state/player-data';
import { ChatType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { type PlayerDetails, playerBlocks } from '#state/slots/player-blocks';
import { sysData } from '#state/sys-data';
import { isSameServer, loadUIRole, revealNum, scoreText, setSpriteAni } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { copyId } from '#ui/common/players/copy-id';
import { SexLabel } from '#ui/common/players/sex-label';
import { GuildFlag } from '#ui/common/slots';
import { RowList, showRows } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { partOf } from '../equipment/equip-data';
import { EquipItem } from '../equipment/equip-item';
import { Relation } from '../friends/relation';
import { PlayerBlockItem } from './block-item';
import { listedAttributes, PlayerAttrItem } from './player-attr-item';
import { ShownSkill } from './player-skill-info';

/**
 * Lets the chat button depend on whether the prefab of the chat is among the resources.
 */
const has = (path: string) => resources.has('prefab', path);

/** Who another player is, what he wears and can do, and what one can do with him. */
export class PlayerDetailInfo extends FullScreenView {
  model_node = ref(Node);
  title = ref(Sprite);
  commonHead = ref(CommonHead);
  txt_name = ref(Label);
  txt_level = ref(Label);
  txt_career = ref(Label);
  txt_score = ref(Label);
  txt_server = ref(Label);
  txt_id = ref(Label);
  sexLabel = ref(SexLabel);
  guildNode = ref(Node);
  txt_guild = ref(Label);
  /**
   * May be lacking, so #showGuild reaches it with ?. and goes on without it.
   */
  guildFlag = optional(GuildFlag);
  /** Part by part. */
  equips = refs(EquipItem);
  blocks = ref(RowList);
  skills = ref(RowList);
  attributes = ref(Node);
  attributeRow = ref(Prefab);

  btn_home = ref(Node);
  btn_chat = ref(Node);
  btn_add = ref(Node);
  btn_delete = ref(Node);
  btn_black = ref(Node);
  btn_release = ref(Node);

  /**
   * Null until initView has run, so whoever reads it must allow for that.
   */
  data: PlayerDetails | null = null;
  /** The last duel, to be seen again. */
  battle_msg: FightRecord | null = null;
  /** No duel can be asked for from where the view was opened. */
  cutBattle = false;

  override getViewName(): string {
    return 'PlayerDetailInfo';
  }

  /**
   * Can run again on the same view, from refresh. Fields may be absent, thus the defaults: details
   * without a level show Lv.1, and a missing id counts as 0.
   */
  initView(details: PlayerDetails): void {
    this.data = details;
    const { showInfo = {}, skills = [] } = details;
    const { id = 0, name = '', level = 1, role_type = 1, skins = {} } = showInfo;
    this.txt_id.text = `ID：${id}`;
    this.txt_name.text = plainText(name);
    this.txt_level.text = `Lv.${level}`;
    // A role type that the hero table does not know leaves the career empty.
    this.txt_career.text = sysData.sysHero.findByIdList(role_type)?.name ?? '';
    this.txt_server.text = `区服：${showInfo.serverName ?? ''}`;
    this.txt_score.text = scoreText(showInfo.fightScore);
    this.sexLabel.setData(showInfo.sex ?? 0);
    this.commonHead.init(id, showInfo.head, playerData.getHeadF(skins), role_type, false);
    const title = playerData.getTittle(skins);
    // Without a title the node is hidden, so that a picture from an earlier fill does not stay in
    // sight.
    this.title.node.active = !!title;
    if (title) setSpriteAni(title, this.title);
    this.#showGuild(showInfo);
    // Not awaited: the model appears when it is loaded, while the rest is filled at once.
    void loadUIRole(PlayerData.getOtherPlayerModel(role_type, skins), this.model_node);
    this.#showEquips(details);
    this.#showAttributes(details);
    this.#showButtons(details);
    this.skills.showRows(skills, ShownSkill, (seat, skill) => seat.setData(skill));
    // Blocks whose function has no screen are left out. The items get this view as well as the
    // details.
    const blocks = playerBlocks().filter(({ functionId }) => sysData.sysFuncOpen.hasScreen(functionId));
    this.blocks.showRows(blocks, PlayerBlockItem, (item, block) => item.setData(block, details, this));
  }

  /** What the player has done with the other may have changed his buttons. */
  override async refresh(): Promise<void> {
    const { id = 0, serverId } = this.data?.showInfo ?? {};
    // The view may be closed while the reply is on its way, hence the check of valid. Without
    // details in the reply the old ones stay.
    const details = replyOf(await gameApi.setApi.getPlayerInfo(id, serverId));
    if (details && this.valid) this.initView(details);
  }

  #showGuild({ guildName, guildFlag1 = 0, guildFlag2 = 0 }: NonNullable<PlayerDetails['showInfo']>): void {
    this.guildNode.active = !!guildName;
    this.txt_guild.text = guildName ?? '';
    this.guildFlag?.init(guildFlag1, guildFlag2);
  }

  #showEquips({ equips = [], showInfo = {} }: PlayerDetails): void {
    // Goes by the cells and not by what is worn, so that a part with nothing on it is reset too.
    // If two pieces had the same part, the first would be shown.
    for (const cell of this.equips) {
      const worn = equips.find(equip => partOf(equip) === cell.part);
      cell.setOthers(showInfo);
      if (worn) cell.initOther(worn, showInfo);
      else cell.setNoneLevel();
    }
  }

  #showAttributes({ attrs }: PlayerDetails): void {
    if (!attrs) return;
    // A listed attribute that attrs does not hold still gets its row, with 0 as its value.
    showRows(this.attributes, this.attributeRow, listedAttributes(), PlayerAttrItem, (item, row) =>
      item.setData(row, revealNum(row.id, attrs[row.id] ?? 0)),
    );
  }

  /** They depend on what the two players are to each other, and on whether they live in the same area. */
  #showButtons({ friendRelate = Relation.stranger, showInfo = {} }: PlayerDetails): void {
    const { sysFuncOpen } = sysData;
    const { stranger, friend, blocked } = Relation;
    // Deleting a friend and releasing a blocked player do not need the same area, so both stay
    // possible from afar. A friend on another server thus shows btn_delete alone of the four
    // relation buttons, and a stranger there shows none of them.
    const isNear = isSameServer(showInfo.serverId ?? 0);
    this.btn_home.active = isNear && sysFuncOpen.hasScreen(Functions.MANOR);
    // Needs three things at once: the same area, an opened chat function and a chat prefab to
    // load.
    this.btn_chat.active =
      isNear && sysFuncOpen.IsOpenFunction(Functions.PRIVATE_CHAT) && has(DRD.viewObject.chatView);
    this.btn_add.active = isNear && friendRelate === stranger;
    this.btn_delete.active = friendRelate === friend;
    this.btn_black.active = isNear && friendRelate !== blocked;
    this.btn_release.active = friendRelate === blocked;
  }

  // Buttons

  onClickSkills(): void {
    const { skills = [] } = this.data ?? {};
    this.viewManage.shortLoad(DRD.viewObject.playerSkillInfo, view => {
      view.show();
      view.initView(skills);
    });
  }

  onClickCompare(): void {
    const { data } = this;
    // The comparison takes the whole details, for which there is no default, so nothing opens
    // without them.
    if (!data) return;
    this.viewManage.shortLoad(DRD.viewObject.attrCompareView, view => {
      view.show();
      view.setData(data);
    });
  }

  onClickManor(): void {
    const { id, name } = this.data?.showInfo ?? {};
    sysData.sysFuncOpen.goHome(Functions.MANOR, { id, name });
  }

  onClickReport(): void {
    const { id = 0, name = '' } = this.data?.showInfo ?? {};
    this.viewManage.shortLoad(DRD.viewObject.reportPlayerView, view => {
      view.show();
      view.initView(id, name);
    });
  }

  onClickChat(): void {
    const { showInfo } = this.data ?? {};
    // A chat that is already open is closed first; the private one is then loaded and filled for
    // this player.
    this.viewManage.getViewByName('ChatView')?.close();
    this.viewManage.shortLoad(DRD.viewObject.chatView, view => {
      view.show();
      view.initView(ChatType.ChatTypePrivate, showInfo && { showInfo });
      // This page goes away only when the chat is seen, so it stays in place while the chat loads.
      view.whenSeen(() => this.close());
    });
  }

  onClickCopy(): Promise<void> {
    return copyId(this.data?.showInfo?.id ?? 0);
  }

  // Friends

  async onClickAdd(): Promise<void> {
    // addFriend takes a list of ids as JSON, so id 7 goes out as [7]; the other friend requests
    // take the bare id.
    if (await this.#askFriends((friends, id) => friends.addFriend(JSON.stringify([id]))))
      this.#leaveWith('已成功发送好友请求');
  }

  async onClickDelete(): Promise<void> {
    if (!(await this.#askFriends((friends, id) => friends.delFriend(id)))) return;
    // The own list changes only after the server has agreed; a refusal returns above and leaves
    // list and page as they are.
    playerData.friendData.delMyFriend(this.data?.showInfo?.id ?? 0);
    this.#leaveWith('已删除好友');
  }

  async onClickRelease(): Promise<void> {
    if (await this.#askFriends((friends, id) => friends.delBlack(id))) this.#leaveWith('已取消拉黑');
  }

  onClickBlack(): void {
    // Nothing is sent yet: #block runs from the callback of the message box, which warns that
    // intimacy falls to 0.
    this.viewManage.open(DRD.viewObject.commonMessageBox, view =>
      view.init('是否确认拉黑,拉黑后亲密度降至0', () => void this.#block()),
    );
  }

  async #block(): Promise<void> {
    if (!(await this.#askFriends((friends, id) => friends.addBlack(id)))) return;
    // Blocking ends a friendship too. The list is changed before AddBlack is emitted, so listeners
    // already find him gone from it.
    playerData.friendData.delMyFriend(this.data?.showInfo?.id ?? 0);
    overallEventTarget.emit('AddBlack');
    this.#leaveWith('拉黑成功');
  }

  async #askFriends(
    ask: (friends: typeof gameApi.friendApi, id: number) => Promise<Result<object>>,
  ): Promise<boolean> {
    // An id that is missing or 0 gives false without a request, the same answer as a refusal.
    // Callers change state only on true.
    const id = this.data?.showInfo?.id;
    return !!id && (await ask(gameApi.friendApi, id)).code === MsgCode.OK;
  }

  #leaveWith(tip: string): void {
    this.viewManage.showTips(tip);
    // The tip is due even if the page was closed during the request, but a page that is gone must
    // not be closed again.
    if (this.valid) this.close();
  }

  // Duels

  /** The button stays closed until the fight is there. */
  async onClickDuel(): Promise<void> {
    const { id = 0, serverId } = this.data?.showInfo ?? {};
    // Checked before the request, so a forbidden duel never reaches the server.
    if (this.cutBattle || playerData.wildBossData?.isInBossMap) {
      this.viewManage.showTips('此场景禁止切磋');
      return;
    }
    const { code, data, msg } = await gameApi.setApi.playerDuelchallenge(id, serverId);
    // An OK without a record counts as a failure as well, since there is no fight to show.
    // battle_msg then keeps what it held.
    if (code !== MsgCode.OK || !data.record) {
      CCError('切磋失败:', msg);
      return;
    }
    // Kept before the fight starts, because the result view that opens after it replays from this
    // field.
    this.battle_msg = data.record;
    await this.openFight(data.record);
  }

  async openFight(record: FightRecord, isReplay = false): Promise<true> {
    // A replay does not open the result, as the view from which it was asked for is still there.
    await showDuel(record, '决斗中...', () => {
      if (!isReplay) this.#showResult(record);
    });
    return true;
  }

  async playDuelVideo(): Promise<void> {
    if (this.battle_msg) await this.openFight(this.battle_msg, true);
  }

  #showResult(record: FightRecord): void {
    this.viewManage.open(DRD.viewObject.playerDuelResult, view => {
      // Reads battle_msg at the time of the tap, through this page, and does nothing if it is
      // null.
      view.replay = () => this.playDuelVideo();
      view.initView(record);
    });
  }
}
