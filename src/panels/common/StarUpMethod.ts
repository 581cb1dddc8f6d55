import { game } from '../../core/game.ts';
import { Picture } from '../../core/named.gen.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import type { RootOf } from '../../core/screens.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { stageName } from '../../core/words.ts';
import type { CardRecord } from '../../managers/cards/CardManager.ts';
import { drawStaffCard } from '../shared/staffCard.ts';

/** The height of the box around a skill's description, and its place below the names and without them. */
const AROUND = 60;
const BELOW_NAMES = 715;
const ALONE = 620;

/** The name of the stage that a card's star has reached. */
export const starName = ({ star, id }: CardRecord): string => stageName(game.CardManager.getStarTable(star, id).nameId);

const starSkill = ({ id, level, star }: CardRecord) => game.CardManager.getCardCurrentSkill(id, level, star).at(-1);

export class StarUpMethod extends PanelMethod {
  static initUI(root: RootOf<'StarUp'>, before: CardRecord, after: CardRecord): void {
    const box = root.find('StarUp');
    const names = [starName(before), starName(after)] as const;
    const skill = starSkill(after);
    const isRenamed = names[0] !== names[1];
    drawStaffCard(box.find('Card'), after.table, false, 'Frame');
    fill(box, {
      Light: uiPicture(Picture.rays),
      'Bg_1.Score_1': before.score,
      'Bg_1.Score_2': after.score,
      Bg_2: { visible: isRenamed },
      'Bg_2.Name_1': names[0],
      'Bg_2.Name_2': names[1],
      'Bg_3.Skill': skill?.name ?? '',
      'Bg_3.Skill.Logo.New': { visible: skill?.name !== starSkill(before)?.name },
      'Bg_3.Desc': skill?.desc ?? '',
    });
    fill(box, {
      Bg_3: { height: box.find('Bg_3.Desc').height + AROUND, y: isRenamed ? BELOW_NAMES : ALONE },
    });
  }
}
