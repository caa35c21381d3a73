/*
 * Asks for a new guild name, has its price confirmed and its text checked, and only then sends the
 * rename request. The steps are chained by callbacks: the dialog hands the name to the
 * confirmation, that to `check`, and that to `changeGroupName`. The last one is exported and so
 * tests the bag itself instead of relying on the dialog. The bag and the guild's name change only
 * after the server has answered OK.
 */
import { ErrorCodes, showErrorTips } from '#startup/error-utils';
import { gameApi, MsgCode } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { HttpCode } from '#startup/web-server/enums';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { GUILD_DEF_CONST } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';

/** Of the window-tips table. */
const RENAME = 130_010;
/** Kind of text that is checked. */
const NAMES = 2;

/** A new name for the guild, which costs something. */
export function askForName(): void {
  const [itemId, count] = sysData.sysGuild.guildParameter.GuildNameChangeConsumption;
  viewManage.shortLoad(DRD.viewObject.changeNameEx, view => {
    view.show();
    view.setMaxStringLength(GUILD_DEF_CONST.NAME_LENGTH);
    const icon = DRD.icon.itemPath + (sysData.sysItem.getItemCfg(itemId)?.icon ?? '');
    view.init('修改名字', '请输入公会名称', icon, count);
    view.setCallback = name => confirmByTips(RENAME, () => check(name), { values: [count] });
  });
}

function check(name: string): void {
  cvSdk.checkContent(name, NAMES, ({ code }) => {
    if (code === HttpCode.OK) void changeGroupName(name);
    else viewManage.showTips('公会名称含有敏感词汇，请重新输入');
  });
}

export async function changeGroupName(name: string): Promise<void> {
  const [itemId, count] = sysData.sysGuild.guildParameter.GuildNameChangeConsumption;
  // Owning exactly the price is enough: at a price of 500, 499 ends here and 500 goes on.
  if (playerData.bag.getAmount(itemId) < count) {
    viewManage.showTips(`${sysData.sysItem.getItemCfg(itemId)?.name ?? ''}不足`);
    return;
  }
  const { code, data } = await gameApi.guildApi.onGuildRename(name);
  if (code === MsgCode.OK) {
    void playerData.bag.resultData(data.consumeItems);
    // The name comes from the argument, since the reply is used only for the items consumed.
    playerData.guild.changeGuildName(name);
  } else if (data)
    showErrorTips(data.errorCode, undefined, { [ErrorCodes.guild_name_taken]: '这个名字已被使用' });
}
