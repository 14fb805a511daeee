// Refuses files of one folder that differ only in capitals: many disks take them, and what they import, for the same.
import { readdirSync } from 'node:fs';

const FOLDERS = ['src', 'localcloud', 'e2e', 'phone', 'bench', 'scripts', 'jest', 'docs', 'assets', 'proto'];

/** What an import of the file says: it names neither the extension nor the platform. */
const importName = (file) => file.replace(/(\.(web|jest))?\.\w+$/, '');

const seen = new Map();
const clashes = new Set();
for (const folder of FOLDERS) {
  for (const entry of readdirSync(folder, { recursive: true, withFileTypes: true })) {
    if (entry.isDirectory() || entry.parentPath.includes('node_modules')) continue;
    const name = `${entry.parentPath}/${importName(entry.name)}`;
    const other = seen.get(name.toLowerCase()) ?? name;
    if (other !== name) clashes.add(`${other} and ${name} differ only in capitals`);
    seen.set(name.toLowerCase(), other);
  }
}
for (const clash of clashes) console.error(clash);
process.exitCode = clashes.size > 0 ? 1 : 0;
