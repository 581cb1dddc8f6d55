import { expect, test } from 'vitest';
import { reasons } from '../../server/turn/refusal.ts';
import { CHENGDU } from '../harness/things.ts';
import { DAY } from '../harness/time.ts';
import { Machine } from './client.ts';

const QINGYANG = 510105;

test('only the home city has districts, and moving away clears the district', async () => {
  const machine = new Machine();
  await machine.login('ann');
  const client = await machine.enter('ann');
  const move = async (to: { city_id?: number; region_id?: number }) => {
    await client.ask('C2S_UpdateLocation', to);
    const { city_id, region_id } = client.got('S2C_UpdateLocation') ?? {};
    return client.refusal ?? [city_id, region_id];
  };
  expect(await move({ region_id: QINGYANG })).toBe(reasons['not there']);
  expect(await move({ city_id: QINGYANG })).toBe(reasons['not there']);
  expect(await move({ city_id: CHENGDU })).toEqual([CHENGDU, 0]);
  expect(await move({ region_id: CHENGDU })).toBe(reasons['not there']);
  expect(await move({ region_id: QINGYANG })).toEqual([CHENGDU, QINGYANG]);
  expect(await move({ city_id: 840 })).toEqual([840, 0]);
  expect(client.got('S2C_ChangePackageInfo')?.currency_list).toEqual([{ currency_id: 104, currency_count: 240 }]);
});

test('a name can be changed once a week', async () => {
  const machine = new Machine();
  await machine.login('ann');
  let client = await machine.enter('ann');
  expect(await client.ask('C2S_ChangeName', { name: 'Anna' })).toContain('S2C_ChangeName');
  await machine.time.advance(7 * DAY - 2000);
  client = await machine.enter('ann');
  await client.ask('C2S_ChangeName', { name: 'Annie' });
  expect(client.refusal).toBe(reasons['not ready']);
  await machine.time.advance(3000);
  expect(await client.ask('C2S_ChangeName', { name: 'Annie' })).toContain('S2C_ChangeName');
});
