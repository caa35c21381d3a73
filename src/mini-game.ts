import './host/mini-game-globals';
import { type BundleSource, setBundleSource } from '#engine/bundle-source';
import { game } from '#engine/game';
import { host } from '#host/current';
import { ProgramFiles } from '#host/program-files';
import { startClient } from './client';

const files = new ProgramFiles(host.package!);

const source: BundleSource = {
  async json(file) {
    if (!/^https?:/.test(file)) return files.json(file);
    const answer = await host.network.request({ method: 'GET', url: file });
    if (!answer.ok) throw new Error(`${file}: ${answer.error.errMsg}`);
    return JSON.parse(answer.value.body);
  },
  async picture() {
    return { width: 0, height: 0 };
  },
};

setBundleSource(source);
let last = Date.now();
const frame = () => {
  const now = Date.now();
  game.step((now - last) / 1000);
  last = now;
  requestAnimationFrame(frame);
};
frame();
void startClient();
