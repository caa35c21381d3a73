import './host/fill-gaps';
import { setBundleSource } from '#engine/bundle-source';
import { host } from '#host/current';
import { FEATURES, ProgramFiles } from '#host/program-files';
import { miniGameSurface } from '#painter/mini-game-surface';
import { startPainter } from '#painter/painter';
import { overallEventTarget } from '#state/overall-event-target';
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

/** Hosts play files alone. What was played before goes. */
async function fileOf(sound: Uint8Array): Promise<string> {
  const { userFolder, removeFolder, makeFolder, write } = host.files!;
  const folder = `${userFolder}/voice`;
  await removeFolder(folder);
  await makeFolder(folder);
  // Under a new name, as the host may know the old one's sound.
  const path = `${folder}/${Date.now()}.wav`;
  const answer = await write(path, sound);
  if (!answer.ok) throw new Error(`${path}: ${answer.error.errMsg}`);
  return path;
}

const files = new ProgramFiles(host.package!, askForNetwork);
const painter = startPainter(
  miniGameSurface({
    stage: host.stage!,
    size: () => host.device.info(),
    async pathOf(source) {
      if (typeof source !== 'string') return fileOf(source);
      return ADDRESS.test(source) ? source : files.pathOf(source);
    },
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
overallEventTarget.on('ViewObjectShow', view => {
  if (view === 'homeView') void files.fetchRest('resources');
});
