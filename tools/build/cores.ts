import { fork } from 'node:child_process';
import { once } from 'node:events';
import { availableParallelism } from 'node:os';
import { bundle } from '../bundled.ts';

/** Runs a function of a module with each of these lists of arguments, on all cores. Returns the results in order. */
export async function onAllCores<R>(module: string, name: string, jobs: readonly (readonly unknown[])[]): Promise<R[]> {
  if (!jobs.length) return [];
  const code = `
    import { ${name} as run } from './${module}';
    process.on('message', async (job) => {
      try {
        process.send({ answer: await run(...job) });
      } catch (fault) {
        process.send({ fault });
      }
    });
    // After the build has failed, nobody waits for an answer.
    for (const end of ['disconnect', 'error']) process.on(end, () => process.exit());`;
  const file = await bundle(`${module}.${name}`, code);
  const answers: R[] = [];
  const left = jobs.entries();
  const work = async () => {
    // A process, not a thread: Node sometimes crashes when a thread ends whose code is still being optimized.
    const worker = fork(file, { serialization: 'advanced' });
    worker.on('exit', () => worker.emit('message', { fault: new Error(`${module} stopped before it had finished.`) }));
    try {
      for (const [place, job] of left) {
        worker.send(job as unknown[]);
        const [{ answer, fault }] = await once(worker, 'message');
        if (fault) throw fault;
        answers[place] = answer;
      }
    } finally {
      worker.kill('SIGKILL');
    }
  };
  await Promise.all(Array.from({ length: Math.min(jobs.length, availableParallelism()) }, work));
  return answers;
}
