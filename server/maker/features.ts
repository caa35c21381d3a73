/*
 * Answers calls by path, mostly with a fixed agreement: `replyTo` has already put the body into
 * `maker.reports`, so a reporting route has nothing left to store. Only the client switch and the
 * word check read the maker's state.
 */
import { fields, text } from '#startup/sdk/records';
import { agreed, type MakerRoutes, refusedWith } from './state';

/** Reports, checks and the small services. */
export const featureRoutes: MakerRoutes = {
  '/v1/miniGameApi/miniGameType': () =>
    agreed({ type: 1, wx_source_id: '2001', wx_secret_key: 'tracker-key' }),
  '/v1/game/sdk/miniGameOnlineSwitch': maker => agreed(maker.clientSwitch),
  '/v1/miniGameWeb/shareGameInfo': () => agreed({ title: '一起来冒险', image: 'share.png', summary: '' }),
  '/v1/miniGame/mediaCheckAsync': () => agreed(),
  '/v1/miniGame/msgSecCheckData'(maker, body) {
    const content = text(fields(body.verify).content);
    // One forbidden word anywhere in the text is enough, and with an empty list everything passes.
    return maker.forbiddenWords.some(word => content.includes(word)) ? refusedWith('内容违规') : agreed();
  },
  '/v1/activity/info': () => agreed(),
  '/v1/activity/originInfo': () => agreed(),
  '/v2/appDevice/getClickData': () => agreed(),
  '/v2/appDevice/reportGameData': () => agreed(),
  '/v2/appDevice/miniGameRoleInfo': () => agreed(),
  '/v2/appDevice/attribution': () => agreed(),
  '/v1/data/statisticRoleInfo': () => agreed(),
};
