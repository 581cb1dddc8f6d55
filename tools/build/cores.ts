import { once } from 'node:events';
import { availableParallelism } from 'node:os';
import { pathToFileURL } from 'node:url';
import { Worker } from 'node:worker_threads';
import { bundle } from '../bundled.ts';

/** Runs a function of a module with each of these lists of arguments, on all cores. Returns the results in order. */
export async function onAllCores<R>(module: string, name: string, jobs: readonly (readonly unknown[])[]): Promise<R[]> {
  if (!jobs.length) return [];
  const code = `
    import { parentPort } from 'node:worker_threads';
    import { ${name} as run } from './${module}';
    parentPort.on('message', async (job) => {
      try {
        parentPort.postMessage({ answer: await run(...job) });
      } catch (fault) {
        parentPort.postMessage({ fault });
      }
    });`;
  const file = pathToFileURL(await bundle(`${module}.${name}`, code));
  const answers: R[] = [];
  const left = jobs.entries();
  const work = async () => {
    const worker = new Worker(file);
    try {
      for (const [place, job] of left) {
        worker.postMessage(job);
        const [{ answer, fault }] = await once(worker, 'message');
        if (fault) throw fault;
        answers[place] = answer;
      }
    } finally {
      await worker.terminate();
    }
  };
  await Promise.all(Array.from({ length: Math.min(jobs.length, availableParallelism()) }, work));
  return answers;
}
