/*
 * Edits the guild's notice. The box starts with the present text; on a tap the text first goes
 * through the content check, then must not be blank, and then is sent to the server. The stored
 * notice changes once the server accepts it.
 */
import { ref } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { HttpCode } from '#startup/web-server/enums';
import { playerData } from '#state/player-data';
import { GUILD_DEF_CONST } from '#state/public-def/guild';
import { ViewObject } from '#ui/views/view-object';
import { closeWithGuild } from '../close-with-guild';

/** Kind of text that is checked: what many read. */
const NOTICE = 5;

/** What all members read in the hall. */
export class GuildModifyNotice extends ViewObject {
  edit_box = ref(EditBox);

  override onLoad(): void {
    closeWithGuild(this);
  }

  override start(): void {
    this.edit_box.maxLength = GUILD_DEF_CONST.NOTICE_LENGTH;
    this.edit_box.text = playerData.guild.guilddata?.notice ?? '';
  }

  async onclickButton(): Promise<void> {
    const { text } = this.edit_box;
    // The check reports through a callback, which is wrapped in a promise so that the steps below
    // can simply wait for it.
    const { code } = await new Promise<{ code: number }>(done => cvSdk.checkContent(text, NOTICE, done));
    // If the window is closed during the check, the text is not sent.
    if (!this.valid) return;
    if (code !== HttpCode.OK) this.viewManage.showTips('该内容含有敏感词汇，请重新输入');
    else if (text.trim() === '') this.viewManage.showTips('请先输入文本');
    else await this.#send(text);
  }

  /** A refused text stays, so that the player can mend it. */
  async #send(text: string): Promise<void> {
    const result = await gameApi.guildApi.onGuildNotice(text);
    if (result.code === MsgCode.OK) {
      // The text that the server returns takes precedence over the typed one. It is stored even
      // when the window is already gone.
      playerData.guild.changeGuildNotice(result.data.content ?? text);
      if (this.valid) this.close();
    } else CCError('onGuildNotice:', result.data ?? result.msg);
  }
}
