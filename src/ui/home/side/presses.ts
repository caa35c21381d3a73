import { resources } from '#engine/bundles';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';
import { closeAtEnd } from '../../activities/activity-page';
import { viewManage } from '../../views/view-manage';
import type { ViewObject } from '../../views/view-object';
import type { HomeView } from '../home-view';
import { roleData } from '../role-data';

/** What a button of the home screen does. */
export interface Press {
  /** False as long as the feature behind it is missing. */
  leadsSomewhere(): boolean;
  run(home: HomeView): void;
  /** Where it leads; the button shows the red point of this function. */
  functionId?: FunctionOpenId;
  /** The button is there whenever its function is open. */
  isLasting?: boolean;
  /** The next press counts at once. */
  isFree?: boolean;
  /** Using the button keeps the row of further buttons unfolded. */
  keepsRow?: boolean;
}

type ViewKey = keyof typeof DRD.viewObject;

/** The operations that some of the views have. */
interface SideView extends ViewObject {
  idx: number;
  init(fundId?: number): void;
  refreshShouChong(): void;
  refreshShouChongEx(): void;
}

function toFunction(functionId: FunctionOpenId, more: Partial<Press> = {}): Press {
  return {
    leadsSomewhere: () => sysData.sysFuncOpen.hasScreen(functionId),
    run: () => sysData.sysFuncOpen.goHome(functionId),
    functionId,
    ...more,
  };
}

const lasting = (functionId: FunctionOpenId) => toFunction(functionId, { isLasting: true, isFree: true });

interface ViewPress extends Partial<Press> {
  /** Otherwise nothing happens. */
  when?(): boolean;
}

/** `open` fills and shows the view, in the order that the view wants. */
function toView(key: ViewKey, open: (view: SideView) => void, { when, ...more }: ViewPress = {}): Press {
  const path: string = DRD.viewObject[key];
  return {
    leadsSomewhere: () => resources.has('prefab', path),
    run: home => {
      if (when?.() === false) return;
      viewManage.shortLoad(path, (view: SideView) => {
        home.buttons.menuDebounce = false;
        open(view);
      });
    },
    ...more,
  };
}

const show = (view: SideView) => view.show();
const fillAndShow = (view: SideView) => {
  view.init();
  view.show();
};

const row = { keepsRow: true };
const always = () => true;

/** While the growth path runs its function has the say; afterwards what it left can still be seen. */
function growthPathOpens(): boolean {
  const days = sysData.sysOpenActivity?.totalDayNum ?? 0;
  return getServerOpenDay() > days || sysData.sysFuncOpen.IsOpenFunction(Functions.GROWTH_PATH, true);
}

const hasOffer = (name: 'shouchong' | 'shouchongex') => () => !!roleData()[name] && !playerData.isReview;

const nothing: Press = { leadsSomewhere: () => false, run: () => {}, isFree: true };

/** By the codes that the buttons hand over. */
export const presses: Readonly<Record<number, Press>> = {
  1: lasting(Functions.TASKS),
  2: lasting(Functions.SUMMON),
  3: lasting(Functions.SHOP),
  4: lasting(Functions.IDLE_REWARDS),
  5: nothing,
  6: nothing,
  7: toView('mailboxView', show),
  8: toView('friendView', fillAndShow),
  20: { leadsSomewhere: always, run: () => {}, ...row },
  21: toView('activityGrowthPath', show, { when: growthPathOpens }),
  22: toView('activityFunctionPreview', fillAndShow, row),
  23: toView('activityFund', view => {
    view.show();
    view.init(10_001);
  }),
  24: toView(
    'activityFirstCharge',
    view => {
      view.show();
      view.refreshShouChong();
    },
    { when: hasOffer('shouchong'), ...row },
  ),
  25: toView(
    'activityGiftPack',
    view => {
      view.idx = playerData.xianshi.length - 1;
      view.show();
    },
    { when: () => playerData.xianshi.length > 0, ...row },
  ),
  26: toView('activityRechargeView', show, row),
  27: { leadsSomewhere: always, run: home => home.onclickWildBoss() },
  28: { leadsSomewhere: always, run: home => home._levelBattle?.onclickTimeScale() },
  29: toFunction(Functions.PEAK_GIFTS, row),
  30: toView(
    'activityFirstCharge',
    view => {
      view.show();
      view.refreshShouChongEx();
    },
    { when: hasOffer('shouchongex'), ...row },
  ),
  31: toFunction(Functions.DAILY_DEAL, { isLasting: true, ...row }),
  32: toFunction(Functions.DIRECT_GIFTS),
  99: { leadsSomewhere: always, run: () => viewManage.showTips('敬请期待'), isFree: true },
  101: toView(
    'activitySailView',
    view => {
      view.show();
      closeAtEnd(view, playerData.actSailData.activityId);
    },
    row,
  ),
  102: toFunction(Functions.SIGN_IN, row),
  103: { leadsSomewhere: always, run: home => home.worldLevelView?.init() },
};
