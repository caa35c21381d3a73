/*
 * Draws two kinds of chat card: an invitation to a fishing team and a catch that someone shares.
 * Both take their data in draw and pass it to init, with defaults for absent fields. The
 * invitation also keeps its team and end time, which the later click uses to decide whether to
 * join.
 */
import { SpriteFrame } from '#engine/asset';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { CardPanel } from '#features/chat/cards/card-panel';
import { joinTeam } from '#features/chat/cards/join-team';
import type { CardBody, CardData, CardOf } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import type { ChatMsgType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { bossIsNear, getSecond, setNodeGray } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';

const { CrossFishPlay } = CommonTeamType;

/** Calls to a team that fishes together. */
export class ChatFishingItem extends CardPanel<typeof ChatMsgType.FISHING> {
  txtDesc = ref(Label);
  #teamId = 0;
  #expireTime = 0;

  draw({ fishingData = {} }: CardOf<typeof ChatMsgType.FISHING>): void {
    this.init(fishingData);
  }

  init({
    teamId = 0,
    num = 1,
    expireTime = 0,
  }: NonNullable<CardBody<typeof ChatMsgType.FISHING>['fishingData']>): void {
    this.#teamId = teamId;
    this.#expireTime = expireTime;
    this.txtDesc.text = `人数 (${num}/3)`;
    // Greyness is settled at the time of drawing; the click tests the end time again, so a card
    // that has run out since is refused as well.
    setNodeGray(this.node, this.#isOver());
  }

  #isOver(): boolean {
    // The last second still counts: with an end time of 100 the card is open at 100 and over at
    // 101.
    return getSecond() > this.#expireTime;
  }

  async btnJoinClick(): Promise<void> {
    const { fishingData } = playerData;
    // A closed function and an invitation to the player's own team end here, with no tip from this
    // method.
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.FISHING, true) || fishingData.isMyTeam(this.#teamId))
      return;
    // The order decides which single message appears: already in a team, then out of date, then
    // the boss. For the boss, bossIsNear gives the message itself, built around the words passed
    // to it.
    if (fishingData.isInTeam) viewManage.showTips('已在队伍中');
    else if (this.#isOver()) viewManage.showTips('邀请已失效');
    else if (!bossIsNear('接受邀请')) await this.#join(fishingData.serverId);
  }

  async #join(serverId: number): Promise<void> {
    // A failed join leaves the open views and the guide flag as they were.
    if (!(await joinTeam(serverId, CrossFishPlay, this.#teamId))) return;
    // With the fishing view already open, loading the team is enough; otherwise the view is
    // opened, and the flag has to be set before that.
    if (viewManage.getViewByName('FishingMainView'))
      await playerData.teamData.reqSelfTeam(CrossFishPlay, serverId);
    else {
      // Who comes by invitation wants to fish, not to be shown around.
      playerData.fishingData.skipGuide4Chat = true;
      viewManage.open(DRD.viewObject.fishingMainView);
    }
  }
}

/**
 * Matches the rarity that the fish table gives to quality 6.
 */
const RAREST = 2;

/** A catch that is worth showing. */
export class ChatFishingShareItem extends CardPanel<typeof ChatMsgType.FISHING_SHARE> {
  comItem = ref(PropItem);
  iconRarity = ref(Sprite);
  /** The usual one, and that of the rarest fish. */
  frameRarity = refs(SpriteFrame);
  txtRarity = ref(Node);
  txtName = ref(Label);
  txtWeight = ref(Label);

  draw({ data = {} }: CardOf<typeof ChatMsgType.FISHING_SHARE>): void {
    this.init(data);
  }

  init({ fishInfo: { fishId = 0, fishWeight = 0 } = {} }: CardData<typeof ChatMsgType.FISHING_SHARE>): void {
    const { sysFishing } = sysData;
    const fish = sysFishing.fish.get(fishId);
    // An unknown fish is drawn with the lowest quality and no rarity, under a general name.
    const { rarity = 0, quality = 1 } = fish ?? {};
    this.comItem.setData({ itemId: fishId, amount: 1 }, false);
    this.txtName.text = fish?.name ?? '一条大鱼';
    const { color_list: colors } = sysData.sysEquip;
    // Quality 1 takes the first colour; a quality beyond the list takes the last.
    this.txtName.color = colors[quality - 1] ?? colors.at(-1)!;
    this.txtWeight.text = `重量：${sysFishing.txtWeightUnit(fishWeight)}`;
    // Rarity 1 shows the rarity label with the usual frame, rarity 2 with the special one, and
    // rarity 0 hides the label.
    this.iconRarity.frame = this.frameRarity[rarity === RAREST ? 1 : 0]!;
    this.txtRarity.active = rarity !== 0;
  }
}
