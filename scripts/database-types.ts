// Writes src/core/database.types.ts from the migrations.
import { writeFileSync } from 'node:fs';

import { databaseTypes, startPostgres } from '../supabase/tests/postgres.ts';

const postgres = await startPostgres();
// The migrations go in before the types are read, and the database stops even if either step
// throws.
try {
  await postgres.supabase('db', 'push', '--yes');
  writeFileSync('src/core/database.types.ts', await databaseTypes(postgres));
} finally {
  await postgres.stop();
}
