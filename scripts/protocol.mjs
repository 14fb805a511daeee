// Generates the printer protocol's types from proto/: node scripts/protocol.mjs [folder, default src/protocol]
import { execFileSync } from 'node:child_process';
import { rmSync } from 'node:fs';
import { delimiter, join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));
/**
 * Made absolute from the caller's directory, because buf runs in the root.
 */
const folder = resolve(process.argv[2] ?? join(root, 'src/protocol'));
const binaries = join(root, 'node_modules/.bin');

// Types whose source has gone from proto/ would otherwise stay behind.
rmSync(join(folder, 'velmarin'), { recursive: true, force: true });
// The local binaries come first on the path, so buf finds plugins installed there.
execFileSync(join(binaries, 'buf'), ['generate', '--output', folder], {
  cwd: root,
  env: { ...process.env, PATH: `${binaries}${delimiter}${process.env.PATH}` },
  stdio: 'inherit',
});
