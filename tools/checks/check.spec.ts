import { runCheck } from './check';

it.each([
  ['process.exit(0)', 0],
  ['process.exit(1)', 1],
  ['process.kill(process.pid)', 1],
])('counts a program that ends by %s as %i failures', async (script, failed) => {
  expect(await runCheck({ name: 'program', command: ['node', '-e', script] })).toMatchObject({ passed: 0, failed });
});
