import { expect, test } from 'vitest';
import { ipAddresses } from '../../tools/start/phones.ts';

const place = (address: string, netmask = '255.255.255.0') =>
  ({ address, netmask, family: 'IPv4', internal: address === '127.0.0.1', mac: '', cidr: null }) as const;

test('of several networks the home network comes first', () => {
  const lo = [place('127.0.0.1', '255.0.0.0')];
  const docker0 = [place('172.17.0.1', '255.255.0.0')];
  const tunnel = [place('100.64.0.9', '255.255.255.255')];
  const wlan0 = [{ ...place('fe80::5'), family: 'IPv6', scopeid: 2 } as const, place('192.168.1.5')];
  expect(ipAddresses({ lo, docker0, tunnel, wlan0 })).toEqual(['192.168.1.5', '172.17.0.1', '100.64.0.9']);
});
