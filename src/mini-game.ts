import './host/mini-game-globals';
import { setBundleSource } from '#engine/bundle-source';
import { host } from '#host/current';
import { FEATURES, ProgramFiles } from '#host/program-files';
import { miniGameSurface } from '#painter/mini-game-surface';
import { startPainter } from '#painter/painter';
import { startClient } from './client';

const ADDRESS = /^https?:/;

const files = new ProgramFiles(host.package!);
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

void startClient(files.fetch(FEATURES));
