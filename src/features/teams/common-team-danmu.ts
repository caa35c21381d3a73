import type { PushOf } from '#messages/pushes';
import { plainText } from '#state/chat-cards';
import { overallEventTarget } from '#state/overall-event-target';
import { CommonTeamType } from '#state/public-def/cross-server';
import { CommonDanmu } from '#ui/common/chat/common-danmu';

/** What the members of a team say flies across the screen of their mode. */
export class CommonTeamDanmu extends CommonDanmu {
  _type: CommonTeamType = CommonTeamType.TeamCopy;
  _init = false;

  override start(): void {
    overallEventTarget.on('CommonTeamBroadcast', this.onTeamBroadcast, this);
  }

  override init(interval: number, speed: number, type: CommonTeamType = CommonTeamType.TeamCopy): void {
    super.init(interval, speed);
    this._type = type;
    this._init = true;
  }

  onTeamBroadcast({ teamType, broadcastData = '' }: PushOf<'onTeamBroadcast'>): void {
    if (!this._init || teamType !== this._type) return;
    try {
      const text: unknown = JSON.parse(broadcastData)?.content;
      // A voice has none.
      if (typeof text === 'string' && text) this.addDanmu({ text: plainText(text) });
    } catch {
      // A word such as "ready", meant for the game and not for the player.
    }
  }
}
