/*
 * Shows the winners of both tournaments: one page with a seat for each career and the countdown to
 * the next opening, and one with the single winner across servers. Both ask the server when their
 * content is shown, let `occupationPVPData` keep the answers and then draw from there, so nothing
 * is passed along directly. The first page also redraws on the `OccPvPInfo` event and ticks once a
 * second. Both leave the model to a `ChampionFigure`, which compares looks before it loads
 * anything.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { overallEventTarget } from '#state/overall-event-target';
import { PlayerData, playerData } from '#state/player-data';
import { getSecond, getTimeTxt, loadUIRole, scoreText } from '#state/utils';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { OccupationPVPStageTag } from '../stages';
import { ContentPanel } from './content-panel';

/**
 * The values given to the `CommonStateSwitch` of a seat, on both pages.
 */
const SeatState = { vacant: 0, taken: 1 } as const;

/** Who has won the last tournament of the own server, in each career. */
export class OccupationPVPChampion extends ContentPanel {
  txtTime = ref(Label);
  comChampions = refs(OccupationPVPChampionItem);
  /** When the next one opens, in server seconds. */
  endTime = 0;

  override start(): void {
    overallEventTarget.on('OccPvPInfo', this.updateInfo, this);
    this.schedule(this.updateTime, 1);
  }

  override onShowContent(): Promise<void> {
    return this.reqInfo();
  }

  async reqInfo(): Promise<void> {
    const { occupationPVPData: data } = playerData;
    // Comes before the groups are drawn, because `getOccupationChampion` withholds the winner by
    // the stage, and the stage needs the `raceTime` from this answer.
    await data.getPVPFinalsInfo();
    // 0 asks for all careers at once, as the seats share one stored answer.
    await data.getAreaOccPvPFinalsGroupInfo(0);
    // The page may have been closed while the answers were on their way; its nodes must not be
    // touched then.
    if (!this.valid) return;
    this.updateInfo();
    this.updateTime();
  }

  /**
   * Runs after the page's own requests and also whenever `pvpInfo` is renewed by someone else.
   * Without an answer `endTime` is 0 and the countdown stands at zero.
   */
  updateInfo = (): void => {
    const { occupationPVPData: data } = playerData;
    this.endTime = data.pvpInfo?.nextOpenTime ?? 0;
    for (const item of this.comChampions) item.updateUI();
    const { stage } = data.getStageByTime(getSecond() + 1);
    // Hides the parent, so that whatever stands beside the label goes with it. `Crossing` follows
    // from `crossMode` alone and not from the time asked for.
    this.txtTime.node.parent!.active = stage !== OccupationPVPStageTag.Crossing;
  };

  updateTime = (): void => {
    // Held at 0 once the opening has passed: an `endTime` of 100 at second 130 would otherwise
    // count -30.
    this.txtTime.text = `开赛倒计时: ${getTimeTxt(Math.max(0, this.endTime - getSecond()))}`;
  };
}

/** A champion as he looks. Each page asks often, so he is only built anew once he looks different. */
class ChampionFigure {
  #shown = '';

  show(holder: Node, { role_type = 1, skins }: PlayerShow): void {
    const look = PlayerData.getOtherPlayerModel(role_type, skins);
    // Compared as text, so two separate objects with the same content count as the same look.
    const key = JSON.stringify(look);
    if (key === this.#shown) return;
    // Noted before the model is loaded, so a second call with the same look doesn't start another
    // load in the meantime.
    this.#shown = key;
    // The former model has to go first, or both would stand in the holder.
    holder.destroyAllChildren();
    void loadUIRole(look, holder);
  }
}

export class OccupationPVPChampionItem extends Component {
  comState = ref(CommonStateSwitch);
  txtName = ref(Label);
  txtFight = ref(Label);
  /** Of the career. */
  txtCareer = ref(Label);
  nodeModel = ref(Node);
  /**
   * Has to be set before `onLoad`, which writes the name of the career once and doesn't renew it.
   */
  occupation = 1;
  readonly #figure = new ChampionFigure();

  override onLoad(): void {
    this.txtCareer.text = `${playerData.occupationPVPData.getRoleCareerName(this.occupation)}冠军`;
  }

  updateUI(): void {
    this.setData(this.occupation);
  }

  setData(career: number): void {
    const { occupationPVPData: data } = playerData;
    // Before the first answer the seat stays as it is, since nobody knows yet whether it is
    // vacant.
    if (!data.pvpFinalsGroupInfo) return;
    const champion = data.getOccupationChampion(career);
    this.comState.state = champion ? SeatState.taken : SeatState.vacant;
    if (!champion) return;
    const { name = '', fightScore } = champion;
    this.txtName.text = plainText(name);
    this.txtFight.text = scoreText(fightScore);
    this.#figure.show(this.nodeModel, champion);
  }
}

/** Who has won across servers. */
export class OccupationPVPCrossChampion extends ContentPanel {
  comState = ref(CommonStateSwitch);
  nodeModel = ref(Node);
  txtName = ref(Label);
  txtServer = ref(Label);
  txtFight = ref(Label);
  readonly #figure = new ChampionFigure();

  override onShowContent(): Promise<void> {
    return this.reqInfo();
  }

  async reqInfo(): Promise<void> {
    await playerData.occupationPVPData.getCrossOccPvPFinalsInfo();
    if (this.valid) this.updateInfo();
  }

  get #champion() {
    const { occupationPVPData: data } = playerData;
    const { winnerId = 0 } = data.crossFinalsInfo ?? {};
    // No winner is given for an id of 0, nor when the list of finalists doesn't contain him.
    return winnerId > 0 ? data.getCrossPlayerInFinals(winnerId)?.playerInfo : undefined;
  }

  updateInfo(): void {
    if (!playerData.occupationPVPData.crossFinalsInfo) return;
    const champion = this.#champion;
    this.comState.state = champion ? SeatState.taken : SeatState.vacant;
    if (!champion) return;
    const { name = '', serverName = '', fightScore } = champion;
    this.txtName.text = plainText(name);
    this.txtServer.text = `【${serverName}】`;
    this.txtFight.text = `战力：${scoreText(fightScore)}`;
    this.#figure.show(this.nodeModel, champion);
  }

  touchModel(): void {
    const { id, serverId = 0 } = this.#champion ?? {};
    // Without a champion there is no id and nothing is asked; neither is it when the player
    // touches his own figure.
    if (id && id !== playerData.getPlayerId()) gameApi.setApi.getPlayerDetailInfo(id, serverId);
  }
}
