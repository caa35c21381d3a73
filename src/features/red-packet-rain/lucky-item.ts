/*
 * Draws one row in the list of rounds: number, hours, state and, if there is one, the lucky
 * player. One call of init takes a plain entry and writes it into the nodes, while two small
 * helpers turn times and round numbers into text. Nothing is remembered between calls.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { PlayerShow } from '#messages/records/player-show';
import { calendarTime } from '#startup/game-calendar';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { fillNumber } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';

interface LuckyEntry {
  /** Server seconds. */
  startTime: number;
  endTime: number;
  round: number;
  /** The present one. */
  currRount: number;
  showInfo: PlayerShow | undefined;
  /** The present round runs. */
  isGaming: boolean;
}

const RUNNING = '#A7E888';
const OTHER = '#531717';

function clock(time: number): string {
  const { hour, minute } = calendarTime(time);
  return `${fillNumber(hour)}:${fillNumber(minute)}`;
}

/**
 * A later round has not begun, and the present one counts as ended as soon as isGaming is false.
 * With currRount 7 and isGaming true, round 8 gives 未开始, 7 gives 进行中 and 6 gives 已结束.
 */
function stateOf({ round, currRount, isGaming }: LuckyEntry): string {
  if (round > currRount) return '未开始';
  return round === currRount && isGaming ? '进行中' : '已结束';
}

/** A round, and who was lucky in it. */
export class ActivityRedPackRainLuckyItem extends Component {
  roundTxt = ref(Label);
  head = ref(CommonHead);
  luckyTab = ref(Node);
  nameTxt = ref(Label);
  timeTxt = ref(Label);
  stateTxt = ref(Label);
  ground = ref(Node);

  init(entry: LuckyEntry): void {
    const { startTime, endTime, round, currRount, showInfo, isGaming } = entry;
    this.roundTxt.text = `第${round}轮`;
    // Set in both cases, so a row that showed a winner before hides these nodes when the new entry
    // has none.
    for (const node of [this.head.node, this.luckyTab, this.nameTxt.node]) node.active = !!showInfo;
    if (showInfo) {
      const { id, head, skins, role_type, serverId, name = '' } = showInfo;
      this.head.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
      this.nameTxt.text = plainText(name);
    }
    this.timeTxt.text = `${clock(startTime)}-${clock(endTime)}`;
    this.stateTxt.text = stateOf(entry);
    const isRunning = round === currRount && isGaming;
    for (const label of [this.timeTxt, this.stateTxt]) {
      label.color = isRunning ? RUNNING : OTHER;
    }
    // Light green can't be read on paper.
    this.ground.active = isRunning;
  }
}
