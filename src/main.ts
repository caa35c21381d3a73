import { setBundleSource } from '#engine/bundle-source';
import { browserSurface } from '#painter/browser-surface';
import { startPainter } from '#painter/painter';
import { startClient } from './client';

const ADDRESS = /^https?:/;

/** Bundles lie beside the page. */
const addressOf = (file: string) => (ADDRESS.test(file) ? file : `bundles/${file}`);

const painter = startPainter(browserSurface(addressOf));

setBundleSource({
  async json(file) {
    const answer = await fetch(addressOf(file));
    if (!answer.ok) throw new Error(`${file}: ${answer.status}`);
    return answer.json();
  },
  picture: painter.loadPicture,
});

// For the browser tests.
if (new URLSearchParams(location.search).has('probe')) await import('./debug/probe');

void startClient();
