import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { RoadDuel } from '#messages/records/guild-war';
import type { PlayerShow } from '#messages/records/player-show';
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

/** A duel, with who stands in it as far as it is known. */
interface Duel extends RoadDuel {
  left: PlayerShow | null;
  right: PlayerShow | null;
}

/** Who is beaten makes room for the next one in his line. */
function duelsOf(road: number): Duel[] {
  const { guildWar } = playerData;
  const { fight = [] } = guildWar.roadFight(road);
  const [own, theirs] = [guildWar.lineOn(Side.own, road), guildWar.lineOn(Side.other, road)];
  return fight.map((duel, i) => {
    const [wins] = guildWar.getWinRounds(Side.own, road, i);
    return { ...duel, left: own[i - wins] ?? null, right: theirs[wins] ?? null };
  });
}

/** The first three of the other guild. */
const STRANGER = '神秘对手';

/** Two who fight each other, or have done so. */
export class WarDuelItem extends Component {
  round = ref(Label);
  myHead = ref(CommonHead);
  myName = ref(Label);
  enemyHead = ref(CommonHead);
  enemyName = ref(Label);
  /** In place of a head that nobody may see. */
  stranger = ref(Node);
  win = ref(Node);
  lose = ref(Node);
  fighting = ref(Node);

  setData(round: number, { left, right, status }: Duel, isOver: boolean): void {
    this.round.text = `第${round}回合`;
    for (const [player, head, label] of [
      [left, this.myHead, this.myName],
      [right, this.enemyHead, this.enemyName],
    ] as const) {
      const { id, name = STRANGER, head: headId, skins, role_type, serverId } = player ?? {};
      label.text = name;
      head.node.active = !!player;
      if (player) head.init(id, headId, playerData.getHeadF(skins), role_type, true, serverId);
    }
    this.stranger.active = !right;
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
    const isKnown = guildWar.hasBattle && guildWar.lineOn(Side.own, road).length > 0;
    if (guildWar.getStartFightTime() > 0 && !isKnown) void this.#fetch();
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
    await guildWar.findGuild(Side.own);
    await Promise.all([guildWar.fetchBattle(), guildWar.fetchRoads(), fetchArtifacts(Side.own)]);
    if (!this.valid) return;
    this.buffTips.show(this.#road);
    this.#shown = -1;
    this.#show(guildWar.roundsOver);
  }

  #shown = -1;

  #show(round: number): void {
    if (round === this.#shown) return;
    this.#shown = round;
    const fight = duelsOf(this.#road);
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
