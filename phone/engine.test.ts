import assert from 'node:assert/strict';
import { spawnSync } from 'node:child_process';
import { test } from 'node:test';
import { exportedFile } from './phone';

const FOLDERS: Partial<Record<NodeJS.Platform, string>> = {
  linux: 'linux64-bin',
  darwin: 'osx-bin',
  win32: 'win64-bin',
};

test("the phone's engine takes the syntax of all scripts", () => {
  const compiler = `node_modules/hermes-compiler/hermesc/${FOLDERS[process.platform]}/hermesc`;
  // "-w" leaves out the warnings: every global that React Native makes is unknown to the compiler
  const { status, stderr } = spawnSync(compiler, ['-w', '-dump-sema', exportedFile()], {
    stdio: ['ignore', 'ignore', 'pipe'],
  });
  assert.equal(status, 0, String(stderr));
});
