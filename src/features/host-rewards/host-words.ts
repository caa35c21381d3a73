import { host } from '#host/current';

/** WeChat has no side bar: there it is the player's own list of programs. */
export const inHostWords = (text: string): string =>
  host.kind === 'wechat' ? text.replace('侧边栏', '我的小程序') : text;
