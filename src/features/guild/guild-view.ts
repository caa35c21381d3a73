/*
 * Shows one of two contents, depending on whether the player's guild id is 0. Enabling the view, a
 * refresh and the events about joining, being kicked out or a dissolved guild all lead to `init`,
 * which switches the contents and fills the active one. Members get their grounds at once, while
 * the others wait for the list of guilds from the server. The town is told to step back once the
 * view is seen, and to return when it closes.
 */
import { ref } from '#engine/refs';
import type { GuildInfo } from '#messages/records/guild';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { HomeMapView } from '#ui/home/town/home-map-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { ffManage } from '#ui/views/slots';
import { GuildContent2 } from './grounds/guild-content-2';
import { GuildContent1 } from './joining/guild-content-1';

const MUSIC = 'sound/music_5';

/** The way into the guild: its grounds or, for who has none, the guilds that he can join. */
export class GuildView extends HalfFullScreenView {
  content1 = ref(GuildContent1);
  content2 = ref(GuildContent2);
  /** The guilds of the area, as last told. */
  data: readonly GuildInfo[] | undefined;

  override getViewName(): string {
    return 'GuildView';
  }

  override isOcclusion(): boolean {
    return false;
  }

  override onLoad(): void {
    for (const event of ['DissolveGuild', 'KickOutGuild', 'SuccessJoinGuild'] as const)
      overallEventTarget.on(event, this.init, this);
  }

  override onEnable(): void {
    this.whenSeen(this.#leaveTown);
    void audioManage.play(MUSIC);
    // Both contents get their view before `init` runs, since that may start either of them.
    this.content1.view = this;
    this.content2.view = this;
    this.init();
  }

  #leaveTown = (): void => {
    // This is called later than `onEnable`, and by then the view may be hidden again; the town
    // must not be sent away for it.
    if (!this.node.activeInScene) return;
    overallEventTarget.emit('HomeMapBh', false);
    ffManage?._hideFF();
  };

  override onDisable(): void {
    ffManage?._showFF();
  }

  init = (): void => {
    if (!this.valid) return;
    const isMember = playerData.guild.isguild.guildId !== 0;
    this.content1.node.active = !isMember;
    this.content2.node.active = isMember;
    // The reply may come after the view is gone, hence the second look at `valid`. After a failed
    // request `this.data` still holds the previous list, or undefined if there was none, and that
    // is what gets shown.
    if (isMember) this.content2.init();
    else void this.initdata().then(() => this.valid && this.content1.init(this.data));
  };

  /** The guilds of the area. */
  async initdata(): Promise<readonly GuildInfo[] | undefined> {
    const { code, data, msg } = await gameApi.guildApi.onGuildList();
    if (code === MsgCode.OK) {
      this.data = data.list ?? [];
      return this.data;
    }
    CCError('onGuildList:', msg ?? data);
    return undefined;
  }

  override close(): void {
    // A second call while the node is already ending would leave the grounds, restart the music
    // and call back the town once more.
    if (this.node.ending) return;
    // Somebody who has just lost his guild has id 0 here, so nothing is sent for him.
    if (playerData.guild.isguild.guildId) void gameApi.guildApi.quitSpace();
    super.close();
    void audioManage.play(HomeMapView.curSound);
    overallEventTarget.emit('HomeMapBh', true);
  }

  override refresh(): void {
    this.init();
  }
}
