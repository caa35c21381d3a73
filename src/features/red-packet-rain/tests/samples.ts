/*
 * Fills the views of the red packet rain, and a chat card about it, with sample data, so that each
 * can be shown without playing up to it. Each key names a view, and its function receives that
 * view and brings it into a telling state. Times are counted from the present second, so the
 * samples look the same whenever they are opened.
 */
import { runActivity } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import { showInContainer } from '#debug/show-in-container';
import { stopTweens } from '#engine/motion/tween';
import { card } from '#features/chat/tests/card-sample';
import { ActivityRedPakcetRainGameItem } from '#features/red-packet-rain/game/game-item';
import type { ActivityRedPacketRainGameView } from '#features/red-packet-rain/game/game-view';
import type { ActivityRedPacketRainRewardView } from '#features/red-packet-rain/game/reward-view';
import type { ActivityRedPacketRainTipsView } from '#features/red-packet-rain/rain-tips-view';
import type { ActivityRedPacketRainView } from '#features/red-packet-rain/rain-view';
import type { RainRecord } from '#features/red-packet-rain/rows';
import { playerData } from '#state/player-data';
import { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';

const RAIN = 4_000_001;

const names = ['冒险者小星星', '云', '追风少年七号机', '青柠', '一只小狐狸', '北斗'];

/** The seventh round runs. */
function rain(): RainRecord {
  // Puts the start of round 7 at 90 seconds ago: packets have fallen for 30 seconds, and 150 are
  // left.
  const first = getSecond() - 6 * 1200 - 90;
  const rounds = Array.from({ length: 24 }, (_, i) => i + 1);
  const timesOf = (round: number) => {
    const st = first + (round - 1) * 1200;
    return { st, rt: st + 60, et: st + 240 };
  };
  return {
    timeList: Object.fromEntries(rounds.map(round => [round, timesOf(round)])),
    roundNum: { 7: 12 },
    total: 32,
    processReward: { 5: 1 },
  };
}

export default {
  'view/activityRedPacketRainView': (page: ActivityRedPacketRainView) => {
    runActivity(RAIN);
    // Rounds 1 to 6 get a winner; the running one has none yet. The role types go 2, 11, 20 and
    // repeat.
    const lucky = names.map((name, i) => [
      i + 1,
      { id: 600 + i, name, head: '1', role_type: 2 + 9 * (i % 3), serverId: 24 },
    ]);
    playerData.actRedPacketRainData.updateLuckyPlayers(RAIN, Object.fromEntries(lucky));
    showInContainer(page.node, RAIN, rain());
  },
  'view/activityRedPacketRainTipsView': (view: ActivityRedPacketRainTipsView) =>
    view.init(false, getSecond() + 59, RAIN),
  'view/activityRedPacketRainRewardView': (view: ActivityRedPacketRainRewardView) =>
    view.init(3, { itemId: 1006, amount: 50 }, '幸运红包', true),
  'view/activityRedPacketRainGameView': (view: ActivityRedPacketRainGameView) => {
    runActivity(RAIN);
    const [row] = sysData.sysActGeneric.getRedPacketRainRoundConfig(1);
    const timesOf = () => ({ st: getSecond(), rt: getSecond() + 40, et: getSecond() + 200 });
    // Instead of a whole page the view gets just the two members given here; any other would be
    // undefined.
    void view.init(row!, { timesOf, _actId: RAIN } as unknown as ActivityRedPacketRainView);
    // Skips the wait before the rain and goes straight to falling packets.
    view.readyNode.active = false;
    view.gameNode.active = true;
    view._gameStatus = 2;
    view.countDownRedPacketRain();
    view.dropRedPacket();
    for (const [i, { node }] of view.node.getComponentsInChildren(ActivityRedPakcetRainGameItem).entries()) {
      // A running tween would move the packet on from its fixed place. The first three come to
      // (-180, 300), (0, 80) and (180, -140).
      stopTweens(node);
      node.setPosition(180 * (i - 1), 300 - 220 * i);
    }
  },
  'view/chat/cards/red_packet_rain': card(ChatMsgType.HONGBAO_ACT, () => ({ data: { activityId: 1 } })),
} satisfies Samples;
