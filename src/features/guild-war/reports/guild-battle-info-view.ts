import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { RoadDuel } from '#messages/records/guild-war';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { countDown } from '#ui/kit/count-down';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { GuildWarBuffTips } from '../boss/guild-war-buff-tips';
import { fetchArtifacts } from '../fetch-artifacts';
import { GuildWarRoadName, Side } from '../kinds';
import { ROUND_SECONDS } from '../timetable';

const playerOf = (id = 0) => playerData.guildWar.guildWarBattle.players?.find(player => player.id === id);

/** Two who fight each other, or have done so. */
export class WarDuelItem extends Component {
  round = ref(Label);
  myHead = ref(CommonHead);
  myName = ref(Label);
  enemyHead = ref(CommonHead);
  enemyName = ref(Label);
  win = ref(Node);
  lose = ref(Node);
  fighting = ref(Node);

  setData(round: number, { left, right, status }: RoadDuel, isOver: boolean): void {
    this.round.text = `第${round}回合`;
    for (const [id, head, label] of [
      [left, this.myHead, this.myName],
      [right, this.enemyHead, this.enemyName],
    ] as const) {
      const { name = '', head: headId, skins, role_type, serverId } = playerOf(id) ?? {};
      label.text = name;
      head.init(id, headId, playerData.getHeadF(skins), role_type, true, serverId);
    }
    this.win.active = isOver && status === 1;
    this.lose.active = isOver && status !== 1;
    this.fighting.active = !isOver;
  }
}

/** Who fights on a road now, who has fought before, and what helps the own guild there. */
export class GuildBattleInfoView extends HalfFullScreenView {
  title = ref(Label);
  scrView = ref(ScrollView);
  prefItem = ref(Prefab);
  time = ref(Label);
  empty = ref(Node);
  buffTips = ref(GuildWarBuffTips);
  #list: XScrollView | null = null;
  #road = 1;

  /** `round`: how many rounds of the road are over. */
  initView(road: number, round: number): void {
    this.#road = road;
    this.title.text = `${GuildWarRoadName[road - 1]}战况`;
    this.buffTips.show(road);
    this.#show(round);
    const { guildWar } = playerData;
    if (guildWar.getStartFightTime() > 0 && !guildWar.hasBattle) void this.#fetch();
    const untilNext = () => {
      const start = playerData.guildWar.getStartFightTime();
      return start > 0 ? ROUND_SECONDS - ((getSecond() - start) % ROUND_SECONDS) : 0;
    };
    countDown(this.time, untilNext, left => `下一回合：${Math.ceil(left)}秒`);
    this.schedule(this.#follow, 1);
  }

  /** He may have come here without the scene, which asks for all of this. */
  async #fetch(): Promise<void> {
    const { guildWar } = playerData;
    await Promise.all([guildWar.fetchBattle(), fetchArtifacts(Side.own)]);
    if (!this.valid) return;
    this.buffTips.show(this.#road);
    this.#shown = -1;
    this.#show(guildWar.roundsOver);
  }

  #shown = -1;

  #show(round: number): void {
    if (round === this.#shown) return;
    this.#shown = round;
    const { fight = [] } = playerData.guildWar.roadFight(this.#road);
    const duels = fight.slice(0, round + 1).map((duel, i) => ({ duel, round: i + 1 }));
    this.empty.active = duels.length === 0;
    this.time.node.active = duels.length > 0 && round < fight.length;
    this.#list ??= new XScrollView(this.scrView);
    this.#list.showRows(duels.reverse(), this.prefItem, WarDuelItem, (row, entry) =>
      row.setData(entry.round, entry.duel, entry.round <= round),
    );
  }

  #follow = (): void => {
    this.#show(playerData.guildWar.roundsOver);
  };
}
