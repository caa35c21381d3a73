import './host/fill-gaps';
import { setBundleSource } from '#engine/bundle-source';
import { host } from '#host/current';
import { FEATURES, ProgramFiles } from '#host/program-files';
import { miniGameSurface } from '#painter/mini-game-surface';
import { startPainter } from '#painter/painter';
import { viewManage } from '#ui/views/view-manage';
import { startClient } from './client';

const ADDRESS = /^https?:/;

let question: Promise<unknown> | undefined;

/** There is no game without what the home screen needs. Of what is missing later, only that does not open. */
async function askForNetwork(): Promise<boolean> {
  if (viewManage?.homeTime) return false;
  // Several parts may fail together.
  question ??= host.dialogs!.ask({
    content: '游戏资源载入失败，请检查网络后重试',
    confirmText: '重试',
    showCancel: false,
  });
  await question;
  question = undefined;
  return true;
}

const files = new ProgramFiles(host.package!, askForNetwork);
const painter = startPainter(
  miniGameSurface({
    stage: host.stage!,
    size: () => host.device.info(),
    pathOf: async source => (ADDRESS.test(source) ? source : files.pathOf(source)),
  }),
);

setBundleSource({
  async json(file) {
    if (!ADDRESS.test(file)) return files.json(file);
    const answer = await host.network.request({ method: 'GET', url: file });
    if (!answer.ok) throw new Error(`${file}: ${answer.error.errMsg}`);
    return JSON.parse(answer.value.body);
  },
  picture: painter.loadPicture,
});

// The part that the first picture needs has the network to itself.
void startClient(files.fetch('resources').then(() => files.fetch(FEATURES)));
