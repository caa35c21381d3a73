/*
 * Prepares the expedition views so that they can be opened without a real server or guild. The
 * first two samples set up a guild, the replies and the stored expedition state before they show
 * their view. The two result views need none of that, because their numbers are passed straight to
 * init.
 */
import type { Samples } from '#debug/samples';
import { leadSampleGuild, sampleFolk, sampleReplies } from '#features/guild/tests/sample-guild';
import { GameRoute } from '#messages/game-route';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import type { GuildExpeditionClearance, GuildExpeditionPvpResult } from '../guild-expedition-clearance';
import type { GuildExpeditionView } from '../guild-expedition-view';
import type { GuildExpeditionSnatchView } from '../snatch/guild-expedition-snatch-view';
import { GESnatchViewType } from '../snatch/snatch-pages';

/**
 * Shifting halves the value from one player to the next, 4321, 2160, 1080, so the list is already
 * in falling order.
 */
const list = sampleFolk.map((player, i) => ({
  ...player,
  valueStr: String(4321 >> i),
  guildName: '星辰之约',
  serverName: i % 2 ? '晨曦' : '云海',
}));

/**
 * The times are taken from the clock on each call, so the window is running whenever the sample is
 * opened.
 */
function beginExpedition(): void {
  leadSampleGuild();
  const now = getSecond();
  // One window that began 20,000 seconds ago, with a fight that began 60 seconds ago and lasts as
  // long as the window.
  const windows = [
    { startTime: now - 20_000, endTime: now + 20_000, startFightTime: now - 60, endFightTime: now + 20_000 },
  ];
  // A record travels as a JSON string inside the list, not as an object. The types alternate 1, 2,
  // 1 and each row is 4000 seconds older than the one before.
  const records = list.slice(0, 6).map(({ name, serverName, guildName: gname }, i) => {
    return JSON.stringify({
      type: 1 + (i % 2),
      name,
      serverName,
      gname,
      score: 321 >> i,
      time: now - 4000 * i,
    });
  });
  sampleReplies({
    [GameRoute.area_guildTaoFaHandler_onTaoFaInfo]: { list: windows, bossID: 1, score: 0, count: 2 },
    [GameRoute.area_guildTaoFaHandler_onTaoFaRecord]: { list: records },
    [GameRoute.cross_crossGuildTaoFaHandler_onTargetList]: { list },
    [GameRoute.cross_crossGuildTaoFaHandler_onRankGet]: { list, totalLen: list.length, selfRank: 0 },
  });
  // The stored state gets the same values as the reply, so code that reads it before asking finds
  // the same window.
  playerData.guild.guildExpeditionData.geMainInfo = { list: windows, bossID: 1, score: 0, count: 2 };
}

export default {
  'view/guildExpeditionView': (view: GuildExpeditionView) => {
    beginExpedition();
    view.show();
  },
  'view/guildExpeditionSnathView': (view: GuildExpeditionSnatchView) => {
    beginExpedition();
    view.init({} as GuildExpeditionView, GESnatchViewType.SNATCH);
  },
  'view/guildExpeditionClearanceView': (view: GuildExpeditionClearance) =>
    view.init({ score: 1133, addScore: 86, hurt: 1_283_689, maxHurt: 1_283_689 }),
  'view/guildExpeditionPvpResultView': (view: GuildExpeditionPvpResult) =>
    view.init({ winSide: 0, rightFights: [{ name: '青柠骑士' }] } as never, 1133, 86),
} satisfies Samples;
