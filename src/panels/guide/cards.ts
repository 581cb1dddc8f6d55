import { Direction } from '../../core/Direction.ts';
import type { List } from '../../engine/index.ts';
import type { Scene } from './Scene.ts';
import { CHESTNUT } from './town.ts';

/** The player looks for a new card. */
export const cardList: Scene = {
  open(guide) {
    if (guide.step !== 10039 && guide.step !== 10040) return;
    if (guide.byEar) guide.say();
    else guide.tips();
    const list = guide.ctrl.panel.find<List>('List.List_2');
    guide.point(list?.cellAt(list.array.findIndex(({ data }) => data.id === CHESTNUT)));
  },

  /** The panel says the new step once its new list is ready. */
  click(guide, { name, index, record }) {
    const isTab = name === 'Button_List_1' && index === 0;
    const isCard = name === 'Button_List_2' && record?.id === CHESTNUT;
    if (!(isTab && guide.at(10039)) && !(isCard && guide.at(10040))) return undefined;
    guide.next();
    if (isCard) guide.hide();
    return false;
  },
};

/** A new card joins the player. */
export const cardInfo: Scene = {
  open(guide) {
    if (guide.step === 10043) return guide.tellLast(-3);
    if (guide.step !== 10041 && guide.step !== 10042) return;
    if (guide.byEar) guide.say();
    else guide.tips();
    guide.point('Info.Box_2.RecruitBtn');
  },

  click(guide, { name, index, event }) {
    if (name === 'CloseBtn' || name === 'SpeakGainBtn') return false;
    if (event === 'Recruit_Result' && guide.step === 10042) {
      guide.goOn();
      guide.store(-3);
      guide.tellLast(-3);
      return true;
    }
    if (guide.step === 10043) {
      guide.stop(-3);
      return name !== 'BackButton';
    }
    if (name === 'Button_List_1' && index === 0 && guide.at(10041)) {
      guide.next();
      return false;
    }
    if (name !== 'RecruitBtn' || !guide.at(10042)) return undefined;
    guide.hide();
    return false;
  },

  /** In play by sight the player can't turn to another card. In play by ear a swipe closes the welcome. */
  swipe(guide, direction) {
    if (!guide.byEar) return true;
    const isWelcome = guide.ctrl.curButtonList[0]?.gameObj.name === 'SpeakGainBtn';
    if (!isWelcome || direction === Direction.Up) return isWelcome ? false : undefined;
    guide.ctrl.refuseSwipe();
    guide.sayFocus();
    return true;
  },
};
