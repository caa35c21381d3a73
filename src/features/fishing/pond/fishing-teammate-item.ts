/*
 * Shows one seat on the pier: the angler's head, name and model, the time he has left, and the
 * motions of his rod. setData fills or empties the seat and hands over the rod, without which no
 * command is played. setProcess sets the clock, which then ticks by itself each second.
 * insertCommand puts a motion into commandList, and #playNext takes one out unless a pull is still
 * running.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import type { FishingProcess } from '#messages/records/fish';
import type { TeamMemberInfo } from '#messages/records/team';
import { audioManage } from '#state/audio-manage';
import { plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { PlayerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeTxt, loadUIRole } from '#state/utils';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { CommonHead } from '#ui/common/players/common-head';
import { viewManage } from '#ui/views/view-manage';
import { FishingRodAnimate, FishingSoundPath } from '../names';
import { FishingTeamView } from '../team/fishing-team-view';
import type { FishingRod } from './fishing-rod';

const { Swing, Pull, Bait, Idle, Await } = FishingRodAnimate;

/** A seat on the pier: who fishes there, and how long he still can. */
export class FishingTeammateItem extends Component {
  comState = ref(CommonStateSwitch);
  comHead = ref(CommonHead);
  txtName = ref(Label);
  txtServer = ref(Label);
  txtTime = ref(Label);
  pbTime = ref(ProgressBar);
  model = ref(Node);
  data: TeamMemberInfo | null = null;
  /** Server seconds. */
  endTime = 0;
  totalTime = 0;
  /** While he pulls, the next command waits. */
  isRodPlaying = false;
  commandList: FishingRodAnimate[] = [];
  #rod: FishingRod | null = null;
  /**
   * Key of the model now shown; '' stands for none.
   */
  #look = '';

  override start(): void {
    this.schedule(this.#showTime, 1);
  }

  setData(member: TeamMemberInfo | undefined, rod: FishingRod): void {
    this.data = member ?? null;
    this.#rod = rod;
    this.comState.state = member ? 1 : 0;
    rod.node.active = member !== undefined;
    this.#showModel();
    if (!member) {
      // playIdle stops the tweens, so the end of a running pull is never reported. Without this
      // reset the flag would stay true and the seat would play nothing for the next angler.
      this.isRodPlaying = false;
      this.commandList = [];
      rod.playIdle();
      return;
    }
    const { id, head, role_type, serverId, name, serverName } = member;
    this.comHead.init(id, head, 0, role_type, true, serverId);
    this.comHead.iconbg.node.active = false;
    this.txtName.text = plainText(name ?? '');
    this.txtServer.text = serverName ?? '';
  }

  #showModel(): void {
    const { id, role_type = 1, skins } = this.data ?? {};
    // The seats are filled again at every refresh. Comparing id, role and skins keeps an unchanged
    // model from being destroyed and loaded each time.
    const look = this.data ? JSON.stringify([id, role_type, skins]) : '';
    if (look === this.#look) return;
    this.#look = look;
    beginLoad(this.model);
    this.model.destroyAllChildren();
    if (this.data)
      void loadUIRole(
        { ...PlayerData.getOtherPlayerModel(role_type, skins), weapon: 'bare_hand' },
        this.model,
      );
  }

  /**
   * Without a process the end is 0, so the time left is 0 and the bar is empty.
   */
  setProcess(process: FishingProcess | undefined): void {
    this.endTime = process?.fisingEndTime ?? 0;
    this.totalTime = sysData.sysFishing.fishParameter.fishingDuration;
    this.#showTime();
  }

  #showTime = (): void => {
    const left = Math.max(0, this.endTime - getSecond());
    this.txtTime.text = getTimeTxt(left);
    // With a total of 600 and 150 seconds left the bar stands at 0.25. The test keeps a total of 0
    // from giving NaN.
    this.pbTime.progress = this.totalTime > 0 ? left / this.totalTime : 0;
  };

  insertCommand(command: FishingRodAnimate): void {
    this.commandList.push(command);
    this.#playNext();
  }

  #playNext(): void {
    const rod = this.#rod;
    if (this.isRodPlaying || !rod) return;
    // An empty list gives undefined, which matches none of the branches.
    const command = this.commandList.shift();
    if (command === Swing) {
      rod.playSwing();
      void audioManage.playOneShot(FishingSoundPath.Swing);
    } else if (command === Pull) {
      this.isRodPlaying = true;
      // The pull takes 0.2 + 0.3 + 0.3 + 0.2 = 1 second. An Await that arrives meanwhile stays in
      // the list; afterwards the rod is first laid to rest and then Await is played. The flag has
      // to fall before #playNext, which would return at once otherwise.
      rod.playPull(() => {
        this.isRodPlaying = false;
        rod.playIdle();
        this.#playNext();
      });
      void audioManage.playOneShot(FishingSoundPath.Pull);
    } else if (command === Bait) {
      rod.playBait();
      void audioManage.playOneShot(FishingSoundPath.Bait);
    } else if (command === Idle) rod.playIdle();
    else if (command === Await) rod.playAwait();
  }

  btnAddClick(): void {
    // A team view that is already there is set up again instead of being opened a second time.
    const lobby = viewManage.getViewByName('FishingTeamView');
    if (lobby instanceof FishingTeamView) lobby.reInit();
    else viewManage.open(DRD.viewObject.fishingTeamView);
  }
}
