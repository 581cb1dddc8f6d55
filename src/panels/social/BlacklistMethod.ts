import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { fill, nothing, PanelMethod, snug } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { entry, type FocusItem, rowEntry, spoken, text } from '../../core/words.ts';
import { escapeText } from '../../engine/index.ts';
import { MOST_BLOCKED } from '../../rules/friends.ts';
import { framePicture, headPicture, playerSpoken, visitText } from './players.ts';

export class BlacklistMethod extends PanelMethod {
  static initUI(root: RootOf<'Blacklist'>): void {
    const players = game.FriendManager.getBlacklist();
    fill(root, {
      'Blacklist.ListCount.Label': text(Show.blockedCount, players.length, MOST_BLOCKED),
      'Blacklist.List_1': players.map((player) => ({
        Name: escapeText(player.name),
        Level: text(Show.playerLevel, player.level),
        Head: framePicture(player),
        'Head.Image': headPicture(player),
        'Head.Level': String(player.level),
        Des: visitText(player),
        data: player,
      })),
      ...nothing('Blacklist.Nothing', players.length ? '' : text(Show.nobodyBlocked)),
    });
    const box = root.find('Blacklist');
    snug(box, players.length ? 'List_1' : 'Nothing');
    fill(root, { BackButton: { layout: { centerX: box.width / 2 - 28, centerY: 8 - box.height / 2 } } });
  }

  static initFirstListByA11y(): FocusItem[] {
    const players = game.FriendManager.getBlacklist();
    if (!players.length) return [entry('ListCount', spoken(Say.nobodyBlocked))];
    return players.map((player, index) => ({
      ...rowEntry('Button_List_1', index, player, playerSpoken(player), spoken(Say.tapToUnblock)),
      about: player.roleId,
    }));
  }
}
