import { networkInterfaces } from 'node:os';
import { styleText } from 'node:util';
import { renderUnicodeCompact } from 'uqr';

/**
 * In the networks that a machine makes for its own guests its address ends with 1, and in a tunnel it is alone. No
 * phone is there.
 */
const isApart = ({ address, netmask }: { address: string; netmask: string }): boolean =>
  /\.1$|^169\.254\./.test(address) || netmask === '255.255.255.255';

/** This machine's IP addresses. A phone most likely finds it by the first one. */
export function ipAddresses(interfaces = networkInterfaces()): string[] {
  return Object.values(interfaces)
    .flatMap((places = []) => places)
    .filter(({ internal, family }) => !internal && family === 'IPv4')
    .sort((a, b) => Number(isApart(a)) - Number(isApart(b)))
    .map(({ address }) => address);
}

/** The lines of a QR code. All addresses have one size, and no terminal turns black into white. */
const codeOf = (address: string): string[] =>
  renderUnicodeCompact(address, { minVersion: 3, invert: true })
    .split('\n')
    .map((line) => styleText(['black', 'bgWhiteBright'], line));

/** Tells how a phone in the same network opens the page, and what that means. */
export function invitation(page: string, otherAddresses: readonly string[]): string {
  const sight = `${page}sight`;
  const ear = `${page}ear/ann`;
  const others = otherAddresses.length ? `, or write ${otherAddresses.join(' or ')} in place of the IP address` : '';
  const codes = codeOf(ear);
  return `
  On a phone in the same network:

  Play by sight  ${sight}
  Play by ear    ${ear}

  If the phone can't open them, allow Node in this machine's firewall${others}.
  The game asks for no password: while it runs, anybody in your network can play as anybody.

  By sight                           By ear
${codeOf(sight)
  .map((line, at) => `  ${line}    ${codes[at]}`)
  .join('\n')}
`;
}
