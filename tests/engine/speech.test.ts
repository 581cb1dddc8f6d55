import { afterEach, expect, test, vi } from 'vitest';
import { browserSpeech } from '../../src/engine/browser/speech.ts';
import { newStage } from '../harness/stage.ts';

class Utterance {
  constructor(readonly text: string) {}
}

/** A browser's speech service that reports nothing. */
function useService() {
  const said: string[] = [];
  const speak = ({ text }: Utterance) => void said.push(text);
  const service = { speaking: false, paused: false, getVoices: () => [{}], cancel() {}, resume() {}, speak };
  vi.stubGlobal('window', { speechSynthesis: service });
  vi.stubGlobal('SpeechSynthesisUtterance', Utterance);
  return { service, said };
}
afterEach(() => void vi.unstubAllGlobals());

test.each([
  ['Gems: 10,5 Coins', 'Gems: 10, 5 Coins'],
  ['It grows here.,Timber', 'It grows here. Timber'],
  ['Your town waits for you.Double tap to confirm', 'Your town waits for you. Double tap to confirm'],
  ['All three for $12.Double tap to confirm', 'All three for $12. Double tap to confirm'],
  ['Sell it?Double tap to confirm', 'Sell it? Double tap to confirm'],
  ['Write to help@town.example', 'Write to help@town.example'],
  ['speed +0.5%,Lv. 3', 'speed +0.5%, Lv. 3'],
  ['Place 1：perfect，plus 5', 'Place 1, perfect, plus 5'],
  // After an empty text some browsers stay silent.
  [' ', ' '],
  ['評分12,3星,歡迎！,坐吧。,點兩下查看', '評分12，3星，歡迎！坐吧。點兩下查看', 'zh-TW'],
])(
  'the voice of a browser gets %j with its pauses, and no text that a newer one replaces at once',
  async (text, spoken, language = 'en') => {
    const time = newStage();
    const { said } = useService();
    const speech = browserSpeech();
    for (const words of ['Older words', text]) speech.speak(words, language, () => {}, { volume: 1, rate: 1 });
    await time.advance(0);
    expect(said).toEqual([' ', spoken]);
  },
);

test('speech whose end is not reported ends a second after the voice falls silent, and not before', async () => {
  const time = newStage();
  const { service } = useService();
  const done = vi.fn();
  browserSpeech().speak('Words', 'en', done, { volume: 1, rate: 1 });
  // On a slow phone the service has to start first.
  await time.advance(5000);
  service.speaking = true;
  await time.advance(60_000);
  expect(done).not.toHaveBeenCalled();
  service.speaking = false;
  await time.advance(1500);
  expect(done).toHaveBeenCalledTimes(1);
});

test('a text that a phone call has paused goes on after it', async () => {
  const time = newStage();
  const { service } = useService();
  service.resume = () => {
    service.paused = false;
  };
  browserSpeech().speak('Words', 'en', () => {}, { volume: 1, rate: 1 });
  await time.advance(1000);
  service.paused = true;
  await time.advance(1000);
  expect(service.paused).toBe(false);
});

test('speech waits while the browser looks for voices, and ends at once if there are none', async () => {
  const time = newStage();
  const { service } = useService();
  service.getVoices = () => [];
  const done = vi.fn();
  const speech = browserSpeech();
  speech.speak('Words', 'en', done, { volume: 1, rate: 1 });
  await time.advance(10_000);
  expect(done).not.toHaveBeenCalled();
  await time.advance(11_000);
  speech.speak('More words', 'en', done, { volume: 1, rate: 1 });
  await time.advance(0);
  expect(done).toHaveBeenCalledTimes(1);
});

// Firefox drops a text when the one before was cut off unsaid, and on Linux reports that as an end.
test.each(['onerror', 'onend'] as const)('a text that Firefox drops is spoken again: %s', async (report) => {
  const time = newStage();
  const { service, said } = useService();
  const speak = vi.spyOn(service, 'speak');
  const speech = browserSpeech();
  for (const words of ['Staff', 'Friends']) {
    speech.speak(words, 'en', () => {}, { volume: 1, rate: 1 });
    await time.advance(0);
  }
  const [, staff, friends] = speak.mock.calls.map(([text]) => text as Utterance & Record<typeof report, () => void>);
  staff?.[report]();
  await time.advance(0);
  expect(said).toEqual([' ', 'Staff', 'Friends', 'Friends']);
  // Usually the browser is at work on it by then.
  service.speaking = true;
  friends?.[report]();
  await time.advance(0);
  expect(said).toHaveLength(4);
});

test('a text that another one interrupts does not count as heard in WebKit, which reports its end at once', async () => {
  const time = newStage();
  const { service, said } = useService();
  const speak = vi.spyOn(service, 'speak');
  service.cancel = () => (speak.mock.lastCall?.[0] as Utterance & { onend?(): void })?.onend?.();
  const done = vi.fn();
  const speech = browserSpeech();
  for (const words of ['Staff', 'Friends', 'Chat']) {
    speech.speak(words, 'en', done, { volume: 1, rate: 1 });
    await time.advance(0);
  }
  expect(done).not.toHaveBeenCalled();
  expect(said).toEqual([' ', 'Staff', 'Friends', 'Chat']);
});
