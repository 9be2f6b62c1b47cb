/** Every method that the server answers. */
import type { Handler } from './method.ts';
import { account } from './methods/account.ts';
import { classifieds } from './methods/classifieds.ts';
import { connections } from './methods/connections.ts';
import { core } from './methods/core.ts';
import { device } from './methods/device.ts';
import { discovery } from './methods/discovery.ts';
import { notifications } from './methods/notifications.ts';
import { places } from './methods/places.ts';
import { shell } from './methods/shell.ts';

/**
 * Joins the lists of all groups into one flat list, in which each entry pairs a method with its
 * answer. A new group has to be imported and spread here to be part of it.
 */
export const handlers: Handler[] = [
  ...core,
  ...shell,
  ...device,
  ...places,
  ...account,
  ...discovery,
  ...connections,
  ...notifications,
  ...classifieds,
];
