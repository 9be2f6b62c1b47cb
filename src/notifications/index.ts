import { lazily, type Registered, register } from '../core/operations.ts';

const operations = {
  ...lazily(() => import('./bell.ts'), 'NvgteToNtfcnsScreen'),
};

register(operations);

declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
