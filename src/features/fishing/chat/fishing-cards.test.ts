/*
 * Checks when an invitation card turns grey and which message each refused click brings. Every
 * test gets a fresh stage whose tips gather in one array, so the order of the clicks is the order
 * of the expected messages.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { cardOfType, isGrey } from '#features/chat/tests/built-card';
import { TeamApi } from '#features/teams/team-api';
import { type Ports, usePorts } from '#startup/connection/ports';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi } from '#startup/game-api';
import { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { NOON, put } from '#state/testing/stage';
import { startUiStage, type UiStage } from '#tests/ui-stage';
import { ChatFishingItem } from './fishing-cards';

let stage: UiStage;
beforeEach(async () => {
  stage = await startUiStage();
  usePorts({ showTips: (text: string) => void stage.tips.push(text) } as Ports);
  Object.assign(gameApi, { teamApi: new TeamApi() });
});

const fishing = (expireTime: number) => ({
  type: ChatMsgType.FISHING,
  fishingData: { teamId: 3, num: 2, expireTime },
});

test('an invitation to fish ends one second after its time', async () => {
  // The click handler gives up silently while the function is closed, so it is opened here.
  vi.spyOn(sysData.sysFuncOpen, 'IsOpenFunction').mockReturnValue(true);
  const holder = { isInTeam: false, isMyTeam: () => false, serverId: 0, skipGuide4Chat: false };
  put({ fishingData: holder });
  // The first card ended a second before the stage's present time; the second ends exactly then
  // and still counts as open.
  const [late, open] = [
    await cardOfType(ChatFishingItem, fishing(NOON - 1)),
    await cardOfType(ChatFishingItem, fishing(NOON)),
  ];
  expect([isGrey(late), isGrey(open), open.txtDesc.text]).toEqual([true, false, '人数 (2/3)']);
  await late.btnJoinClick();
  // The late card is refused on the spot: a tip, and no request.
  expect([stage.tips, stage.requests]).toEqual([['邀请已失效'], []]);
  stage.refuse('cross.crossTeamHandler.applyTeam', ErrorCodes.common_team_member_max);
  await open.btnJoinClick();
  put({ wildBossData: { isInBossMap: true } });
  await open.btnJoinClick();
  // Being in a team is tested before the boss, so this message wins although the boss map was
  // entered above.
  holder.isInTeam = true;
  await open.btnJoinClick();
  // The first tip came from the late card and was checked already.
  expect(stage.tips.slice(1)).toEqual(['队伍已满员', '处于boss场景中，无法接受邀请', '已在队伍中']);
});
