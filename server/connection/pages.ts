/** What the start screen links to, each with a way back to the game. The real texts belong to whoever runs the game. */
const texts: Record<string, { title: string; lines: string[] }> = {
  'yhfwxy.html': {
    title: '用户手册',
    lines: [
      '欢迎来到《星野》。进入游戏前，请阅读以下内容。',
      '一、账号由您本人使用和保管。请勿转让、出租或出借账号。',
      '二、请与其他冒险者友好相处：不发布违法、辱骂或广告内容，不使用外挂或利用漏洞获利。',
      '三、游戏中的道具和货币仅供在游戏内使用，不能兑换为现金。',
      '四、未成年人请在监护人的陪同下阅读本手册，并合理安排游戏时间。',
      '五、违反以上约定的账号可能会被限制聊天或登录。',
    ],
  },
  'r.html': {
    title: '隐私协议',
    lines: [
      '我们只保存游戏所需的信息：',
      '一、您的账号、角色和游戏进度，用于在您下次登录时恢复游戏。',
      '二、您发送的聊天、语音和信件，用于转达给其他冒险者。',
      '三、充值记录，用于发放您购买的商品。',
      '这些信息保存在游戏服务器上，不会用于其他用途。',
    ],
  },
};

const style = `
  body { margin: 0; padding: 24px; background: #1d2440; font: 18px/1.7 sans-serif; color: #5b3a20; }
  main { max-width: 640px; margin: auto; padding: 24px; background: #fdf1d8; border: 4px solid #7a4a25; border-radius: 22px; }
  h1 { margin: 0 0 12px; font-size: 26px; text-align: center; }
  a { display: block; margin: 28px auto 0; width: 200px; padding: 12px; border-radius: 18px; text-align: center;
      text-decoration: none; font-weight: bold; color: #5b3a20; background: linear-gradient(#ffd65a, #f7a823); }`;

/** The page at an address below the web server's, if there is one. */
export function pageAt(url: string): string | undefined {
  const text = Object.entries(texts).find(([name]) => url === `/${name}`)?.[1];
  return (
    text &&
    `<!doctype html>
<html lang="zh-CN">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${text.title}</title>
<style>${style}</style>
<main>
<h1>${text.title}</h1>
${text.lines.map(line => `<p>${line}</p>`).join('\n')}
<a href="/" onclick="if (history.length > 1) { history.back(); return false }">返回游戏</a>
</main>
</html>`
  );
}
