import { expect, test, vi } from 'vitest';
import { browserSpeech } from '../../src/engine/browser/speech.ts';
import { newStage } from '../harness/stage.ts';

test.each([
  ['Gems: 10,5 Coins', 'Gems: 10, 5 Coins'],
  ['It grows here.,Timber', 'It grows here. Timber'],
  ['Your town waits for you.Double tap to confirm', 'Your town waits for you. Double tap to confirm'],
  ['Sell it?Double tap to confirm', 'Sell it? Double tap to confirm'],
  ['Write to help@town.example', 'Write to help@town.example'],
  ['speed +0.5%,Lv. 3', 'speed +0.5%, Lv. 3'],
  ['評分12,3星,歡迎！,坐吧。,點兩下查看', '評分12，3星，歡迎！坐吧。點兩下查看', 'zh-TW'],
])(
  'a browser’s voice gets %j with its pauses, and nothing that newer words replace at once',
  async (text, spoken, language = 'en') => {
    const time = newStage();
    const said: string[] = [];
    class Utterance {
      constructor(readonly text: string) {}
    }
    const service = {
      getVoices: () => [{}],
      cancel() {},
      resume() {},
      speak: ({ text }: Utterance) => said.push(text),
    };
    vi.stubGlobal('window', { speechSynthesis: service });
    vi.stubGlobal('SpeechSynthesisUtterance', Utterance);
    const speech = browserSpeech();
    for (const words of ['Older words', text]) speech.speak(words, language, () => {}, { volume: 1, rate: 1 });
    await time.advance(0);
    vi.unstubAllGlobals();
    expect(said).toEqual(['', spoken]);
  },
);
