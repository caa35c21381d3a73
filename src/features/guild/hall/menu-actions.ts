/*
 * Carries out a chosen menu line. Appointments and dismissals are sent straight away through one
 * request; handing over, removing, dissolving and leaving ask for confirmation first; the
 * remaining lines open windows. Changes to members end in one event, on which the hall reloads,
 * while dissolving and leaving go on to the player's farewell from the guild.
 */
import { escapeRichText } from '#engine/ui/rich-text-parse';
import { GameRoute } from '#messages/game-route';
import type { GuildMember } from '#messages/records/guild';
import { showErrorTips } from '#startup/error-utils';
import { gameApi, outcomeOf } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { __GuildPosType, GuildFarewell } from '#state/public-def/guild';
import { viewManage } from '#ui/views/view-manage';
import { appointments, dismissals, GuildHallMenuType, labelOf } from './menu-type';

const Menu = GuildHallMenuType;

/** The members are now others than those on the screen. */
const membersChanged = (): void => overallEventTarget.emit('onGuildChange');

function confirm(text: string, title: string, confirmed: () => Promise<unknown>): void {
  // The action runs from the box's callback, and its promise is not waited for, so confirm returns
  // as soon as the box is asked to open.
  viewManage.open(DRD.viewObject.commonMessageBox, view => view.init(text, () => void confirmed(), title));
}

/** Who goes by himself needs no news of it. */
async function goAfter(
  route: 'area.guildBaseHandler.onDissolve' | 'area.guildBaseHandler.onLeave',
  reason: GuildFarewell,
) {
  // Needs both a reply and a guild that the player still has: if guildId is already 0 after the
  // wait, the farewell has been dealt with and is not repeated.
  if ((await gameApi.ask(route, {})) && playerData.guild.isguild.guildId)
    await playerData.guild.follow({ reason });
}

async function appoint(uid: number, pos: number): Promise<void> {
  const result = await gameApi.request(GameRoute.area_guildBaseHandler_onGuildAppiont, { uid, pos });
  // A refusal shows the server's error code, with the text about a filled post handed over beside
  // it, and leaves the list alone.
  if (outcomeOf(result) === 'refused') showErrorTips(result.data?.errorCode, '这个职位已经没有空缺');
  else membersChanged();
}

/** Does what a line of the menu says, to the member that it is about. */
export function act(type: GuildHallMenuType, member?: GuildMember): void {
  // Lines of the hall's own menu come without a member; uid is then 0, and their branches do not
  // use it.
  const { uid = 0, showInfo } = member ?? {};
  // The name is escaped where it enters a question, so that characters of the rich text markup in
  // it show as plain text.
  const name = showInfo?.name ?? '';
  const title = labelOf(type);
  // A dismissal is an appointment too, namely to the ordinary post cy, so both go the same way and
  // differ in the post sent.
  if (type in appointments) void appoint(uid, appointments[type]!);
  else if (type in dismissals) void appoint(uid, __GuildPosType.cy);
  else if (type === Menu.zrhz)
    confirm(`确定把会长转让给${escapeRichText(name)}吗？`, title, async () => {
      // The hall is told to reload just when the request has brought a reply; otherwise the list
      // stays as it is.
      if (await gameApi.ask(GameRoute.area_guildBaseHandler_onGuildTransfer, { uid })) membersChanged();
    });
  else if (type === Menu.tcgh)
    confirm(`确定把${escapeRichText(name)}踢出公会吗？`, title, async () => {
      if (await gameApi.ask(GameRoute.area_guildBaseHandler_onKickout, { uid })) membersChanged();
    });
  else if (type === Menu.rysq) viewManage.open('view/guild_hall_application', view => view.init());
  else if (type === Menu.ghlb) viewManage.open('view/guild_hall_tabulation', view => view.init());
  else if (type === Menu.ghrz) viewManage.open('view/guild_hall_logs', view => view.init());
  else if (type === Menu.jsgh)
    confirm('解散后公会的一切都会消失，确定解散吗？', title, () =>
      goAfter(GameRoute.area_guildBaseHandler_onDissolve, GuildFarewell.dissolved),
    );
  else if (type === Menu.reduce)
    confirm('退出后需要等待一段时间才能加入新的公会，确定退出吗？', title, () =>
      goAfter(GameRoute.area_guildBaseHandler_onLeave, GuildFarewell.left),
    );
}
