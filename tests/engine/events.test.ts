import { expect, test } from 'vitest';
import { Events, pool } from '../../src/engine/index.ts';

test('a listener that is added during an event misses it, and one that is removed is not called any more', () => {
  const events = new Events();
  const heard: string[] = [];
  const late = () => heard.push('late');
  const leaving = () => heard.push('leaving');
  events.on('coins', (amount: number) => {
    heard.push(`first ${amount}`);
    events.on('coins', late);
    events.off('coins', leaving);
  });
  events.on('coins', leaving);
  events.raise('coins', 5);
  expect(heard).toEqual(['first 5']);
  events.raise('coins', 6);
  expect(heard).toEqual(['first 5', 'first 6', 'late']);
});

test('the same owner and function subscribe only once, and an owner can remove all its listeners', () => {
  const events = new Events();
  const heard: string[] = [];
  const hear = function (this: { name: string }) {
    heard.push(this.name);
  };
  const [a, b, c] = [{ name: 'a' }, { name: 'b' }, { name: 'c' }];
  for (const owner of [a, a, b]) events.on('coins', hear, owner);
  events.once('coins', hear, c);
  events.raise('coins');
  expect(heard.splice(0).sort()).toEqual(['a', 'b', 'c']);
  events.offAll(a);
  events.raise('coins');
  expect(heard).toEqual(['b']);
});

test('a pool hands out each returned object once', () => {
  const spark = {};
  pool.give('spark', spark);
  pool.give('spark', spark);
  expect(pool.take('star', () => 'new star')).toBe('new star');
  expect(pool.take('spark', () => 'new spark')).toBe(spark);
  expect(pool.take('spark', () => 'new spark')).toBe('new spark');
});
