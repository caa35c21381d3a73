// The books of skills and pets. On the screen: 图鉴.

import { tellRed } from '#state/dots';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { viewManage } from '#ui/views/view-manage';
import { CodexApi } from './codex-api';
import { CodexData } from './codex-data';

/**
 * Gives back a function, so the page is fixed here while the view opens only when that function is
 * called. Page 0 belongs to the skills and page 1 to the pets.
 */
const openAt = (page: number) => () =>
  viewManage.open('view/handbook/handbook', view => view.showPagebyIndex(page));

export default feature({
  player: { codex: CodexData },
  requests: { codexApi: CodexApi },
  dots: {
    [Functions.SKILL_HANDBOOK]: () => playerData.codex.hasSkillRed,
    [Functions.PET_HANDBOOK]: () => playerData.codex.hasPetRed,
  },
  opens: { [Functions.SKILL_HANDBOOK]: openAt(0), [Functions.PET_HANDBOOK]: openAt(1) },
  // The new levels go in before the signal, so that a dot worked out on hearing it already counts
  // them.
  returned({ handbookInfo }) {
    playerData.codex.replaceAll(handbookInfo);
    tellRed(RedPointType.codex);
  },
});
