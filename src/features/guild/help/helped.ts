/*
 * Turns the answer to a help request into its effects: a failure is logged and gives false, while
 * a success passes the reward to the bag, tells the guild's red point and gives true.
 */
import type { ItemChange } from '#messages/records/item-change';
import { CCError } from '#startup/cc-log';
import { MsgCode, type Result } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';

/** Stores and shows what helping members has brought. */
export function helped({ code, data, msg }: Result<{ reward?: readonly ItemChange[] }>): boolean {
  if (code !== MsgCode.OK) {
    CCError('onHelp:', msg ?? data);
    return false;
  }
  playerData.bag.showCommonReward(data.reward);
  tellRed(RedPointType.guild);
  return true;
}
