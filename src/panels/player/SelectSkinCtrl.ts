import { Direction } from '../../core/Direction.ts';
import { game } from '../../core/game.ts';
import { Say, Show } from '../../core/named.gen.ts';
import { type FocusItem, spoken, text } from '../../core/words.ts';
import { type Node, random } from '../../engine/index.ts';
import { type Actions, type Hearing, Panel } from '../Panel.ts';
import { type Choice, choices, SelectSkinMethod } from './SelectSkinMethod.ts';

/** A new player chooses a figure. There is no way back. */
export class SelectSkinCtrl extends Panel<'SelectSkin'> {
  protected override readonly deadEnds = [Direction.Up, Direction.Down];
  protected override readonly isRepeated = false;

  override onOpen(openArgs?: unknown): void {
    super.onOpen(openArgs);
    SelectSkinMethod.initUI(this.panel);
    const first = random() < 0.5 ? 0 : 1;
    this.#select(choices[first]);
    this.curButtonList = SelectSkinMethod.initListByA11y();
    this.selectButton(first);
    if (!game.AccessHandler.isAccessibility) return;
    game.TTSManager.TTSSpeak(
      [Say.whoAreYou, Say.swipeToSelect, Say.tapToConfirm].map((id) => spoken(id)).join(','),
      0,
      () => this.speakCurTTS(),
    );
  }

  override get isSteady(): boolean {
    return true;
  }

  protected override closed(): void {
    game.SoundManager.stopAllEffects();
  }

  #select(choice: Choice): void {
    SelectSkinMethod.select(this.panel, choice);
    game.LoginManager.setCreateRoleImage(choice.id);
    if (!game.AccessHandler.isAccessibility) game.SoundManager.playEffectById(choice.voice);
  }

  protected override readonly actions: Actions = {
    NanButton: () => this.#tap(choices[0]),
    NvButton: () => this.#tap(choices[1]),
    ConfirmButton: (focused?: Choice) => this.#confirm(focused),
  };

  #tap(choice: Choice): void {
    this.clickAudio = 0;
    this.#select(choice);
  }

  /** In play by ear the focused figure counts, whichever is highlighted. */
  #confirm(focused?: Choice): void {
    const { LoginManager, SenderService } = game;
    if (focused) LoginManager.setCreateRoleImage(focused.id);
    const who = { platform_id: LoginManager.getAccountInfo().platformId, server_id: LoginManager.serverId };
    const referrers = game.JsonTool.getExcelData('Referrer');
    SenderService.C2S_InitRoleImage({ ...who, image_id: LoginManager.getCreateRoleInfo().imageId });
    SenderService.C2S_ReferralNpc({ ...who, npc_id: referrers[Math.floor(random() * referrers.length)]?.id ?? 0 });
  }

  protected override readonly answers: Hearing = {
    S2C_InitRoleImage: () => {
      game.PanelManager.closePanel(this);
      game.PanelManager.openPanel('Input', [1, [text(Show.yourName), text(Show.yourName), '']]);
    },
  };

  // ---- by ear ----

  /** Each figure is said by name, and then speaks with its own voice. */
  override speakCurTTS(): void {
    const focused: FocusItem | undefined = this.curButtonList[this.curIndex];
    if (!focused || !game.AccessHandler.isAccessibility) return;
    SelectSkinMethod.stopVoices();
    this.sayEntry(this.getTTS(), () => {
      if (this.isOpen && this.curButtonList[this.curIndex] === focused)
        game.SoundManager.playEffectById(focused.data.voice);
    });
  }

  override oneTouchEvent(node: Node): void {
    const found = choices.findIndex(({ button }) => button === node.name);
    if (found < 0) return super.oneTouchEvent(node);
    this.selectButton(found);
    this.pointOut(node);
  }
}
