import { game } from '#engine/game';
console.log(game);
