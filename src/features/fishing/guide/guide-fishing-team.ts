/*
 * Watches for the moment when the lobby is the topmost view and then points at its join button.
 * The look is repeated by a timer and whenever a view closes, since other windows may cover the
 * lobby. exeGuideJoin replaces the usual join: it creates a team, starts it and closes the view.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { gameApi, outcomeOf } from '#startup/game-api';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { GuideFishingId } from '../names';
import { isBefore, lastStep, pass, show } from './steps';

const { Park, Team, Start } = GuideFishingId;
/** Seconds between two looks. */
const LOOK = 3;
const CALLER = 'GuideFishingTeam.exeGuideJoin';

/** Shows how to found a team, and takes the player to the pond with it. */
export class GuideFishingTeam extends Component {
  nodeJoin = ref(Node);

  override start(): void {
    // Who is here has found the way, whoever has shown it.
    pass(Park, 'GuideFishingTeam.start');
    overallEventTarget.on('ViewObjectClose', this.#check, this);
    this.schedule(this.#check, LOOK);
    this.scheduleOnce(this.#check);
  }

  #check = (): void => {
    const { fishingData } = playerData;
    // Park is 1, so a last step of 2 or more ends the pointing.
    if (lastStep() > Park || !fishingData.isInFishingTime || fishingData.isInTeam) return;
    if (viewManage.getTopView()?.getViewName() !== 'FishingTeamView') return;
    // A pointer that could not be shown leaves the timer running for another try.
    if (show(this.nodeJoin, this.getComponent(ViewObject))) this.unschedule(this.#check);
  };

  /** True if the guide has taken over. */
  exeGuideJoin(): boolean {
    // Start counts too, so a player who has passed Team but not yet cast is still taken along.
    if (!isBefore(Team, CALLER) && !isBefore(Start, CALLER)) return false;
    void this.#join();
    return true;
  }

  readonly #join = oneAtATime(async (): Promise<void> => {
    const { fishingData, teamData } = playerData;
    const { CrossFishPlay } = CommonTeamType;
    const { serverId } = fishingData;
    // Any other outcome leaves the step unrecorded, so the guide can take over again.
    if (outcomeOf(await gameApi.teamApi.reqCreateTeam(serverId, CrossFishPlay)) !== 'done') return;
    await teamData.reqSelfTeam(CrossFishPlay, serverId);
    fishingData.reqRecordFishingGuide(Team);
    await fishingData.startTeam(1);
    // The view may have gone during the requests.
    if (this.valid) this.getComponent(ViewObject)?.close();
  });
}
