/*
 * Puts made-up guild data on the screen for the bargain, yesterday, activity and log views. Each
 * entry runs bargain, which sets up the sample guild and writes its values straight into
 * playerData.guildAssist. The log view also needs a prepared reply before its first page is
 * opened.
 */
import type { Samples } from '#debug/samples';
import type { GuildActivityView } from '#features/guild-assist/activity/guild-activity-view';
import type { GuildAssistYesterdayView } from '#features/guild-assist/bargain/guild-assist-yesterday-view';
import type { GuildLogView } from '#features/guild-assist/bargain/guild-log-view';
import { GameRoute } from '#messages/game-route';
import { playerData } from '#state/player-data';
import { leadSampleGuild, sampleMembers, sampleReplies } from '../../guild/tests/sample-guild';

/**
 * The cuts repeat after five members: 30, 47, 64, 81, 98, and then 30 again.
 */
const helps = sampleMembers.map(({ showInfo }, i) => ({
  name: showInfo!.name,
  helpId: i,
  cut: 30 + 17 * (i % 5),
}));

function bargain(): void {
  leadSampleGuild();
  const { guildAssist } = playerData;
  guildAssist.assistHelpInfo = {
    helpMax: 20,
    helpNum: 10,
    totalScore: 860,
    select: [1, 2, 14, 16, 0, 0],
    totalPrice: 1020,
    curPrice: 512,
    buy: 0,
    help: 0,
    helpRecord: helps,
  };
  guildAssist.helpList = helps;
  guildAssist.todaySeclectList = [4, 14, 16, 9];
  guildAssist.guildTodayActive = 640;
  guildAssist.guildYesterdayActive = 860;
  guildAssist.activityScoreDic = { 1: 1 };
  guildAssist.yesterdayDetailDic = { 14: 12, 16: 9, 4: 9, 5: 3 };
  // With requests that do nothing, no answer can replace the values set above.
  Object.assign(guildAssist, {
    requestAssistHelpInfoMsg: async () => {},
    requestTodaySelectGoods: async () => {},
    requestActivityInfo: async () => {},
    requestGoodsYesterday: async () => {},
  });
}

export default {
  'view/guildAssistView': () => bargain(),
  'view/guildYesterdayView': (_: GuildAssistYesterdayView) => bargain(),
  'view/guildActivityView': (_: GuildActivityView) => bargain(),
  'view/guildLogView': (view: GuildLogView) => {
    bargain();
    // Members 0 to 3 cover all four cases: both help and buy, neither, help alone, and buy alone.
    const list = sampleMembers.map(({ showInfo }, i) => ({
      ...showInfo,
      valueStr: JSON.stringify({ help: i % 2 === 0, buy: i % 3 === 0 }),
    }));
    sampleReplies({ [GameRoute.area_guildActiveHandler_onActiveHelpList]: { list } });
    view.initPage(0);
  },
} satisfies Samples;
