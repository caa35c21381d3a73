import { resources } from '#engine/bundles';
import { DRD } from '../drd';
import { type OpenedView, ports } from '../ports';
import { FubenType } from '../public-def/copies';
import { Functions } from '../public-def/functions';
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
  [Functions.SIGN_IN]: 'activitySignin',
  [Functions.DAILY_DEAL]: 'activityDailyDeal',
  [Functions.SECOND_DAILY_DEAL]: 'activityDailyDeal',
  [Functions.SIDE_BAR]: 'activityTikTokSideView',
  [Functions.DESKTOP]: 'activityTikTokDesktopView',
  [Functions.SEQUENCE_GIFTS]: 'activitySequenceView',
  [Functions.GROWTH_PATH]: 'activityGrowthPathKaiFu',
  [Functions.GROWTH_GIFTS]: 'activityGrowthPathGift',
  [Functions.PRIVILEGE_CARDS]: 'privilegeCardView',
  [Functions.WAR_ORDER]: 'warOrderNewView',
  [Functions.SIGN_IN_REWARDS]: 'signInRewardView',
  [Functions.CROSS_TEAM_CHALLENGE]: 'activityTeamChallengeCrossServer',
  [Functions.MONTH_SIGN]: 'activityMonthSignView',
  [Functions.CALENDAR]: 'activityCalendarView',
  [Functions.TOTAL_RECHARGE]: 'totalRechargeView',
  [Functions.ONLINE_REWARDS]: 'onlineRewardView',
  [Functions.BUYOUT_GIFT]: 'buyoutGiftView',
  [Functions.SECOND_BUYOUT_GIFT]: 'buyoutGiftView',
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
  [Functions.BOX_COPY]: { view: viewObject.jarCopy, open: filled(FubenType.pot) },
  [Functions.DIAMOND_COPY]: { view: viewObject.jarCopy, open: filled(FubenType.diamond) },
  [Functions.TEAM_COPY]: {
    view: viewObject.copyTeamView,
    open: path => {
      if (!ports.viewManage.getViewByName('CopyTeamView')) filled(FubenType.team)(path);
    },
  },
  [Functions.HALO_COPY]: { view: viewObject.jarCopy, open: filled(FubenType.halo) },
  [Functions.ABYSS]: { view: viewObject.copyAbyssView, open: filled() },
  [Functions.TOWER_DEFENCE]: {
    view: viewObject.towerDefendEntranceView,
    isApart: true,
    open: path =>
      ports.viewManage.loadBundle<FilledView>('tower_defence', path, view => {
        view.show();
        view.init();
      }),
  },
  [Functions.TACTICAL_FAIRIES]: {
    view: viewObject.tfInfoMainView,
    isApart: true,
    open: path => ports.viewManage.loadBundle('tactical_fairies', path, view => view.show()),
  },
  [Functions.NIGHT_COPY]: { view: 'view/home/copy/copy_yyfx/copy_yyfx_view', open: filled() },
  [Functions.TOWER]: {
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
