/*
 * Maps view names to functions that fill a view with sample data. An entry first sets up what its
 * view needs, such as a led guild, owned items or prepared replies, and then shows or initialises
 * it. Where a view or its content has its own `initdata`, that is replaced instead of the route's
 * reply.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { GuildView } from '#features/guild/guild-view';
import type { GuildHallApplicationView } from '#features/guild/hall/guild-hall-application-view';
import type { GuildHallDonate } from '#features/guild/hall/guild-hall-donate';
import type { GuildHallOther } from '#features/guild/hall/guild-hall-other';
import type { GuildHallTabulation } from '#features/guild/hall/guild-hall-tabulation';
import type { GuildHallView } from '#features/guild/hall/guild-hall-view';
import type { GuildModifyFlagView } from '#features/guild/hall/guild-modify-flag';
import type { GuildHallHelp } from '#features/guild/help/guild-hall-help';
import { GuildHallHelpContent1 } from '#features/guild/help/guild-hall-help-content-1';
import { GuildHallHelpContent2 } from '#features/guild/help/guild-hall-help-content-2';
import type { GuildHallLogs } from '#features/guild/help/guild-hall-logs';
import type { GuildAllShopView } from '#features/guild/shop/guild-all-shop-view';
import { GameRoute } from '#messages/game-route';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { getSecond } from '#state/utils';
import { leadSampleGuild, sampleFolk, sampleGuilds, sampleMembers, sampleReplies } from './sample-guild';

export default {
  'view/guild_view': (view: GuildView) => {
    leadSampleGuild();
    // Has to stand before `show`, so that requests made from there on find their answers.
    sampleReplies({
      [GameRoute.area_guildBaseHandler_enterSpace]: { list: sampleFolk },
      [GameRoute.area_guildBaseHandler_guildBoxInfo]: {
        startDt: getSecond() - 678,
        getTimes: 3,
        boxGets: [5, 2, 7, 1, 0],
      },
    });
    view.show();
  },
  'view/guild_hall_view': (view: GuildHallView) => {
    leadSampleGuild();
    void view.init();
  },
  'view/guild_hall_view_other': (view: GuildHallOther) => {
    leadSampleGuild();
    // The second sample guild, 240002 at level 9, while the player leads 240001: he looks at one
    // that is not his.
    void view.init(sampleGuilds[1]!);
  },
  'view/guild_hall_application': (view: GuildHallApplicationView) => {
    leadSampleGuild();
    // Applications name some fields differently from `showInfo`: `level` becomes `lv`, `role_type`
    // becomes `roleType`.
    const list = sampleFolk.map(({ id, name, level, role_type }) => ({
      uid: id,
      name,
      lv: level,
      roleType: role_type,
      fight: '1234567',
    }));
    sampleReplies({ [GameRoute.area_guildBaseHandler_onGuildApplyList]: { list } });
    void view.init();
  },
  'view/guild_hall_tabulation': (view: GuildHallTabulation) => {
    // No guild is led here; the list of six comes straight from the samples.
    view.initdata = async () => sampleGuilds;
    void view.init();
  },
  'view/guild_hall_donate': (view: GuildHallDonate) => {
    own({ 1006: 12_345_678 });
    // One donation counts as made today, so the view doesn't start from zero.
    playerData.cycle.updateData(CycleOperType.Day0_guild_donate, 1);
    view.init();
  },
  'view/guild_modify_flag': (view: GuildModifyFlagView) => {
    leadSampleGuild();
    view.init();
  },
  'view/guild_modify_notice': () => void leadSampleGuild(),
  'view/guild_hall_help': (view: GuildHallHelp) => {
    leadSampleGuild();
    // Seven members, uids 500 to 506, none helped yet; `hc` runs from 0 to 6.
    const list = sampleMembers.slice(0, 7).map(({ uid, showInfo }, i) => ({
      uid,
      type: CycleOperType.BoxUpgradeEnd,
      help: 0,
      hc: i,
      name: showInfo!.name,
      showInfo,
    }));
    // The two contents get their data through their own `initdata`, so it is replaced on the
    // components inside the view. If one is missing from the node, this throws.
    view.node.getComponentInChildren(GuildHallHelpContent1)!.initdata = async () => list;
    const logs = [
      {
        type: CycleOperType.BoxUpgradeEnd,
        time: 4500,
        nameList: sampleFolk.map(({ name = '' }) => name),
        stime: getSecond(),
      },
    ];
    view.node.getComponentInChildren(GuildHallHelpContent2)!.initdata = async () => logs;
  },
  'view/guild_hall_logs': (view: GuildHallLogs) => {
    // Log entries are JSON strings, not objects. Events run 1, 2, 3 and begin again; times go back
    // 9000 seconds, two and a half hours, per entry, newest first.
    view.initdata = async () =>
      sampleFolk.map(({ name }, i) =>
        JSON.stringify({ event: 1 + (i % 3), name, lv: 10 - i, time: getSecond() - i * 9000 }),
      );
    void view.init(1);
  },
  'view/guildAllShopView': (view: GuildAllShopView) => {
    leadSampleGuild();
    own({ 70001: 12_345 });
    view.init();
  },
} satisfies Samples;
