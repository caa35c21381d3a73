/*
 * Fills the rows of the two snatch pages. A target row keeps the player and the expedition view it
 * was given, so that a click can hand that player back to the view, which checks whether a fight
 * is allowed. A record row turns one entry into a sentence of rich text with the time that has
 * passed.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { escapeRichText } from '#engine/ui/rich-text-parse';
import type { RankEntry } from '#messages/records/player-show';
import { playerData } from '#state/player-data';
import { changeNumToK, getOfflineTime } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { scoreOf } from '../expedition-rank';
import type { GuildExpeditionView } from '../guild-expedition-view';

/** 1: the player took it from the other; 2: the other from him. */
export interface SnatchRecord {
  type: number;
  serverName?: string;
  name?: string;
  /** Guild of the other. */
  gname?: string;
  score: number;
  /** Server seconds. */
  time: number;
}

export class GuildExpeditionSnatchItem extends Component {
  commonHead = ref(CommonHead);
  nick = ref(Label);
  guildName = ref(Label);
  score = ref(Label);
  rank = ref(Label);
  /** Medals of the first places. */
  rankItems = refs(Node);
  /**
   * Null until init, and a click does nothing before that.
   */
  _view: GuildExpeditionView | null = null;
  _player: RankEntry = {};

  init(target: RankEntry, place: number, view: GuildExpeditionView): void {
    const { id, head, skins, role_type, serverId, serverName = '', guildName = '', name = '' } = target;
    this._view = view;
    this._player = target;
    this.commonHead.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
    // Places count from 1 and medals from 0: place 1 lights medal 0. With three medals, place 4
    // lights none and shows its number instead.
    for (const [i, medal] of this.rankItems.entries()) medal.active = i + 1 === place;
    this.rank.node.active = place > this.rankItems.length;
    this.rank.text = String(place);
    this.guildName.text = `【${serverName}】${guildName}`;
    this.nick.text = name;
    this.score.text = `积分：${changeNumToK(scoreOf(target), 1)}`;
  }

  onclickSnatch(): void {
    this._view?.snatchPlayer(this._player);
  }
}

export class GuildExpeditionRecordItem extends Component {
  desc = ref(RichText);
  time = ref(Label);

  init({ type, serverName = '', name = '', gname = '', score, time }: SnatchRecord): void {
    // Names are chosen by players and go between colour tags; unescaped, a name with a tag in it
    // would change the text around it.
    const [server, player, guild] = [serverName, name, gname].map(escapeRichText);
    const other = `【${server}】<color=#dc6b0f>${player}</color>(${guild}) `;
    const taken = `<color=#669837>${changeNumToK(score, 1)}</color>积分！`;
    // The other player is the object of the sentence for type 1 and its subject for any other
    // type.
    this.desc.text = type === 1 ? `您抢夺了${other}${taken}` : `${other}抢夺了您${taken}`;
    this.time.text = `---${getOfflineTime(time)}`;
  }
}
