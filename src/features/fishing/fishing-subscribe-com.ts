import { Component } from '#engine/component';
import { ChatData } from '#features/chat/chat-data';
import { host } from '#host/current';
import type { ChatRecord } from '#messages/records/chat';
import type { FishingProcess } from '#messages/records/fish';
import { cardOf } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { Greeting, greetings } from '#ui/home/greetings';
import { viewManage } from '#ui/views/view-manage';
import { fetchFishing } from './fetch-fishing';
import { FishingRefreshType } from './names';
import { biteOf, PullValue } from './rules';

/** A bite to come, in server seconds. */
interface BaitEntry {
  data: FishingProcess;
  start: number;
  end: number;
  /** From then on the rod is pulled automatically. */
  autoStart: number;
  /** When the player is told that his fish comes nearer. */
  comingTips: number[];
  isExecute: boolean;
  isTrigger: boolean;
  /** Seconds until a rod that was pulled in vain can be pulled again, each time twice as many; and when that will be. */
  patience: number;
  again: number;
}

/** Parts of the wait after which the fish is nearer. */
const NEARER = [0.2, 0.6, 0.9] as const;
/** Seconds between two looks; until a rod is pulled automatically; and between two casts. */
const LOOK = 0.5;
const REACTION = 3;
const REST = 3;
/** Seconds after the login until automatic fishing goes on: the player sees that it does. */
const RESUME = 2;
/** Seconds after which an answer is lost, or a refusal may be over. */
const PATIENCE = 8;

const { CrossFishPlay } = CommonTeamType;

/** Keeps fishing going wherever the player is, as long as the home screen lives. */
export class FishingSubscribeCom extends Component {
  /** By player. */
  baitInfo: Record<number, BaitEntry> = {};
  /** The team whose lines are known. */
  #team = 0;
  #wasInTime = false;
  #isResumed = false;
  /** Server second from which the next cast may follow, and how long a refused one waits. */
  #castFrom = 0;
  #castPause = PATIENCE;
  #stopWatching: (() => void) | null = null;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('DayAlarmClock', this.#renew);
    on('FishingTeamPlayerFishing', this.setBait);
    on('FishingGetStart', () => this.setBait(playerData.fishingData.getFishingProcess() ?? {}));
    on('FishingGetProcess', this.#followLines);
    on('FishingTeamPlayerPullFishing', ({ playerId = 0 }) => {
      delete this.baitInfo[playerId];
      if (playerId === playerData.getPlayerId()) this.#castFrom = getSecond() + REST;
    });
    on('FishingTeamPullRod', () => {
      const own = this.baitInfo[playerData.getPlayerId()];
      if (own) this.#pulled(own);
    });
    for (const event of [
      'CommonTeamOnCreate',
      'CommonTeamMemberEnter',
      'CommonTeamMemberExit',
      'CommonTeamOnRelease',
      'CommonTeamLeaderChange',
      'CommonTeamApprovalUpdate',
    ] as const)
      on(event, ({ teamType }) => teamType === CrossFishPlay && this.#followTeam());
    on('CommonTeamApplyUpdate', () => playerData.fishingData.helper.updateRedPoint());
    on('ChatUpdate', this.onChatUpdate);
    this.schedule(this.#look, LOOK);
    this.#stopWatching = host.life.onShow(() => this.#comeBack());
  }

  override onDestroy(): void {
    this.#stopWatching?.();
  }

  /** News of the team may have been missed meanwhile. */
  #comeBack(): void {
    if (playerData.fishingData.isLoaded) void fetchFishing();
  }

  /** A new day brings free tickets and videos. */
  #renew = (): void => {
    playerData.fishingData.dayFishingAdCount = 0;
    if (playerData.fishingData.isLoaded) void playerData.fishingData.reqFishingData();
  };

  #look = (): void => {
    if (!playerData.fishingData.isLoaded) return;
    if (!this.#isResumed) {
      this.#isResumed = true;
      this.scheduleOnce(this.#resume, RESUME);
    }
    this.checkBait();
    this.#endEmptyLines();
    this.#castAgain();
    this.#checkTime();
  };

  /** It was on when the player left. */
  #resume = (): void => {
    const { fishingData } = playerData;
    if (fishingData.isEnableAuto && fishingData.isFishing) fishingData.startAutoFishing(true);
  };

  get isInView(): boolean {
    return !!viewManage.getViewByName('FishingMainView');
  }

  // Lines

  /** What has been done about a line that is still out stays known. */
  #followLines = (): void => {
    const { teamData, fishingProcess } = playerData.fishingData;
    this.#team = teamData?.id ?? 0;
    for (const [id, { data }] of Object.entries(this.baitInfo))
      if (fishingProcess[Number(id)]?.fishTime !== data.fishTime) delete this.baitInfo[Number(id)];
    for (const process of Object.values(fishingProcess)) this.setBait(process);
  };

  /** Nothing happens to a line on which nothing bites. */
  setBait = (data: FishingProcess): void => {
    const { playerId = 0, fishId = 0, fishTime = 0, waitTime = 0 } = data;
    if (!fishTime || !fishId) return;
    const isMine = playerId === playerData.getPlayerId();
    const known = this.baitInfo[playerId];
    if (known?.data.fishTime === fishTime) return;
    const { start, end } = biteOf(data, sysData.sysFishing.fishParameter);
    const comingTips = isMine ? NEARER.map(part => fishTime + part * waitTime) : [];
    this.baitInfo[playerId] = {
      data,
      start,
      end,
      autoStart: start + REACTION,
      comingTips,
      isExecute: false,
      isTrigger: false,
      patience: REACTION,
      again: 0,
    };
  };

  #pulled(entry: BaitEntry): void {
    entry.isExecute = true;
    entry.again = getSecond() + entry.patience;
    entry.patience *= 2;
  }

  checkBait(): void {
    const now = getSecond();
    const { fishingData } = playerData;
    for (const [id, entry] of Object.entries(this.baitInfo)) {
      const { data, start, end, comingTips } = entry;
      const isMine = Number(id) === playerData.getPlayerId();
      if (entry.isExecute) {
        // For the server the line is still out: the pull was lost or refused.
        if (isMine && now >= entry.again) entry.isExecute = false;
        continue;
      }
      if (comingTips.length > 0 && now >= comingTips[0]!) {
        comingTips.shift();
        overallEventTarget.emit('FishingTeamBaitComing', data, NEARER.length - 1 - comingTips.length);
      }
      if (start <= now && now < end) {
        if (!entry.isTrigger) {
          entry.isTrigger = true;
          overallEventTarget.emit('FishingTeamBait', data);
          if (isMine) this.showTips(0, data.fishId ?? 0);
        }
        if (isMine && fishingData.isAutoFishing && now >= entry.autoStart && !this.isInView) {
          this.#pulled(entry);
          void fishingData.pull(PullValue.Good);
        }
      } else if (now >= end && isMine) {
        comingTips.length = 0;
        this.#pulled(entry);
        void fishingData.pull(PullValue.Missed);
      }
    }
  }

  /** They come out by themselves: nobody pulls, and the server says nothing of it. */
  #endEmptyLines(): void {
    const { fishingData } = playerData;
    const now = getSecond();
    for (const process of Object.values(fishingData.fishingProcess)) {
      const { end } = biteOf(process, sysData.sysFishing.fishParameter);
      if (!process.fishTime || process.fishId || now < end) continue;
      fishingData.onFishingTeamPlayerPullFishing(process);
      overallEventTarget.emit('FishingTeamPlayerPullFishing', process, undefined);
    }
  }

  /** Automatic fishing goes on until the time is up, whether the player watches or not. */
  #castAgain(): void {
    const { fishingData } = playerData;
    if (!fishingData.isAutoFishing || fishingData.isFishing || !fishingData.canCast) return;
    if (getSecond() < this.#castFrom) return;
    this.#castFrom = getSecond() + this.#castPause;
    this.#castPause *= 2;
    void fishingData.reqStartFishing().then(() => {
      if (!fishingData.isFishing) return;
      this.#castPause = PATIENCE;
      if (fishingData.autoUseBait) void fishingData.useFishingBait(false);
    });
  }

  #checkTime(): void {
    const { fishingData } = playerData;
    const isInTime = fishingData.isFishing || fishingData.canCast;
    if (this.#wasInTime && !isInTime && fishingData.isInPond) {
      overallEventTarget.emit('FishingRefresh', FishingRefreshType.FishingOver);
      this.showTips(1, 0);
    }
    this.#wasInTime = isInTime;
    // With the time that a video has granted, or the card, automatic fishing ends.
    if (!fishingData.isAuto || fishingData.mayAuto) return;
    fishingData.isAuto = false;
    overallEventTarget.emit('FishingAuto');
  }

  /** Tells who is elsewhere: of a bite with 0, of the end with 1. A window or a fight may hold it up until it is too late. */
  showTips(kind: 0 | 1, fishId: number): void {
    const { fishingData } = playerData;
    if (this.isInView || (kind === 0 && fishingData.isAutoFishing)) return;
    const until = this.baitInfo[playerData.getPlayerId()]?.end ?? 0;
    greetings.add(Greeting.round, () => {
      if (this.isInView || (kind === 0 && getSecond() >= until)) return;
      viewManage.open('view/fishing/notice_view', view => view.setData(kind, fishId));
    });
  }

  // The team

  /** Another team may be at the pond already. */
  #followTeam(): void {
    const { fishingData } = playerData;
    const { id = 0 } = fishingData.teamData ?? {};
    if (id === this.#team) return;
    this.#team = id;
    this.baitInfo = {};
    fishingData.fishingProcess = {};
    if (id) void fishingData.reqTeamFishing();
  }

  /** An invitation comes as a private message. */
  onChatUpdate = (message: ChatRecord): void => {
    const { fishingData } = playerData;
    if (!playerData.fishingData.isLoaded || this.isInView || fishingData.isInTeam) return;
    const isForMe = message.type === ChannelType.SINGLE || message.toId === playerData.getPlayerId();
    if (!isForMe || message.fromId === playerData.getPlayerId()) return;
    if (ChatData.filterChatMsg([message]).length === 0) return;
    const card = cardOf(message.content ?? '');
    if (card?.type !== ChatMsgType.FISHING) return;
    const { teamId = 0, expireTime = 0 } = card.fishingData ?? {};
    if (getSecond() > expireTime) return;
    viewManage.open(DRD.viewObject.fishingInviteView, view => view.setDataFromChat(message, teamId));
  };
}
