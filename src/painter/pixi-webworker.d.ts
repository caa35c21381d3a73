/** Side effects alone; PixiJS has no types for it. */
declare module 'pixi.js/webworker';
