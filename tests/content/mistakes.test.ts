import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import * as tables from '../../server/turn/tables.ts';
import { filesIn } from '../../tools/build/files.ts';
import { build } from '../../tools/build/tables.ts';

const root = mkdtempSync(join(tmpdir(), 'mistakes-'));
afterAll(() => rmSync(root, { recursive: true }));

/** The Swing Garden, and all other houses with a rank board. */
const SWINGS = 1045;
const ranked = tables.row('RankConf', 115).buildingIdList.filter((house) => house !== SWINGS);

/** The new cells of a row, by column; or nothing, which deletes the row. */
type Change = Readonly<Record<string, string>> | undefined;

/** Finds a row of the copied tables: its file, all lines there, and which of them it is. */
function find(table: string, id: number) {
  for (const file of filesIn(`${root}/in`).filter((file) => /(\w+)(\/\w+)?\.tsv$/.exec(file)?.[1] === table)) {
    const lines = readFileSync(file, 'utf8').split('\n');
    const names = lines[0]?.split('\t') ?? [];
    const at = lines.findIndex((line) => line.split('\t')[names.indexOf('id')] === `${id}`);
    if (at > 0) return { file, lines, names, at, place: `${file.slice(root.length + 4)}:${at + 1}` };
  }
  throw new Error(`${table} has no row ${id}`);
}

function change(table: string, id: number, cells: Change): string {
  const { file, lines, names, at, place } = find(table, id);
  const row = lines[at]?.split('\t') ?? [];
  for (const [name, cell] of Object.entries(cells ?? {})) {
    const i = names.includes(name) ? names.indexOf(name) : names.push(name) - 1;
    for (let j = row.length; j < i; j++) row[j] = '';
    row[i] = cell;
  }
  lines[0] = names.join('\t');
  // An empty line keeps the numbers of those below.
  lines[at] = cells ? row.join('\t') : '';
  writeFileSync(file, lines.join('\n'));
  return place;
}

/** Common mistakes, and how the build reports them. A missing row is reported at the row after it. */
const mistakes: [table: string, id: number, cells: Change, fault: string, at?: number, of?: string][] = [
  ['Text', 10002, { english: '"Fine, thanks"' }, 'english: a spreadsheet has added quotes'],
  ['Text', 10003, { tc: '好\u{1f600}' }, 'tc: the font lacks \u{1f600}'],
  ['Text', 10005, { english: 'Two\u200bwords' }, 'english: the font lacks U+200B'],
  ['Text', 10004, { portugal: '${1}', spain: '${1}' }, 'portugal, spain: must have the same placeholders'],
  [
    'MainTaskCfg',
    1000004,
    { rewardCount: '-5' },
    'rewardCount: "-5" isn\'t a list in which each entry is a whole number of at least 1',
  ],
  ['GoodsCfg', 101001, { costCount: '-5' }, 'costCount: "-5" isn\'t'],
  ['GoodsCfg', 101002, { costType: '', costId: '', costCount: '' }, 'costType: is empty; it must be a list'],
  ['GoodsCfg', 101003, { costCount: '0.5' }, 'costCount: "0.5" isn\'t'],
  [
    'RankConf',
    115,
    { buildingIdList: `${ranked}` },
    `afkRewardType: is never paid, because no buildingIdList in RankConf contains ${SWINGS}`,
    1045001,
    'BuildingLevel',
  ],
  ['RecipeCfg', 210024, { level: '12' }, 'level: asks for 12, but the highest possible is 11'],
  ['RoleLevelCfg', 6, undefined, 'id: 6 is missing before 7', 7],
  ['RoleLevelCfg', 20, { needExp: '5' }, 'needExp: 5 must be more than the'],
  ['BuildingLevel', 1008002, undefined, 'id: 1008002 is missing before 1008003', 1008003],
  ['BuildingLevel', 1006001, undefined, 'id: BuildingLevel has no row 1006001', 1006, 'Building'],
  ['CardLevel', 1001002, undefined, 'level: 2 is missing before 3', 1001003],
  ['Building', 1009, { time: '-60' }, 'time: "-60" isn\'t a whole number of at least 0'],
  ['Building', 1010, { type: '9' }, 'type: "9" isn\'t a whole number from 1 to 4'],
  ['Building', 1011, { width: '0' }, 'width: "0" isn\'t a whole number of at least 1'],
  ['Building', 1012, { width: '12', height: '12' }, 'width: no plot of the town has room for 12 × 12 cells'],
  ['BuildingInit', 1002, { x: '14', y: '30' }, 'x: building 1003 at 14,30 overlaps building 1002', 1003],
  ['BuildingInit', 1004, { x: '90' }, 'x: building 1004 at 90,30 reaches beyond the land'],
  ['PlotDialogue', 1100010, { nextTarget: '1100010' }, 'nextTarget: 1100010 leads back to itself'],
  [
    'PlotDialogue',
    1100012,
    { nextTarget: '' },
    'nextTarget: is empty; it must be a list in which each entry is the id of a row',
  ],
  ['PlotDialogue', 1100042, { nextTarget: '1100043' }, 'nextTarget: has 1 entry, but optId has 2'],
  [
    'LimitLottery',
    101,
    { limitlotterypoolWeight: '50,250,150,750,1200,1400,1500,1200,900,900,900,700' },
    'limitlotterypoolWeight: adds up to 9900, not 10000',
  ],
  ['DropRewardCfg', 201001, { weightRewardProbability: '0,0,0' }, 'weightRewardProbability: "0,0,0" isn\'t'],
  ['DropRewardCfg', 202001, { randomRewardProbability: '20000,1' }, 'randomRewardProbability: "20000,1" isn\'t'],
  ['DropRewardCfg', 203001, { selectCount: '5' }, 'selectCount: is 5, but selectRewardType has 4 entries'],
  ['ShopCfg', 201, { st: '1773936000000' }, 'st: "1773936000000" isn\'t a time in Unix seconds'],
  ['ShopCfg', 202, { et: '1773936000' }, "et: isn't later than st"],
  [
    'TerrainUnlock',
    1003,
    { unlockList: '10,16,19' },
    'unlockList: "10,16,19" isn\'t a list in which each entry is x and y of two corners',
  ],
  ['TerrainUnlock', 1006, undefined, 'id: 1006 is missing before 1007', 1007],
  ['MainTaskCfg', 1000010, { taskType: '999' }, 'taskType: there is no goal 999'],
  ['MainTaskCfg', 1000020, undefined, 'id: 1000020 is missing before 1000021', 1000021],
  ['GoodsCfg', 103002, { nextGoodId: '103001' }, 'nextGoodId: 103001 leads back to itself', 103001],
  [
    'CareerLevel',
    1002,
    { functionType: '21', functionParam1: '1001', functionParam2: '' },
    'functionType: condition 21 has no',
  ],
  ['CardLevel', 1002002, { level: 'two' }, 'level: "two" isn\'t a whole number of at least 0'],
  ['ItemCfg', 101001, { maxCount: '0' }, 'maxCount: "0" isn\'t'],
  ['ItemCfg', 101002, { quality: '9' }, 'quality: "9" isn\'t a whole number from 1 to 7'],
  ['ItemCfg', 101003, { itemType: '999' }, 'itemType: no tab in TabType shows the category 999'],
  ['ItemCfg', 101004, { sellPriceCount: '' }, 'sellPriceCount: is empty, so players who sell it get nothing'],
  ['ItemCfg', 101005, { canUse: '1' }, 'dropId: is empty, so players who use it get nothing'],
  [
    'SaleShopCfg',
    5,
    undefined,
    "itemId: no row of SaleShopCfg has the itemId 102007, so the stall doesn't take it",
    102007,
    'ProductsCostCfg',
  ],
  ['Building', 1043, { careerId: '' }, 'careerId: is empty, so nobody can build it'],
  [
    'BuildingProduceLine',
    102801,
    { maxQueue: '4' },
    'maxQueue: BuildingProduceQueue has no price for place 4 of line 102801',
  ],
  ['Building', 1028, { productList: '' }, 'productList: is empty, but a building of type 1 must make something'],
  [
    'BuildingLevel',
    1009001,
    { costType: '', costId: '', costCount: '' },
    'costType: is empty, so the next level is free',
  ],
  ['EnergySupplement', 1, { rewardCount: '' }, 'rewardCount: is empty; it must be a list'],
  ['SignInSeven', 4, undefined, 'id: 4 is missing', 1],
  ['BountyTask', 2, { levelRange: '12,19' }, 'levelRange: no row covers level 10', 1],
  ['ProductsCostCfg', 401011, { time: '-60' }, 'time: "-60" isn\'t a whole number of at least 1'],
  [
    'ProductsCostCfg',
    102004,
    { costType: '2', costId: '102004', costCount: '1' },
    'costId: asks for ItemCfg 102004, which players get only after this',
  ],
  [
    'Building',
    1044,
    { functionType: '2', functionParam: '1000090' },
    'functionParam: asks for MainTaskCfg 1000090, which players get only after this',
  ],
  [
    'Building',
    1049,
    { functionType: '26', functionParam: '1050' },
    'functionParam: asks for Building 1050, which players get only after this',
  ],
  [
    'Building',
    1050,
    { functionType: '26', functionParam: '1049' },
    'functionParam: asks for Building 1049, which players get only after this',
  ],
  [
    'DropRewardCfg',
    203002,
    { selectRewardType: '', selectRewardId: '', selectRewardCount: '', selectCount: '' },
    'id: gives nothing',
  ],
  ['FunctionOpen', 7, { functionType: '2', functionParam: '999' }, 'functionParam: MainTaskCfg has no row 999'],
  [
    'FunctionOpen',
    8,
    { functionType: '16', functionParam: '9999' },
    'functionParam: asks for 9999, but the highest possible is 1200',
  ],
  ['EventSelect', 100001, { nextandweightId1: '299999,80' }, 'nextandweightId1: EventSelect has no row 299999'],
  ['ResourceItem', 20001, { url: '' }, 'url: is empty; it must be the address of a picture'],
  [
    'ResourceItem',
    20002,
    { url: 'resources/image/item/noodels.png' },
    'url: there is no file resources/image/item/noodels.png; to add it, create content/art/item/noodels.png',
  ],
  ['SaleShopHotCfg', 101, { discount: '3%' }, 'discount: "3%" isn\'t a number'],
  ['Text', 10010, { english: '<fnt>Hello</fnt>' }, "english: <fnt> isn't a tag"],
  ['Text', 10015, { name: 'Food' }, 'name: "Food" isn\'t a name as in code'],
  ['TextTTS', 72061, { name: 'empty' }, 'name: empty is taken by '],
  ['CycleTaskCfg', 101, { taskType: '67' }, 'taskType: there is no deed 67'],
  ['CycleTaskCfg', 102, { rewardId: '101,102,107003' }, 'rewardId: needs 116 for a daily task'],
  ['MainTaskCfg', 1000100, { param1: '999' }, 'param1: asks for 999, but the highest possible is 100'],
  ['MainTaskCfg', 1000101, { param1: '' }, 'param1: is empty, so the task is done before it begins'],
  [
    'CareerLevel',
    1003,
    { functionType: '21', functionParam1: '1008', functionParam2: '99', jumpId: '0' },
    'functionParam2: asks for 99, but the highest possible is 20',
  ],
  [
    'FlopGame',
    701,
    { nextLevelNumber: '-1' },
    'nextLevelNumber: is -1, but by the gameId in SubAttributeCfg 702 comes next',
  ],
  [
    'SubAttributeCfg',
    7,
    { gameId: '20001,20002' },
    'nextLevelNumber: is 20003, but by the gameId in SubAttributeCfg this is the last level',
    20002,
    'CarveTapGame',
  ],
];

test('each mistake is reported in one line, with its file, line and column', () => {
  cpSync('content/tables', join(root, 'in'), { recursive: true });
  mkdirSync(join(root, 'resources'));
  for (const folder of ['image', 'music', 'spine'])
    symlinkSync(resolve('resources', folder), join(root, 'resources', folder), 'junction');
  // One craft ends earlier than the other.
  change('CareerLevel', 2012, undefined);
  const told = mistakes.map(([table, id, cells, fault, at, of = table]) => {
    const place = change(table, id, cells);
    return `${at ? find(of, at).place : place} ${fault}`;
  });
  const head = join(root, 'in/TextMail.tsv');
  writeFileSync(head, readFileSync(head, 'utf8').replace('Korean', 'Corean'));
  told.push('TextMail.tsv:1 Korean: is missing, but other tables with texts have this language');
  // Products that need each other are no mistake as long as one of them also grows.
  const other = 'id\titemId\titemNum\ttime\tproductsType\tproductsDifficulty\tcostType\tcostId\tcostCount';
  writeFileSync(join(root, 'in/ProductsCostCfg/other.tsv'), `${other}\n900001\t401002\t2\t60\t2\t1\t2\t102007\t1`);
  let faults: string[] = [];
  try {
    build(join(root, 'in'), root);
  } catch (error) {
    faults = (error as Error).message
      .replaceAll(`${join(root, 'in')}/`, '')
      .split('\n')
      .slice(1);
  }
  const isTold = (one: string) => faults.filter((fault) => fault.startsWith(one)).length === 1;
  expect(told.filter((one) => !isTold(one))).toEqual([]);
  expect(faults.filter((fault) => !told.some((one) => fault.startsWith(one)))).toEqual([]);
});
