import { spawn, type StdioOptions } from 'node:child_process';
import { once } from 'node:events';
import { join } from 'node:path';

/** Runs a program that the project brings along, and gives its exit code. */
export async function runTool(
  name: string,
  parameters: string[],
  stdio: StdioOptions = 'inherit',
): Promise<number> {
  const tool = spawn(join('node_modules', '.bin', name), parameters, {
    stdio,
    // On Windows the program is a script of the shell.
    shell: process.platform === 'win32',
  });
  const [code] = (await once(tool, 'exit')) as [number | null];
  return code ?? 1;
}
