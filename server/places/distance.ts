import { METRES_PER_DEGREE } from '../../samples/town.ts';

const NORTH = `(latitude - @latitude) * ${METRES_PER_DEGREE}`;
const EAST = `(longitude - @longitude) * ${METRES_PER_DEGREE} * cos(radians(@latitude))`;

/**
 * SQL for the whole metres from `@latitude`, `@longitude` to a row's `latitude`, `longitude`; null when either place is
 * unknown. Plain arithmetic, since calling into JavaScript for each row takes several times as long.
 */
export const METRES_AWAY = `round(sqrt(${NORTH} * ${NORTH} + ${EAST} * ${EAST}))`;
