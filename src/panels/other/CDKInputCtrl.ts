import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { spoken, text } from '../../core/words.ts';
import type { TextInput } from '../../engine/index.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { typeByEar } from '../shared/typeByEar.ts';
import { CDKInputMethod } from './CDKInputMethod.ts';

/** The words for the server's results. */
const results = [Show.giftIsYours, Show.noSuchCode, Show.codeAlreadyUsed, Show.codeRunOut, Show.codeNotForYou];

/** Takes a gift code. */
export class CDKInputCtrl extends Panel<'CDKInput'> {
  protected override readonly found = { Input: 'InputBtn' };

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    CDKInputMethod.initUI(this.panel);
    this.curButtonList = CDKInputMethod.initFirstListByA11y(this.field);
    this.selectButton(0);
    this.firstTTS();
  }

  /** A reward has come over the panel, or the answer was lost with the connection. The typed code stays. */
  protected override openAnew(): void {
    this.isAsked = false;
  }

  get field(): TextInput {
    return this.panel.find('Main.Input');
  }

  protected override readonly answers: Hearing = {
    S2C_CdkExchange: ({ data }) => {
      this.isAsked = false;
      this.field.answered();
      this.#tell(data.result);
    },
    S2C_PushReward: (event) => game.Utilities.showRewardInfo(event, this),
  };

  /** Unknown results change nothing. */
  #tell(result: number): void {
    const label = this.panel.find('Main.Label_2');
    const id = results[result];
    if (id) label.text = text(id);
    game.TTSManager.TTSSpeak(label.text);
  }

  protected override readonly actions: Actions = {
    InputBtn: () => typeByEar(this, Say.typeGiftCode),
    IOSButton: () => typeByEar(this, Say.typeGiftCode),
    ConfirmBtn: () => this.#exchange(this.field.text),
  };

  /** A second request would say that the code was used. */
  #exchange(cdk_code: string): void {
    if (!cdk_code) return this.refuse('', spoken(Say.typeGiftCode));
    if (this.isAsked) return this.refuse('');
    this.isAsked = true;
    game.SenderService.C2S_CdkExchange({ cdk_code });
  }
}
