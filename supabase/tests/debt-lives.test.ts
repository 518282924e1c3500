/*
 * Replays random debt histories on one shared database, one test per seed.
 */
import { test } from 'node:test';

import { db } from './fresh-database.ts';
import { live } from './debt-lives.ts';

// Each seed fixes its life's random draws, so a failure can be repeated.
for (const seed of [1, 3, 6, 16, 18, 27])
  test(`whatever somebody owes, repays and corrects, every figure agrees with its records (life ${seed})`, () =>
    live(db, seed, 200));
