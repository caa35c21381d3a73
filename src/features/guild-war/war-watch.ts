import { Component } from '#engine/component';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { fetchArtifacts } from './fetch-artifacts';
import { GuildWarStateEnum, Side } from './kinds';
import { openGuildWar } from './way-in';

/** Seconds between two looks at the clock. */
const LOOK = 5;

export const fetchWar = async (): Promise<void> => {
  const { guild, guildWar } = playerData;
  sysData.sysGuildWar.initBossTipsInfo();
  if (!guild.isguild.guildId || !sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD_WAR)) return;
  await guildWar.getGuildWarTimeInfo(false);
  // He may have placed one before this login.
  if (guildWar.getCanJoinGuildGodRed()) await fetchArtifacts(Side.own);
  await guildWar.checkOpenGuildWarResultView();
};

/** After a broken connection he may stand on a road without knowing it. */
export const fetchAgain = async (): Promise<void> => {
  await fetchWar();
  const { guildWar } = playerData;
  if (guildWar.guildWarEmbattle.l_guildId) await guildWar.fetchAllocation();
};

/** While the player is at home: a new day, no guild any more, and the end of a fight. */
export class WarWatch extends Component {
  #phase = 0;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('updateDayAlarmClock', () => void fetchWar());
    for (const event of ['KickOutGuild', 'DissolveGuild'] as const)
      on(event, () => playerData.guildWar.setGuildWarDetail({ crossGroup: -1 }));
    this.schedule(this.#look, LOOK);
  }

  #look = (): void => {
    const { phase } = playerData.guildWar;
    if (phase === this.#phase) return;
    const isOver = phase === GuildWarStateEnum.Settlement;
    overallEventTarget.emit(isOver ? 'GuildWarSettlement' : 'GuildWarJoinState');
    if (isOver && this.#phase === GuildWarStateEnum.Combat)
      void playerData.guildWar.checkOpenGuildWarResultView();
    this.#phase = phase;
  };
}

/**
 * Once a day, at the guild's grounds: whoever has yet to choose a road is invited, and goes there if he likes. What comes
 * next must not cover the war: it waits until he is back.
 */
export async function inviteToWar(isHere: () => boolean): Promise<void> {
  const { guildWar } = playerData;
  if (!(await guildWar.checkGuildWardTipsView(isHere))) return;
  const [, left] = guildWar.getCurPeriodAndLeftTime();
  await new Promise<void>(answered => {
    const opened = viewManage.open(DRD.viewObject.guildWarStartTips, view =>
      view.init(left, goes => {
        if (goes) void openGuildWar(answered);
        else answered();
      }),
    );
    void opened.then(view => view ?? answered());
  });
}
