/*
 * Keeps the state of the machine research and sends its steps to the server. follow comes first,
 * since the record, the requests and the table rows depend on the actId and group that it sets.
 * requestActivityOption sends a step, books costs and rewards into the bag and stores the new
 * round; research builds on it, shows the outcome and then tells the map and the dot.
 */
import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { activityRecord, secondsLeftIn } from '#state/activities';
import { tellActivityRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { FULL, MachineOption, type MachineRecord, type MachineRound, researchedIn } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    machineViktorData: MachineViktorData;
  }
}

/** Nodes of a map, where the tables say nothing. */
const NODES = 12;

interface Answer {
  roundInfo: MachineRound;
  node?: number;
  cost?: ItemChange[];
  reward?: ItemChange[];
}

/** The research of machines, as far as the player is. */
export class MachineViktorData {
  actId = 0;
  group = 0;
  /** What it takes to join. */
  itemId = 112_030;
  /** The chosen row of the map, or 0. */
  mapSid = 0;
  machineInfo: MachineRound | null = null;
  /** Position of the chosen multiplier. */
  selectRateClientInd = 0;
  rewardFirst = 0;
  rewardLast = 0;

  get record(): MachineRecord | undefined {
    return activityRecord(ACTIVITY_MODE_TYPE.MACHINE_ACTIVITY, this.actId);
  }

  /** The activity that runs, with the group of its tables and the item that joins a round. */
  follow(actId: number): void {
    // An activity without client data gets group 0 and keeps the item id that was set before.
    const [group = 0, itemId = this.itemId] =
      sysData.sysActivity.activityConfigs.get(actId)?.clientData ?? [];
    this.actId = actId;
    this.group = group;
    this.itemId = Number(itemId);
  }

  async requestMachineInfo(): Promise<MachineRecord | null> {
    await gameApi.activityApi.requestActivityData(this.actId);
    this.machineInfo = this.record?.roundInfo ?? null;
    return this.record ?? null;
  }

  /**
   * Arguments that are 0 are left out of the request: joining at rate 2 sends just opt and
   * baseRate. Null means that no round came back, and then nothing has been changed here.
   */
  async requestActivityOption(opt: number, baseRate = 0, node = 0, idx = 0): Promise<Answer | null> {
    const request = {
      opt,
      ...(baseRate && { baseRate }),
      ...(node && { node }),
      ...(idx && { idx }),
    };
    const reply = await gameApi.activityApi.requestOptionOnce(this.actId, JSON.stringify(request));
    if (!reply?.roundInfo) return null;
    const answer = reply as unknown as Answer;
    void playerData.bag.resultData([...(answer.cost ?? []), ...(answer.reward ?? [])]);
    // A new round starts with no chosen node, so that the map picks the first open one.
    if (opt === MachineOption.join) this.mapSid = 0;
    this.machineInfo = answer.roundInfo;
    // The record needs the new round as well, because the page copies machineInfo from it at each
    // refresh.
    if (this.record) this.record.roundInfo = answer.roundInfo;
    return answer;
  }

  async research(node: number): Promise<Answer | null> {
    // Read before the request, which replaces machineInfo with the round after the attempt.
    const before = this.machineInfo?.baseScore ?? FULL;
    const answer = await this.requestActivityOption(MachineOption.research, 0, node);
    if (!answer) return null;
    const { roundInfo, reward = [] } = answer;
    // Only a failure costs durability.
    const suc = roundInfo.baseScore === before;
    // Without a reward a tip is enough. A failure that takes the durability from 90 to 82 shows -8
    // in it.
    if (reward.length > 0) this.#showWon(roundInfo, reward, suc);
    else viewManage.showTips(suc ? '研究成功' : `研究失败，扣除耐久度${roundInfo.baseScore - before}`);
    // Sent once the new round is stored, as the nodes and lines that listen read it from
    // machineInfo.
    overallEventTarget.emit('MachineViktorNodeChange', { node: answer.node ?? node, suc });
    tellActivityRed(this.actId, this.getRed());
    return answer;
  }

  #showWon(round: MachineRound, reward: readonly ItemChange[], suc: boolean): void {
    // A map without rows counts as NODES nodes, so that the total shown is never 0.
    const nodes = sysData.sysMachineViktor.getMapByGroup(this.group, round.mapId).length || NODES;
    const line = suc
      ? `剩余耐久度：${round.baseScore}/${FULL}`
      : `研究科技数：${researchedIn(round)}/${nodes}`;
    showCommonReward(reward, suc ? '研究成功' : '研究失败', line);
  }

  getMachineNum(): number {
    return this.machineInfo ? researchedIn(this.machineInfo) : 0;
  }

  /**
   * Once the time is up nothing is red. Before that, a free thing or a single joining item is
   * enough.
   */
  getRed(): boolean {
    return (
      secondsLeftIn(this.actId) > 0 && (this.getExchangeRed() || playerData.bag.getAmount(this.itemId) > 0)
    );
  }

  /** The first thing that is free has yet to be taken. */
  getExchangeRed(): boolean {
    const { areaDay = 0, giftpack = {} } = this.record ?? {};
    const free = sysData.sysMachineViktor
      .getShopIdByDay(this.group, areaDay)
      .find(id => sysData.sysShop.findByIdShopRef(id)?.amount === 0);
    // Without a free id there is nothing to take, and a pack counts as taken once giftpack has a
    // number other than 0 for it.
    return free !== undefined && !giftpack[free];
  }
}
