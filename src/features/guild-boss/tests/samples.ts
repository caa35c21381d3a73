/*
 * Fills the guild boss windows with made-up data, so that each can be looked at without a real
 * fight. Each entry is keyed by the path of a view and receives that view. The main view is fed
 * through prepared server replies, the others are given their data directly.
 */
import type { Samples } from '#debug/samples';
import { leadSampleGuild, sampleFolk, sampleReplies } from '#features/guild/tests/sample-guild';
import { GameRoute } from '#messages/game-route';
import { ItemIdStatic } from '#state/public-def/items';
import { getSecond } from '#state/utils';
import type { GuildBossClashView } from '../guild-boss-clash-view';
import type { GuildBossClearance } from '../rewards/guild-boss-boxes';
import type { GuildPtyRewardView } from '../rewards/guild-pty-reward-view';
import type { GuildPtyRankView } from '../rewards/guild-pty-windows';

/**
 * Each shift halves the damage: 98,765,432, then 49,382,716, then 24,691,358. The list thus
 * already runs from the highest down, as the ranking numbers its rows by position.
 */
const ranking = sampleFolk.map(({ id: uid, name = '' }, i) => ({ uid, name, hurt: 98_765_432 >> i }));

export default {
  'view/guild_boss_view': (view: GuildBossClashView) => {
    leadSampleGuild();
    const now = getSecond();
    // The fight begins an hour from now and lasts an hour, so the view shows the time before it.
    const Info = {
      playcount: 1,
      level: 12,
      count: 23,
      fightStart: now + 3600,
      fightEnd: now + 7200,
      apply: 0,
    };
    const boxInfo = { nBoxHas: 11, nBoxGot: 3, sBoxList: [5, 10], sBoxGot: 1 };
    // The first member brought 5 great boxes (type 2), the next four brought 4, 3, 2 and 1 usual
    // ones.
    const list = ranking
      .slice(0, 5)
      .map(({ name, hurt }, i) => ({ name, hurt, type: i ? 1 : 2, num: 5 - i }));
    // Must be in place before show, since the view's parts send their requests once they are
    // enabled.
    sampleReplies({
      [GameRoute.area_guildChallengeHandler_onChallengeInfo]: { Info },
      [GameRoute.connector_guildPlayerHandler_onGuildBossInfo]: { count: 0, boxInfo },
      [GameRoute.area_guildBossHandler_onBoxEvent]: { list },
    });
    view.show();
  },
  'view/guildPtyRewardView': (view: GuildPtyRewardView) =>
    view.initView({
      rank: 3,
      rankAward: [{ itemId: 1003, amount: 30 }],
      partAward: [{ itemId: 1002, amount: 5000 }],
      contriAward: [
        { itemId: ItemIdStatic.ItemIdExtractSkill, amount: 2 },
        { itemId: ItemIdStatic.ItemIdExtractPet, amount: 2 },
      ],
      killAward: [{ itemId: 70_001, amount: 110 }],
    }),
  'view/guildPtyRankView': (view: GuildPtyRankView) => view.initView(ranking, 12),
  'view/guildBossClearance': (view: GuildBossClearance) =>
    view.init([
      { itemId: 1003, amount: 160 },
      { itemId: 1005, amount: 8 },
    ]),
} satisfies Samples;
