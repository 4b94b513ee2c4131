import { spawnSync } from 'node:child_process';

/** Runs a command in this terminal. If it fails, it has said why, and this script ends with its exit code. */
export function run(command: string, options: string[], env = process.env): void {
  const { error, status } = spawnSync(command, options, {
    stdio: 'inherit',
    shell: process.platform === 'win32',
    env,
  });
  if (error) throw error;
  if (status !== 0) process.exit(status ?? 1);
}
