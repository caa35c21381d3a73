import './host/fill-gaps';
import { application } from '#engine/application';
import { setBundleSource } from '#engine/bundle-source';
import { bundleOf } from '#engine/bundles';
import { browserSurface, endOffer } from '#painter/browser-surface';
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

application.development = import.meta.env.DEV;
const asked = new URLSearchParams(location.search);
// For the browser tests.
if (asked.has('probe')) (await import('./debug/probe')).startProbe(painter);
if (import.meta.env.DEV) void import('./debug/alt-click');
const view = import.meta.env.DEV ? asked.get('view') : null;
if (view !== null) (await import('./debug/look')).lookAt(view);

/** Larger than all that the start screen needs, which would wait for it on a slow network. */
const features = bundleOf('main')
  .load('prefab', 'mainScene')
  .then(() => import('./plug-features'));
void startClient(features).then(hasBegun => hasBegun && endOffer());
