import { game } from '../../core/game.ts';
import { fill, PanelMethod } from '../../core/PanelMethod.ts';
import { PrefabsConfig } from '../../core/resourceLists.ts';
import { uiPicture } from '../../core/uiPicture.ts';
import { entry, type FocusItem, nameOf, spoken } from '../../core/words.ts';
import { type Label, make, type Node, type NodeSpec } from '../../engine/index.ts';
import { getListByRewardInfo } from '../../managers/items/itemLists.ts';
import type { S2C_BountyTaskResults } from '../../net/proto.gen.ts';
import { artOf, exactCount } from '../shared/thing.ts';
import { type Story, storiesOf } from './bountyStories.ts';
import { promisedBy, type Task } from './bountyTasks.ts';

/** The room around the text in a box of the story, and the distance of its ruled lines. */
const AROUND = 333;
const PITCH = 48;

/** Marks for differences from the promised reward, in "ResourceUI". */
const MORE = 10903;
const LESS = 10948;
const NOT_PROMISED = 11118;

/** Draws what happened on a task and what it has brought, and makes the spoken entries. */
export class BountyResultsMethod extends PanelMethod {
  static initReward(root: Node, result: S2C_BountyTaskResults, task: Task): void {
    const page = root.find('OrderReward') as Node;
    BountyResultsMethod.refreshRewardDesUI(page, storiesOf(result));
    fill(page, { 'ListReward.List': rewardCells(result, task) });
  }

  /** Puts the boxes one below the other. */
  static refreshRewardDesUI(page: Node, stories: readonly Story[]): void {
    const content = page.find('ContentPanel.ContentBox') as Node;
    for (const box of [...content.nodes]) box.destroy();
    const prefab = game.ResourceManager.getRes<NodeSpec>(PrefabsConfig.RewardDesBox) as NodeSpec;
    for (const { title, words, picture, isGood } of stories) {
      const box = content.add(make(prefab));
      fill(box, {
        Label: title,
        RewardDesc: words,
        RewardIcon: uiPicture(picture),
        Type0: { visible: isGood === false },
        Type1: { visible: isGood === true },
      });
      const { height } = box.find('RewardDesc') as Label;
      fill(box, { List: Array.from({ length: Math.ceil(height / PITCH) }, () => ({})) });
      box.height = height + AROUND;
    }
  }

  static initOrderRewardByA11y(result: S2C_BountyTaskResults): FocusItem[] {
    const stories = storiesOf(result).map(({ said }, i) => entry(`info${i + 1}Button`, said));
    const reward = game.ItemManager.getListTTSByRewardInfo(result.task_reward);
    return [...stories, entry('CityBtn', spoken(11384), reward, spoken(11385))];
  }
}

function rewardCells({ task_reward }: S2C_BountyTaskResults, task: Task): object[] {
  const promised = promisedBy(task);
  return (task_reward ? getListByRewardInfo(task_reward) : []).map((data) => {
    const before = promised.find(({ id }) => id === data.id)?.count;
    const change = before === undefined ? NOT_PROMISED : data.count > before ? MORE : data.count < before ? LESS : 0;
    return {
      ...artOf(data),
      Name: nameOf(data.table),
      Num: exactCount(data),
      Logo: { visible: change > 0, skin: uiPicture(change) },
      data,
    };
  });
}
