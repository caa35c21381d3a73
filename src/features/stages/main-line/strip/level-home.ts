import { Component } from '#engine/component';

/** Marks the part of the home screen that the fight lies under. */
export class LevelHome extends Component {}
