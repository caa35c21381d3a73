/*
 * Lets the player back a champion, a strongest server or a weakest one, and shows how much support
 * each option has. The panel awaits the data in playerData.occupationPVPData, then fills one of
 * two lists from its maps, depending on the chosen tab. A tap on a row goes through guess(), which
 * puts the tick back, checks the stage and any earlier support, and asks before it sends. After
 * the answer the row is filled from the maps again, so ticks and counts follow the data and not
 * the tap.
 */
import { Component } from '#engine/component';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { escapeRichText } from '#engine/ui/rich-text-parse';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import type { GuessPlayer, GuessServer } from '#messages/records/tournament';
import { MsgCode } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { changeNumToK, getSecond, getTimeTxt, scoreText } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { countDown } from '#ui/kit/count-down';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { CrossOccPvPAssistType, OccPVPCrossTimeStage } from '../kinds';
import type { Candidate } from '../occupation-pvp-data';
import { OccPVPCrossStageTag } from '../stages';
import { ContentPanel } from './content-panel';
import { OccupationPVPHead } from './player-cards';

const { WhoIsWinner, WhichServerIsWinner, WhichServerIsWeakly } = CrossOccPvPAssistType;

/** In the order of the tabs. */
const kinds = [WhoIsWinner, WhichServerIsWinner, WhichServerIsWeakly];

/**
 * The power comes as text. Missing or unreadable text parses to NaN, which `|| 0` turns into 0, so
 * sorting and sums stay numeric: '5200' gives 5200, '' gives 0.
 */
const powerOf = ({ playerPower }: GuessPlayer): number => Number.parseInt(playerPower ?? '', 10) || 0;

/** What the player can guess before the tournament across servers. */
export class OccupationPVPCrossGuess extends ContentPanel {
  toggleContainer = refs(Toggle);
  players = ref(ScrollView);
  servers = ref(ScrollView);
  playerItem = ref(Prefab);
  serverItem = ref(Prefab);
  txtTime = ref(Label);
  #kind: CrossOccPvPAssistType = WhoIsWinner;
  #players: XScrollView | null = null;
  #servers: XScrollView | null = null;

  override start(): void {
    // A hidden panel can skip the notice, because onShowContent fetches and fills everything when
    // it is shown.
    overallEventTarget.onFor(this)('CrossOccPvPStageInfo', notice => {
      if (notice?.stage === OccPVPCrossTimeStage.GuessStart && this.node.activeInScene) this.updateUI();
    });
  }

  override async onShowContent(): Promise<void> {
    const { occupationPVPData: data } = playerData;
    await data.getCrossOccPvPPlayerInfo();
    // The panel may have been destroyed during the wait, and its labels must not be touched then.
    if (!this.valid) return;
    // The stage is looked up anew on each call, so once one stage ends the clock runs towards the
    // end of the next. With an end at 1000 and now at 940 it gives 60; a stage without an end time
    // gives a negative number.
    const left = () => (data.getCrossStageByTime(getSecond()).endTime ?? 0) - getSecond();
    const words = (seconds: number) => {
      const { stage } = data.getCrossStageByTime(getSecond());
      if (stage === OccPVPCrossStageTag.Unstart) return `竞猜开始：${getTimeTxt(seconds)}`;
      return stage === OccPVPCrossStageTag.Guess ? `竞猜截止：${getTimeTxt(seconds)}` : '竞猜已截止';
    };
    countDown(this.txtTime, left, words);
    this.updateUI();
  }

  onToggleCheck(_event: unknown, tab: string): void {
    // The tab arrives as text and is an index into `kinds`: '1' gives WhichServerIsWinner. The `!`
    // relies on the toggles sending nothing beyond that array.
    this.#kind = kinds[Number(tab)]!;
    this.updateUI();
  }

  /** The strongest first. */
  updateUI(): void {
    const isPlayer = this.#kind === WhoIsWinner;
    this.players.node.active = isPlayer;
    this.servers.node.active = !isPlayer;
    const { crossPlayerMap, crossServerMap } = playerData.occupationPVPData;
    if (isPlayer) {
      this.#players ??= new XScrollView(this.players);
      // The spread makes a new array, so sorting in place leaves the shared map alone. A power of
      // 900 comes before 300, and equal powers keep the order of the map.
      const sorted = [...crossPlayerMap.values()].sort((a, b) => powerOf(b) - powerOf(a));
      this.#players.showRows(sorted, this.playerItem, OccupationPVPCrossGuessPlayerItem, (row, player) =>
        row.setData(player),
      );
      return;
    }
    this.#servers ??= new XScrollView(this.servers);
    // Read once, so that all rows of this call are filled for the same kind. The servers
    // themselves stay in the order of the map.
    const kind = this.#kind;
    const servers = [...crossServerMap.values()];
    this.#servers.showRows(servers, this.serverItem, OccupationPVPCrossGuessServerItem, (row, server) =>
      row.setData(server, kind),
    );
  }
}

/** Each guess is made once, and asked for before. `done` runs also when nothing came of it: the tap has ticked it. */
function guess(kind: CrossOccPvPAssistType, option: number, question: string, done: () => void): void {
  const { occupationPVPData: data } = playerData;
  // Runs before the checks, so that each early return below leaves the toggle as the data has it.
  done();
  if (data.getCrossStageByTime(getSecond()).stage !== OccPVPCrossStageTag.Guess) {
    viewManage.showTips('不在竞猜时间');
    return;
  }
  // Support is looked up by kind, not by option: who has backed one server as the strongest can't
  // back another as that, but can still guess the weakest.
  if (data.crossIsSupported.get(kind)) {
    viewManage.showTips('已支持');
    return;
  }
  const send = async () => {
    // A refused guess shows no success message, but the row is filled again all the same.
    const { code } = await data.getAssistCrossOccPvPFinalsInfo(kind, option);
    if (code === MsgCode.OK) viewManage.showTips('支持成功');
    done();
  };
  viewManage.open(DRD.window.confirmwindow, view =>
    view.init(`确认支持${escapeRichText(question)}，确认后将不可再更改！`, () => void send()),
  );
}

/** Somebody who may become the champion. */
export class OccupationPVPCrossGuessPlayerItem extends Component {
  comHead = ref(CommonHead);
  txtName = ref(Label);
  txtServer = ref(Label);
  txtFight = ref(Label);
  txtSupport = ref(Label);
  toggleSupport = ref(Toggle);
  data: Candidate = {};

  setData(player: Candidate): void {
    this.data = player;
    const {
      playerId,
      playerHead,
      roleType,
      serverId,
      playerName = '',
      serverName = '',
      playerPower,
    } = player;
    // Reads the first entry only. A missing or empty list gives 0 for both counts, which means no
    // support and no tick.
    const [{ assistCount = 0, selfAssistCount = 0 } = {}] = player.assistInfo ?? [];
    this.comHead.init(playerId, playerHead, 0, roleType, true, serverId);
    this.toggleSupport.checked = selfAssistCount > 0;
    this.txtSupport.text = String(assistCount);
    this.txtFight.text = scoreText(playerPower);
    this.txtServer.text = `【${serverName}】`;
    this.txtName.text = plainText(playerName);
  }

  btnSupportClick(): void {
    const { playerId = 0, playerName = '' } = this.data;
    guess(WhoIsWinner, playerId, `${plainText(playerName)}为比赛冠军吗`, () => {
      // The map is read again, as it may hold a newer record than the one the row was filled with.
      // The check for `valid` covers a row that is gone by the time the answer comes.
      if (this.valid) this.setData(playerData.occupationPVPData.crossPlayerMap.get(playerId) ?? this.data);
    });
  }
}

/** A server that may be the strongest, or the last one. */
export class OccupationPVPCrossGuessServerItem extends Component {
  comHead = refs(OccupationPVPHead);
  txtServer = ref(Label);
  txtFight = ref(Label);
  txtSupport = ref(Label);
  toggleSupport = ref(Toggle);
  data: GuessServer = {};
  kind: CrossOccPvPAssistType = WhichServerIsWinner;

  setData(server: GuessServer, kind: CrossOccPvPAssistType): void {
    this.data = server;
    // Kept for btnSupportClick, which has to send the guess under the tab the row was filled for.
    this.kind = kind;
    const { playerList = [], assistInfo = [], serverName = '' } = server;
    // One server carries separate counts for strongest and weakest, so the entry is picked by
    // kind. Without a matching entry both counts are 0.
    const { assistCount = 0, selfAssistCount = 0 } = assistInfo.find(each => each.assistType === kind) ?? {};
    // No more players than there are heads. The total below adds up just these: with three heads
    // and five players, two powers are left out.
    const shown = playerList.slice(0, this.comHead.length);
    this.txtSupport.text = `已支持：${assistCount}`;
    this.txtServer.text = serverName;
    this.toggleSupport.checked = selfAssistCount > 0;
    for (const [i, head] of this.comHead.entries()) {
      // Surplus heads are hidden, which also clears those left from a longer list when the row is
      // filled again.
      head.node.active = i < shown.length;
      if (shown[i]) head.setData4Guess(shown[i]);
    }
    const power = shown.reduce((sum, player) => sum + powerOf(player), 0);
    this.txtFight.text = `总战力：${changeNumToK(power, 1)}`;
  }

  btnSupportClick(): void {
    const { serverId = 0, serverName = '' } = this.data;
    const isBest = this.kind === WhichServerIsWinner;
    guess(this.kind, serverId, `${serverName}${isBest ? '为最强服务器吗' : '服务器将会垫底吗'}`, () => {
      const server = playerData.occupationPVPData.crossServerMap.get(serverId) ?? this.data;
      if (this.valid) this.setData(server, this.kind);
    });
  }
}
