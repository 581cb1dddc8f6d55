import { game } from '../../core/game.ts';
import type { Tables } from '../../core/tables.gen.ts';

export type Server = Tables['ServerInfoConfig'];

/** The servers in the player's list, including closed ones. */
export function listedServers(): Server[] {
  const { isTestPlatform } = game.LoginManager;
  return game.JsonTool.getExcelData('ServerInfoConfig').filter((row) => isTestPlatform || row.officialDisplay);
}

/** The server of the last visit, or else the newest open one. */
export function suggestedServer(): Server | undefined {
  const servers = listedServers();
  const { lastServerId } = game.LoginManager.getAccountInfo();
  const last = servers.find(({ serverId }) => serverId === lastServerId);
  if (last) return last;
  const open = servers.filter(({ serverOpenTime }) => serverOpenTime * 1000 <= game.ServerTimeManager.serverTime);
  return newest(open) ?? newest(servers);
}

const newest = (servers: readonly Server[]): Server | undefined =>
  [...servers].sort((a, b) => b.serverOpenTime - a.serverOpenTime)[0];

export const serverName = (server: Server): string => game.StringUtil.getString('Text', server.nameId);

/** Whether the account has begun a role there. */
export const hasRole = ({ serverId }: Server): boolean =>
  game.LoginManager.getAccountInfo().serverList.some(({ id }) => id === serverId);
