/** Every subsystem of the server, one line each. The exported name selects its random stream. */
export { account } from './account/index.ts';
export { browsing } from './classifieds/browse/index.ts';
export { classifieds } from './classifieds/index.ts';
export { posting } from './classifieds/post/index.ts';
export { connections } from './connections/index.ts';
export { recommenders } from './connections/recommenders/index.ts';
export { core } from './core/index.ts';
export { device } from './device/index.ts';
export { discovery } from './discovery/index.ts';
export { notifications } from './notifications/index.ts';
export { places } from './places/index.ts';
export { professions } from './professions/index.ts';
export { reviews } from './reviews/index.ts';
export { shell } from './shell/index.ts';
export { uploads } from './uploads/index.ts';
export { clients } from './workspace/clients/index.ts';
export { clientMessages } from './workspace/messages/index.ts';
