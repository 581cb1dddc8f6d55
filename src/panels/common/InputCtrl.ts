import { type Direction, isSideways } from '../../core/Direction.ts';
import { GlobalConfig } from '../../core/GlobalConfig.ts';
import { game } from '../../core/game.ts';
import { Say, Show, Sound } from '../../core/named.gen.ts';
import { fill } from '../../core/PanelMethod.ts';
import { errorText, nameOf, spoken, text } from '../../core/words.ts';
import type { TextInput } from '../../engine/index.ts';
import { DAY_MS } from '../../rules/days.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { typeByEar } from '../shared/typeByEar.ts';
import { refuseForNow } from '../shared/waiting.ts';
import { InputMethod } from './InputMethod.ts';

/** The type that names a new role. The other type, 2, renames the player. */
const NEW_ROLE = 1;

type InputArgs = readonly [
  type: number,
  texts: readonly [title: string, ...string[]],
  confirm?: unknown,
  cancel?: () => void,
];

/** Asks for a name, which the server checks. */
export class InputCtrl extends Panel<'Input'> {
  protected override readonly found = { Input: 'InputBtn' };

  dialogType = 0;
  cancelCallback?: () => void;
  /** The name in the last request. */
  #asked?: string;

  override onOpen(openArgs?: InputArgs): void {
    super.onOpen(openArgs);
    const [type = 0, [title] = [''], , cancel] = openArgs ?? [];
    this.dialogType = type;
    this.cancelCallback = cancel;
    this.#asked = undefined;
    InputMethod.initUI(this.panel, type === NEW_ROLE, title);
    this.field.on('input', this.#forgetRefusal, this);
    this.curButtonList = InputMethod.initFirstListByA11y(type === NEW_ROLE, this.field);
    if (!this.field.text) {
      this.selectButton(0);
      if (this.#allowsChange()) this.firstTTS(undefined, Say.tapToType, Say.swipeToChooseAction);
      return;
    }
    // A player who has typed a name to log in only confirms it.
    this.selectButton(this.curButtonList.length - 1);
    this.sayFirst(title, Say.swipeToChooseAction);
  }

  override get isSteady(): boolean {
    return true;
  }

  protected override closed(): void {
    this.dialogType = 0;
  }

  get field(): TextInput {
    return this.panel.find('SetName.Input');
  }

  protected override readonly actions: Actions = {
    InputBtn: () => typeByEar(this, Say.typeYourName),
    IOSButton: () => typeByEar(this, Say.typeYourName),
    RandomBtn: () => this.#drawLots(),
    ConfirmBtn: () => {
      // Asked again while it is being set, the server would say that somebody already has this name.
      if (game.WebSocketManager.isStepUnderWay) return refuseForNow(this);
      this.#asked = this.field.text;
      game.SenderService.C2S_CheckName({ name: this.#asked });
    },
    CloseButton: () => {
      const cancel = this.cancelCallback;
      this.back();
      cancel?.();
    },
  };

  #drawLots(): void {
    const name = InputMethod.getRandomName();
    this.field.text = name;
    this.#forgetRefusal();
    game.TTSManager.TTSSpeak([name, spoken(Say.tapForAnotherName), spoken(Say.swipeToConfirm)].join(','));
  }

  /** A new player has nowhere to go back to. */
  override oneSwipeEvent(direction: Direction, speak?: boolean): void {
    if (this.dialogType === NEW_ROLE && !isSideways(direction)) this.refuseSwipe();
    else super.oneSwipeEvent(direction, speak);
  }

  protected override readonly answers: Hearing = {
    S2C_CheckName: ({ data }) => this.onCheckName(data.code),
    S2C_ErrorResponse: ({ data }) => this.onShowError(data.error_code),
    S2C_InitRoleName: () => {
      if (GlobalConfig.EnablePannock) game.PanelManager.replacePanel(this, 'Pannock', { type: 0 });
      else game.SenderService.C2S_GetProfessionStats();
    },
    S2C_GetProfessionStats: () => game.PanelManager.replacePanel(this, 'SelectCareer'),
    S2C_ChangeName: () => this.onSuccessChangeName(),
  };

  onCheckName(code: number): void {
    // The player has another name in mind by now.
    if (this.#asked !== undefined && this.#asked !== this.field.text) return;
    if (code) {
      this.field.answered();
      return this.#refuse(errorText(code));
    }
    const name = this.#asked;
    this.#asked = undefined;
    // If it was pressed twice, the first answer has already set the name.
    if (name !== undefined) this.#take(name);
  }

  #take(name: string): void {
    if (this.dialogType !== NEW_ROLE) return this.#rename(name);
    const { LoginManager, SenderService } = game;
    LoginManager.setCreateRoleName(name);
    const { platformId } = LoginManager.getAccountInfo();
    SenderService.C2S_InitRoleName({ platform_id: platformId, server_id: LoginManager.serverId, role_name: name });
  }

  /** Whether the last new name is old enough. If not, the player is told, also before typing one in vain. */
  #allowsChange(): boolean {
    const left = game.RoleManager.getLastChangeNameTime() - game.ServerTimeManager.serverTime;
    if (left <= 0) return true;
    // The estimate of the server's time may be a second behind, which would add a day to a wait that has just begun.
    const days = Math.max(1, Math.ceil((left - 1000) / DAY_MS));
    this.#refuse(text(Show.daysUntilRename, days), spoken(Say.daysUntilRename, days));
    return false;
  }

  #rename(name: string): void {
    if (!this.#allowsChange()) return;
    const { count, consumeCount, table } = game.ItemManager.getRenameConsume();
    if (count >= consumeCount) return game.SenderService.C2S_ChangeName({ name });
    this.#refuse(text(Show.needRenameCard), spoken(Say.needRenameCard));
    game.TipsManager.showTip(text(Show.notEnoughToRename, nameOf(table)));
  }

  #refuse(shown: string, said = shown): void {
    this.#note(shown);
    game.TTSManager.TTSSpeak(said);
    game.SoundManager.playEffectById(Sound.refused);
  }

  /** Shows the reason of a refusal in place of the rules for names. */
  #note(refusal: string): void {
    fill(this.panel, { 'SetName.Label_1': { visible: !refusal }, 'SetName.Label_2': refusal });
  }

  /** The refusal was about another name. */
  #forgetRefusal(): void {
    this.#note('');
  }

  /** Errors are spoken elsewhere. */
  onShowError(code: number): void {
    this.#note(errorText(code));
  }

  onSuccessChangeName(): void {
    if (!game.AccessHandler.isAccessibility) game.TipsManager.showTip(Show.nameChanged);
    game.TTSManager.lockTTS(Say.nameChanged, () => game.PanelManager.closePanelAndOpenParent(this));
  }
}
