/*
 * Shows a guild's call for members and leads to the guild hall on a click. Drawing stores the
 * guild's id, which the click handler later uses to open the hall for that guild. If the guild
 * function is still closed, a tip is shown instead.
 */
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { escapeRichText } from '#engine/ui/rich-text-parse';
import type { CardData, CardOf } from '#state/chat-cards';
import { DRD } from '#state/drd';
import type { OpenedView } from '#state/ports';
import type { ChatMsgType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { CardPanel } from './card-panel';

interface GuildHall extends OpenedView {
  isInvateMode: boolean;
  init(guildId: number): void;
}

/** A guild looks for members. */
export class ChatGuildInvateItem extends CardPanel<typeof ChatMsgType.GUILD_INVATE> {
  desc = ref(RichText);
  #guildId = 0;

  draw({ data = {} }: CardOf<typeof ChatMsgType.GUILD_INVATE>): void {
    this.init(data);
  }

  init({ guildName = '', guildId = 0 }: CardData<typeof ChatMsgType.GUILD_INVATE>): void {
    this.#guildId = guildId;
    // The name is escaped before the colour tags are put around it, so markup typed into a guild
    // name shows as plain text and cannot break the tags of the sentence.
    const name = `<color=#ffe178>${escapeRichText(guildName)}</color>`;
    this.desc.text = `<outline color=#955a2b width=2>${name}公会招新，<br/>诚邀天下豪杰,共襄盛举！</outline>`;
  }

  btnApplyClick(): void {
    const { sysFuncOpen } = sysData;
    // 0 stands for a card without a guild, and a click then does nothing.
    if (this.#guildId === 0) return;
    if (sysFuncOpen.IsOpenFunction(Functions.GUILD))
      viewManage.open(DRD.viewObject.guild_hall_view, (view: GuildHall) => {
        // The mode is set before init, so that init can already go by it.
        view.isInvateMode = true;
        view.init(this.#guildId);
      });
    else viewManage.showTips(sysFuncOpen.getFuncOpenCfg(Functions.GUILD)?.openTips ?? '敬请期待');
  }
}
