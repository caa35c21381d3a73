import { heroPageDots } from '#features/skills/skill-dots';
import { type Dot, strongest } from '#state/dots';
import { playerData } from '#state/player-data';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';

/** Pages of the hero view. */
export const HeroPage = { career: 0, talent: 1, skill: 2, awaken: 3 } as const;
export type HeroPage = (typeof HeroPage)[keyof typeof HeroPage];

const hasStamp: Dot = () =>
  playerData.awakenData.getUnLockStampRedPoint() || playerData.awakenData.getAllStampUpLvRedPoint();

/** In their order: the function that each belongs to, and what waits there. */
const pages: { opens: FunctionOpenId; dot: Dot }[] = [
  { opens: Functions.CAREER, dot: () => playerData.awakenData.getCareerEvolveRedPoint() },
  { opens: Functions.TALENTS, dot: () => playerData.talant.isRedTitle() },
  { opens: Functions.SKILLS, dot: () => Object.values(heroPageDots()).some(Boolean) },
  { opens: Functions.AWAKENING, dot: hasStamp },
];

/** Tells the player why not, if he asks for the page. */
export const isPageOpen = (page: HeroPage, showTip = false): boolean =>
  sysData.sysFuncOpen.IsOpenFunction(pages[page]!.opens, showTip);

export const pageDot = (page: HeroPage): boolean | 'up' => isPageOpen(page) && (pages[page]!.dot() ?? false);

/** Skills have an entrance of their own, which shows their dot. */
export const heroDot = (): boolean | 'up' =>
  strongest([HeroPage.career, HeroPage.talent, HeroPage.awaken].map(pageDot));
