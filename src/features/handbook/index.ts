import { tellRed } from '#state/dots';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { viewManage } from '#ui/views/view-manage';
import { CodexApi } from './codex-api';
import { CodexData } from './codex-data';

const { openid_700003: SKILL_HANDBOOK, openid_700004: PET_HANDBOOK } = FunctionOpenId;

const openAt = (page: number) => () =>
  viewManage.shortLoad('view/handbook/handbook', view => {
    view.show();
    view.showPagebyIndex(page);
  });

export default feature({
  player: { codex: CodexData },
  requests: { codexApi: CodexApi },
  dots: {
    [SKILL_HANDBOOK]: () => playerData.codex.isRedTitle().skill,
    [PET_HANDBOOK]: () => playerData.codex.isRedTitle().pet,
  },
  opens: { [SKILL_HANDBOOK]: openAt(0), [PET_HANDBOOK]: openAt(1) },
  returned({ handbookInfo }) {
    playerData.codex.replaceAll(handbookInfo);
    overallEventTarget.emit('HandbookReturned');
    tellRed(RedPointType.codex);
  },
});
