import { Component } from '#engine/component';
import { Prefab } from '#engine/prefab';
import { refs } from '#engine/refs';

/** Loads with the home screen what it opens often: assets that a prefab names come before it is handed out. */
export class HomeRes extends Component {
  preload = refs(Prefab);
}
