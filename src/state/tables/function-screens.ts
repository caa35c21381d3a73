import { resources } from '#engine/bundles';
import { DRD } from '../drd';
import { type OpenedView, ports } from '../ports';
import { FubenType } from '../public-def/copies';
import { FunctionOpenId } from '../public-def/functions';
import { slot } from '../slots/slot';

const { viewObject } = DRD;
type ViewKey = keyof typeof viewObject;

/** A view that is filled by an `init` of its own. */
interface FilledView extends OpenedView {
  init(...given: unknown[]): void;
}

export function openView<View extends OpenedView>(path: string, fill: (view: View) => void = () => {}): void {
  ports.viewManage.shortLoad(path, (view: View) => {
    fill(view);
    view.show();
  });
}

/** Functions whose screen is one view that fills itself. */
export const functionToPrefab: Readonly<Record<number, ViewKey>> = {
  [FunctionOpenId.openid_190014]: 'activitySignin',
  [FunctionOpenId.openid_190017]: 'activityDailyDeal',
  [FunctionOpenId.openid_190039]: 'activityDailyDeal',
  [FunctionOpenId.openid_100009]: 'activityTikTokSideView',
  [FunctionOpenId.openid_100010]: 'activityTikTokDesktopView',
  [FunctionOpenId.openid_190036]: 'activitySequenceView',
  [FunctionOpenId.openid_180001]: 'activityGrowthPathKaiFu',
  [FunctionOpenId.openid_180003]: 'activityGrowthPathGift',
  [FunctionOpenId.openid_190033]: 'privilegeCardView',
  [FunctionOpenId.openId_190034]: 'warOrderNewView',
  [FunctionOpenId.openId_190038]: 'signInRewardView',
  [FunctionOpenId.team_challange_cross_server]: 'activityTeamChallengeCrossServer',
  [FunctionOpenId.openid_190026]: 'activityMonthSignView',
  [FunctionOpenId.openid_130001]: 'activityCalendarView',
  [FunctionOpenId.total_recharge]: 'totalRechargeView',
  [FunctionOpenId.online_reward]: 'onlineRewardView',
  [FunctionOpenId.buyoutGift]: 'buyoutGiftView',
  [FunctionOpenId.buyoutGift1]: 'buyoutGiftView',
};

interface CopyScreen {
  view: string;
  /** Lies in a bundle of its own, which comes together with the row of the function. */
  isApart?: boolean;
  open(view: string): void;
}

const filled =
  (...given: unknown[]) =>
  (path: string) =>
    openView<FilledView>(path, view => view.init(...given));

/** The copies and modes that have a screen of their own. */
export const copyScreens: Readonly<Record<number, CopyScreen>> = {
  [FunctionOpenId.openid_300002]: { view: viewObject.jarCopy, open: filled(FubenType.pot) },
  [FunctionOpenId.openid_300003]: { view: viewObject.jarCopy, open: filled(FubenType.diamond) },
  [FunctionOpenId.openid_300004]: {
    view: viewObject.copyTeamView,
    open: path => {
      if (!ports.viewManage.getViewByName('CopyTeamView')) filled(FubenType.team)(path);
    },
  },
  [FunctionOpenId.openid_300005]: { view: viewObject.jarCopy, open: filled(FubenType.halo) },
  [FunctionOpenId.openid_300006]: { view: viewObject.copyAbyssView, open: filled() },
  [FunctionOpenId.openid_300007]: {
    view: viewObject.towerDefendEntranceView,
    isApart: true,
    open: path =>
      ports.viewManage.loadBundle<FilledView>('tower_defence', path, view => {
        view.show();
        view.init();
      }),
  },
  [FunctionOpenId.openid_300008]: {
    view: viewObject.tfInfoMainView,
    isApart: true,
    open: path => ports.viewManage.loadBundle('tactical_fairies', path, view => view.show()),
  },
  [FunctionOpenId.openid_300010]: { view: 'view/home/copy/copy_yyfx/copy_yyfx_view', open: filled() },
  [FunctionOpenId.openid_300101]: {
    view: 'view/home/copy/copy_pata/copy_pata_view',
    open: path => openView(path),
  },
};

export type Opener = (argument?: unknown) => void;

const openers = slot<Opener>();

/** For a function whose screen takes more than to be shown. */
export function onGoHome(functionId: number, open: Opener): void {
  openers.set(functionId, open);
}

/** The view that a function leads to, if it is one alone. `prefab` is a view key or a path. */
export function viewOf(functionId: number, prefab: string): string {
  const view = copyScreens[functionId]?.view ?? functionToPrefab[functionId] ?? prefab;
  return view in viewObject ? viewObject[view as ViewKey] : view;
}

/** Whether the game has come so far: nothing may lead to a function whose screen is still to be made. */
export function hasScreen(functionId: number, prefab: string): boolean {
  if (openers.has(functionId) || copyScreens[functionId]?.isApart) return true;
  return resources.has('prefab', viewOf(functionId, prefab));
}

export function openScreen(functionId: number, prefab: string, argument?: unknown): void {
  const view = viewOf(functionId, prefab);
  const open = openers.get(functionId);
  if (open) open(argument);
  else if (copyScreens[functionId]) copyScreens[functionId].open(view);
  else openView(view);
}
