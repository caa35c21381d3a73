/*
 * Puts a `TiledMapView` on a bare part and gives it the map found under `src`; no size is set
 * here.
 */
import { element } from '../element';
import { needed, text } from '../kinds';
import { component, plain } from '../part';

export const tilemap = element({
  about: 'A map of its own file, whose outermost element is `map`. Give it the size of the map.',
  attributes: { src: needed(text) },
  build: ({ src }, _, around) =>
    plain('tilemap', {}, [{ ...component('TiledMapView'), assets: { map: around.asset('map', src) } }]),
});
