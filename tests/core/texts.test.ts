import { beforeEach, describe, expect, test } from 'vitest';
import { DAY } from '../../server/turn/seconds.ts';
import { game } from '../../src/core/game.ts';
import { TouchType } from '../../src/core/TouchType.ts';
import { soMany } from '../../src/core/words.ts';
import { expectConsole } from '../harness/console.ts';
import { Services, standIn } from './services.ts';

let services: Services;

beforeEach(async () => {
  const word = (id: number, english: string, china = '') => ({ id, english, china });
  services = await Services.start({
    Text: [
      { id: 1, china: '开始', tc: '開始', english: 'Start', Korean: '시작', indonesia: 'Mulai' },
      word(2, '${0}/${1}'),
      word(3, 'Say \\"yes\\"'),
      ...[word(20055, 'd '), word(20056, 'h '), word(20057, ''), word(20058, 's')],
      ...[
        word(10233, '', '万'),
        word(10236, '', '千万'),
        word(10234, '', '亿'),
        word(10237, '', '千亿'),
        word(10235, '', '万亿'),
      ],
      word(10147, ''),
    ],
    TextItem: [
      { id: 1, china: '饭团', english: 'Rice Ball', counted: 'Rice Ball|Rice Balls' },
      { id: 2, china: '金币', english: 'Coins', counted: 'Coin|Coins' },
      { id: 3, china: '面粉', english: 'Flour', counted: 'Flour', measure: '袋' },
      { id: 4, china: '聘书', tc: '聘書', english: 'Invitation', measure: '张|張' },
    ],
    TextTTS: [
      { id: 10029, english: '${0} ${1}', china: '${0}${1}', tc: '${0}${1}' },
      word(11369, ' day | days '),
      word(11370, ' hour | hours '),
      word(11371, ' minute | minutes '),
      word(11372, ' second| seconds'),
    ],
  });
  game.TouchHandler.operationMode = TouchType.Common;
});

test.each([
  ['zh', true, '开始'],
  ['zh', false, '開始'],
  ['zh-TW', true, '開始'],
  ['zh-CN', true, 'Start'],
  ['ko', true, '시작'],
  ['in', true, 'Mulai'],
  ['id', true, 'Mulai'],
  ['ru', true, ''],
  ['??', true, 'Start'],
])('language %s (home market: %s) reads "%s"', (code, isInChina, text) => {
  standIn('LoginManager', { isInChina });
  game.LanguageManager.switchLanguage(code);
  expect(game.StringUtil.getString('Text', 1)).toBe(text);
});

test('an amount of an item has the plural or the measure word that its language needs', () => {
  const amounts = () => [1, 2, 0].map((count) => [1, 2, 3].map((nameId) => soMany(count, { nameId })).join());
  expect(amounts()).toEqual([
    '1 Rice Ball,1 Coin,1 Flour',
    '2 Rice Balls,2 Coins,2 Flour',
    '0 Rice Balls,0 Coins,0 Flour',
  ]);
  standIn('LoginManager', { isInChina: true });
  game.LanguageManager.switchLanguage('zh');
  expect(amounts()[1]).toBe('2个饭团,2个金币,2袋面粉');
  game.LanguageManager.switchLanguage('zh-TW');
  expect(soMany(6, { nameId: 4 })).toBe('6張聘書');
});

test.each([
  [1, '1 day left, 2 hours'],
  [2, '2 days left, 2 hours'],
  ['1.5K', '1.5K days left, 2 hours'],
])('the number %s is followed by the right singular or plural', (count, words) => {
  expect(game.StringUtil.format('${0} day|days left, ${1} hour|hours', count, 2)).toBe(words);
});

test.each([
  ['fr', '${0} étoile|étoiles à gagner', ['1 étoile', '2 étoiles', '5 étoiles', '21 étoiles']],
  ['ru', '${0} звезда|звезды|звёзд', ['1 звезда', '2 звезды', '5 звёзд', '21 звезда']],
  ['ar', '${0} نجمة|نجمة|نجمتان|نجوم|نجمة|نجمة', ['1 نجمة', '2 نجمتان', '5 نجوم', '21 نجمة']],
])('the language %s has its own plural forms', (code, words, amounts) => {
  game.LanguageManager.switchLanguage(code);
  const written = [1, 2, 5, 21].map((count) => game.StringUtil.format(words, count).replace(' à gagner', ''));
  expect(written).toEqual(amounts);
});

test.each([
  ['ios', 3, 'zh-TW', 'zh'],
  ['ios', 1, 'zh-TW', 'zh-TW'],
  ['android', 3, 'zh-TW', 'zh-TW'],
] as const)('on %s with login channel %i the language %s becomes %s', (system, sdkId, code, current) => {
  services.enterShell(system, () => null);
  services.platform.sdkId = sdkId;
  game.LanguageManager.initLanguage(code);
  expect(game.LanguageManager.currentLang).toBe(current);
});

test('values replace their placeholders, and placeholders without a value stay', () => {
  const { StringUtil } = game;
  expect(StringUtil.getString('Text', 2)).toBe('${0}/${1}');
  expect(StringUtil.getString('Text', 2, 3)).toBe('3/${1}');
  expect(StringUtil.getString('Text', 2, 3, null)).toBe('3/null');
  expect(StringUtil.format('${length} ${0}', '$&')).toBe('${length} $&');
  expect(StringUtil.getString('Text', 3)).toBe('Say "yes"');
  expectConsole('索引名 4 不存在于文件 Text 中');
  expect(StringUtil.getString('Text', 4)).toBe('');
});

test.each([
  [0, '0', '0'],
  [999, '999', '999'],
  [1000, '1K', '1000'],
  [1500, '1.5K', '1500'],
  [12_345, '12.35K', '1.23万'],
  [999_999, '1000K', '100万'],
  [1_234_567, '1.23M', '123.46万'],
  [99_999_999, '100M', '10千万'],
  [1e8, '100M', '1亿'],
  [2e9, '2B', '20亿'],
  [2.5e15, '2500T', '2500万亿'],
  [-5000, '-5000', '-5000'],
])('%d is written %s, in Chinese %s', (n, short, chinese) => {
  expect(game.StringUtil.formatNumber(n)).toBe(short);
  game.LanguageManager.switchLanguage('zh');
  expect(game.StringUtil.formatNumber(n)).toBe(chinese);
});

test('whole numbers have Chinese words', () => {
  const words = () => [0, 7, 10, 14, 20, 101, 110, 1001, 1010].map((n) => game.StringUtil.numberToChinese(n)).join(' ');
  expect(words()).toBe('0 7 10 14 20 101 110 1001 1010');
  game.LanguageManager.switchLanguage('zh');
  expect(words()).toBe('零 七 十 十四 二十 一百零一 一百一十 一千零一 一千零一十');
});

describe('times', () => {
  test.each([
    [DAY + 3661, '1d 1h', '1d 1h', '1 day 1 hour'],
    [DAY, '1d 0h', '1d', '1 day 0 hours'],
    [2 * DAY + 5, '2d 0h', '2d 5s', '2 days 0 hours'],
    [7500, '2h 5m', '2h 5m', '2 hours 5 minutes'],
    [7200, '2h', '2h', '2 hours'],
    [3605, '1h', '1h 5s', '1 hour'],
    [3599, '59m59s', '59m59s', '59 minutes 59 seconds'],
    [61, '1m1s', '1m1s', '1 minute 1 second'],
    [0.999, '0s', '0s', '0 seconds'],
    [-50, '0s', '0s', '0 seconds'],
  ])(
    '%d seconds read "%s" as time left, "%s" as a duration, and "%s" in play by ear',
    (seconds, left, length, heard) => {
      const { Utilities } = game;
      expect(Utilities.formatCountdownTwoUnits(seconds * 1000)).toBe(left);
      expect(Utilities.formatDurationBSeconds(seconds)).toBe(length);
      game.TouchHandler.operationMode = TouchType.Accessibility;
      expect(Utilities.formatCountdownTwoUnits(seconds * 1000)).toBe(heard);
    },
  );

  test('a duration can be written with all its units', () => {
    expect(game.Utilities.formatDurationBSeconds(DAY + 3661, true)).toBe('1d 1h 1m1s');
    game.TouchHandler.operationMode = TouchType.Accessibility;
    expect(game.Utilities.formatDurationBSeconds(DAY + 3661, true)).toBe('1 day 1 hour 1 minute 1 second');
  });

  test.each([
    [2.5 * DAY, '2'],
    [7300, '2'],
    [61, '1'],
    [0.9, ''],
  ])('the largest unit of %d seconds is %s', (seconds, number) => {
    expect(game.Utilities.getCountdownString(seconds * 1000)).toBe(number);
  });

  test('dates follow the device’s time zone and the pattern', () => {
    const { Utilities } = game;
    const morning = new Date(2026, 2, 5, 7, 4).getTime();
    expect(Utilities.timestampToDate(morning)).toBe('2026-03-05 07:04');
    expect(Utilities.timestampToDate(morning, 'dd.MM. HH:mm, dd')).toBe('05.03. 07:04, 05');
    expect(Utilities.timestampToDate(morning, 'd MMMM yyyy')).toBe('5 March 2026');
    const at = (day: number, hour: number, minute: number) => new Date(2026, 2, day, hour, minute).getTime();
    expect(Utilities.isCrossDay(at(5, 23, 59), at(6, 0, 1))).toBe(true);
    expect(Utilities.isCrossDay(at(5, 0, 1), at(5, 23, 59))).toBe(false);
    expect(Utilities.isCrossDay(services.time.now())).toBe(false);
  });

  test('an amount of the speed-up item is written as a time', () => {
    expect([game.Utilities.accelerateTime(107001, 7200), game.Utilities.accelerateTime(107002, 7200)]).toEqual([
      '2h',
      '7200',
    ]);
  });
});
