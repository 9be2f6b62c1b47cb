import type { FastifyInstance } from 'fastify';
import type { Codes } from './account/codes.ts';
import type { Db } from './database.ts';
import type { Context, Handler } from './method.ts';
import type { Seeder } from './seeding/seeder.ts';
import type { Texts } from './texts.ts';
import type { UploadHandler } from './uploads/handler.ts';

/** What a folder adds to the server. Its `index.ts` exports one, and `subsystems.ts` lists it. */
export interface Subsystem {
  /** SQL that creates its tables. Columns are named as in the code; times are milliseconds. */
  readonly tables?: string;
  /** SQL that creates triggers on other subsystems' tables. It runs once all tables exist. */
  readonly triggers?: string;
  /** Adds its sample data to a new database. */
  seed?(seeder: Seeder): void;
  /** The subsystems whose sample data `seed` reads. */
  readonly seedAfter?: readonly Subsystem[];
  readonly methods?: readonly Handler[];
  readonly uploads?: readonly UploadHandler[];
  /** Registers HTTP routes other than method calls. */
  routes?(app: FastifyInstance, services: Services): void;
  /** Each does what is due at `context.now`. They run before every method call, so they must be cheap. */
  dueWork?: readonly ((context: Context) => void)[];
}

/** What lives as long as the server. */
export interface Services {
  readonly db: Db;
  readonly clock: { now(): Date };
  readonly texts: Texts;
  readonly codes: Codes;
}
