/*
 * Turns a login code into a member and keeps him in `maker.members` by open id, so that a later
 * login with the same code finds the same ids and token. The channel's account is worked out from
 * the user id in the request alone, without a look at the members.
 */
import { fields, text } from '#startup/sdk/records';
import { agreed, type Maker, type MakerMember, type MakerRoutes, refusedWith } from './state';

/** The member layer's login, and the channel layer's account of it. */
export const memberRoutes: MakerRoutes = {
  '/v2/oauth/virtualCode': maker =>
    agreed({
      virtual_code: `device-${maker.reports.length + 1}`,
      report_config: { 1: ['10', '20', '30'], 2: ['5', '10'] },
    }),

  '/v2/oauth/thirdOpenAuthorize'(maker, body) {
    const code = text(fields(body.verify).code);
    if (!code.startsWith('code-')) return refusedWith('登录失败');
    // The open id is what follows the first prefix: `code-ann` gives `ann`.
    const open_id = code.replace(/^code-/, '');
    // Looked up before `join` adds him, since `is_new` must tell how it was before this login.
    const known = maker.members.get(open_id);
    const member = known ?? join(maker, open_id);
    return agreed({
      game_user: {
        game_user_id: member.game_user_id,
        plat_user_id: `p${member.game_user_id}`,
        prefix_user_id: '',
        game_origin_id: 1,
        created_at: '2024-01-01 00:00:00',
      },
      openid: open_id,
      wx_key: `key-${open_id}`,
      access_token: member.access_token,
      user_show_name: open_id,
      regex: [],
      is_pre_game: 0,
      bind_type: 0,
      is_new: !known,
      kf_type: 1,
    });
  },

  '/v2/oauth/userLoginLog': () => agreed(),
  '/v2/oauth/checkWechatShareInfo': () => agreed({ data: [] }),

  '/v1/data/statistic': (_maker, body) => {
    const { user_id } = fields(body.verify);
    return user_id ? agreed({ kelp_user_id: `kelp-${user_id}` }) : refusedWith('参数错误');
  },
};

function join(maker: Maker, open_id: string): MakerMember {
  // The first member gets 1001, the second 1002. The numbers stay unique as long as nobody is
  // removed from the map.
  const game_user_id = String(1001 + maker.members.size);
  const member = { game_user_id, open_id, access_token: `session-${game_user_id}` };
  maker.members.set(open_id, member);
  return member;
}
