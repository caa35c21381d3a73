import type { Outcome } from '#host/answer';
import type { ContactButton } from '#host/services';
import { settings } from '#settings';
import type { Fields, RoadAnswer } from './records';

interface SdkEndpoints {
  domain: string;
  member_api: string;
  game_api: string;
  data_api: string;
  pay_api: string;
  /** Picture of the customer-service card. */
  kf_img: string;
  logs_api: string;
  ws_api: string;
}

interface AdvertData {
  weixinadinfo_id?: string;
  ad_id?: string;
  gdt_vid?: string;
  ios_channel_ad_id?: string;
  clue_token?: string;
  landing_url?: string;
}

/** The advertising platform's client, as far as it offers each operation. */
export interface ConversionTracker {
  setOpenId?(openId: string): void;
  reportRegistration?(): void;
  reportPurchase?(amount: number): void;
  reportRoleCreation?(name: string): void;
  reportTutorial?(): void;
  track?(action: string, parameters: Fields): void;
}

export interface TrackerOptions {
  actionSetId: number;
  secretKey: string;
  appId: string;
}

export interface GiftPlugin {
  canIUse(name: string): boolean;
  createPopupActivity(): GiftPopup;
}

export interface GiftPopup {
  checkPermission(outcome: Outcome<{ permitted?: boolean }>): void;
  /** Answers with the bought product as JSON text. */
  show(
    sale: { offerId: unknown; exchangeRate: unknown; levelList: unknown[]; zoneId: unknown } & Outcome<{
      paymentInfo?: string;
    }>,
  ): void;
}

export type Task = () => Promise<void>;

export interface Member {
  endpoints: SdkEndpoints;
  advertData: AdvertData;
  /** What another program handed over when it opened this one. */
  start_extra: unknown;
  clientIsCloseConfig: RoadAnswer;
  kf_config?: { kf_type: number };
  contactButton?: ContactButton;
  showTurningIcon?: () => void;
  /** How often a gift notice has been sent again in this run, by order number. */
  requestRNums: Record<string, number>;
  /** Levels worth a report, by the report's type. */
  reportConfig: Fields;
  conversionTracker: ConversionTracker;
  trackerKnowsPlayer: boolean;
  /** Who has logged in during this run. */
  player?: { openId: string; userId: unknown; isNew: boolean };
  queue: { tasks: Task[]; busy: boolean };
  /** When the host was asked to open them, in milliseconds, by the order's number. */
  payWindows: Map<string, number>;
  /** The latest question about an order that may be unpaid. */
  balanceQuery?: Promise<unknown>;
  /** Payment notices since the last that was accepted. */
  failedNotices: number;
  /** The host's plug-in that sells gift packs, once it has started. */
  giftPlugin?: GiftPlugin;
}

/** What the member layer holds for the run; the rest is in the host's storage. */
export const member: Member = freshMember();

/** As after a start of the program. */
export function resetMember(): void {
  for (const key of Object.keys(member)) delete member[key as keyof Member];
  Object.assign(member, freshMember());
}

function freshMember(): Member {
  return {
    endpoints: endpointsOf(1),
    advertData: {},
    start_extra: undefined,
    clientIsCloseConfig: {},
    requestRNums: {},
    reportConfig: {},
    conversionTracker: {},
    trackerKnowsPlayer: false,
    queue: { tasks: [], busy: false },
    payWindows: new Map(),
    failedNotices: 0,
  };
}

export function endpointsOf(companyId: number): SdkEndpoints {
  const { companies, logHosts } = settings.maker;
  const { domain, socket } = companies[companyId - 1] ?? companies[0]!;
  return {
    domain,
    member_api: `https://member.${domain}`,
    game_api: `https://game.${domain}/v1`,
    data_api: `https://data.${domain}`,
    pay_api: `https://pay.${domain}`,
    kf_img: filePicture(domain, 'min_game.jpeg'),
    logs_api: `https://${companyId === 1 ? logHosts.first : logHosts.others}`,
    ws_api: `wss://${socket}/mini`,
  };
}

/** The time in the address keeps the host from showing an old copy. */
export function filePicture(domain: string, name: string): string {
  return `https://file.${domain}/mini_game/${name}?t=${Date.now()}`;
}
