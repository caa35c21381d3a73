/*
 * Maps five kinds of chat message to the wording of their cards and, for four of them, to what the
 * button does. `InvitationCard` reads the table; the functions below it carry out the clicks. They
 * turn away clicks that cannot be followed, and end in `leaveChatFor` when another screen has to
 * replace the chat. Only the invitation to a team copy may first have to ask the server.
 */
import type { ChatRecord } from '#messages/records/chat';
import type { CardData, CardOf } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import type { OpenedView } from '#state/ports';
import { BuyShareType, ChatMsgType } from '#state/public-def/chat';
import { FubenType } from '#state/public-def/copies';
import { CommonTeamType } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { openerOf } from '#state/tables/function-screens';
import { bossIsNear, getSecond } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { joinTeam } from './join-team';

const { ASK_HELP, COPY_INVITE, FAMILY_BOSS, GUILD_ASSIST, BUY } = ChatMsgType;

/** What a card with a button says and does. */
interface Invitation<Kind extends ChatMsgType> {
  icon: string;
  title: string;
  text(card: CardOf<Kind>): string;
  /** Server seconds after which nobody can follow it any more; 0 for never. */
  until?(card: CardOf<Kind>): number | undefined;
  button?: string;
  /**
   * `InvitationCard` shows the button only for kinds that have this.
   */
  accept?(card: CardOf<Kind>, record: ChatRecord): unknown;
}

/** The name of what was bought, by its id. */
const purchases: Readonly<Record<number, (id: number) => string | undefined>> = {
  [BuyShareType.FIRST_RECHAGE]: () => '首充礼包',
  [BuyShareType.WAR_ORDER]: id => sysData.sysActivity.activityConfigs.get(id)?.name,
  // An id leads to a list here, and its first row gives the name.
  [BuyShareType.FUND]: id => sysData.sysActRechargeGift.fundConfigs.get(id)?.[0]?.name1,
};

/** An invitation without a time stands for ever. */
export const isOver = (until = 0): boolean => until !== 0 && until <= getSecond();

/**
 * Spelled out key by key, so that the functions of each entry are checked against the card of
 * their own kind.
 */
export const invitations: {
  readonly [ASK_HELP]: Invitation<typeof ASK_HELP>;
  readonly [COPY_INVITE]: Invitation<typeof COPY_INVITE>;
  readonly [FAMILY_BOSS]: Invitation<typeof FAMILY_BOSS>;
  readonly [GUILD_ASSIST]: Invitation<typeof GUILD_ASSIST>;
  readonly [BUY]: Invitation<typeof BUY>;
} = {
  [ASK_HELP]: {
    icon: 'big/sos-button',
    title: '请求帮助',
    // `AT_MOUNT` is declared further down; that works because this runs only when a card is drawn,
    // after the module has loaded.
    text: ({ data }) =>
      data?.helpType === AT_MOUNT ? '练功时遇到麻烦，快来帮忙！' : '庄园来了小偷，快来帮忙！',
    until: ({ data }) => data?.expireTime,
    button: '帮助',
    accept: ({ data }, { fromId = 0, showInfo }) => data && onclickAskHelp(data, fromId, showInfo?.name),
  },
  [COPY_INVITE]: {
    icon: 'big/castle',
    title: '幽暗城池',
    // A card without data reads 第1层（1/3）.
    text: ({ data: { lv = 1, num = 1, maxNum = 3 } = {} }) => `第${lv}层（${num}/${maxNum}）`,
    until: ({ data }) => data?.expireTime,
    button: '加入',
    accept: ({ data }) => data && onclickGoInvaite(data),
  },
  [FAMILY_BOSS]: {
    icon: 'big/dragon',
    title: '公会讨伐',
    text: () => '讨伐已经开始，一起出战！',
    button: '前往',
    accept: () => leaveChatFor(() => sysData.sysFuncOpen.goHome(Functions.GUILD_BOSS)),
  },
  [GUILD_ASSIST]: {
    icon: 'big/shopping-bags',
    title: '公会砍价',
    text: () => '帮我砍一刀，大家都有份！',
    until: ({ data }) => data?.expireTime,
    button: '砍价',
    accept: () => leaveChatFor(() => sysData.sysFuncOpen.goHome(Functions.GUILD_BARGAIN)),
  },
  [BUY]: {
    icon: 'big/wrapped-gift',
    title: '购买分享',
    // A type that is not listed, or an id without a name in the tables, reads 获得了超值礼包.
    text: ({ buyData: { type = 0, id = 0 } = {} }) => `获得了${purchases[type]?.(id) ?? '超值礼包'}`,
  },
};

export type InvitationKind = keyof typeof invitations;

/** Of the calls for help: at a mount of the practice ground, else at the manor. */
const AT_MOUNT = 1;

/**
 * The order of the checks matters: a boss nearby or the player's own call ends it before expiry is
 * looked at, and only then does the kind of help choose the screen. `mount` gathers the remaining
 * fields, of which the id and uid are used.
 */
function onclickAskHelp(
  { helpType, expireTime, ...mount }: CardData<typeof ASK_HELP>,
  asker: number,
  name: string | undefined,
): unknown {
  const { sysFuncOpen } = sysData;
  if (bossIsNear('进行帮助') || asker === playerData.getPlayerId()) return undefined;
  if (isOver(expireTime)) viewManage.showTips('已过期');
  else if (helpType !== AT_MOUNT)
    leaveChatFor(() => sysFuncOpen.goHome(Functions.MANOR, { id: asker, name }));
  // Over the chat: the player may only want to look.
  // Also for who has no practice room yet.
  else if (mount.mountId) return openerOf(Functions.PRACTICE)?.({ uid: mount.mountUid, halo: mount.mountId });
  return undefined;
}

interface CopyTeamView extends OpenedView {
  init(copy: number, from: string): void;
}

/**
 * A view that exists already is only set up again; otherwise it is loaded, shown and then set up.
 * Nothing is loaded if `leaveChatFor` turns back.
 */
function openTeamCopy(): void {
  const open = viewManage.getViewByName<CopyTeamView>('CopyTeamView');
  leaveChatFor(() => {
    if (open) open.init(FubenType.team, 'chat');
    else
      viewManage.shortLoad(DRD.viewObject.copyTeamView, (view: CopyTeamView) => {
        view.show();
        view.init(FubenType.team, 'chat');
      });
  });
}

async function onclickGoInvaite({ teamId = 0, expireTime }: CardData<typeof COPY_INVITE>): Promise<void> {
  const { sysFuncOpen } = sysData;
  const { TeamCopy } = CommonTeamType;
  const own = playerData.teamData.getTeam(TeamCopy);
  if (bossIsNear('接受邀请')) return;
  if (isOver(expireTime)) viewManage.showTips('邀请已失效！');
  else if (!sysFuncOpen.IsOpenFunction(Functions.TEAM_COPY))
    viewManage.showTips(sysFuncOpen.getFuncOpenCfg(Functions.TEAM_COPY)?.openTips ?? '');
  else if (own) {
    // Who has a team never sends a request. With own team 7 and an invitation to 9 the tip
    // appears, with 7 it does not; the team screen opens either way.
    if (own.id !== teamId) viewManage.showTips('无法加入组队，请退出当前队伍！');
    openTeamCopy();
  } else if (await joinTeam(0, TeamCopy, teamId)) openTeamCopy();
}

/** Another screen takes the place of the chat. */
export function leaveChatFor(open: () => void): void {
  // Checked here too, as time may have passed since the click: `joinTeam` waits for the server
  // before the screen opens.
  if (bossIsNear('前往')) return;
  viewManage.getViewByName('ChatView')?.close();
  open();
}
