import { ExcelConfig } from './ExcelConfig.ts';
import { game } from './game.ts';
import { SayEarly } from './named.gen.ts';

export class LanguageManager {
  #current = 'zh';

  get currentLang(): string {
    return this.#current;
  }

  get isChinese(): boolean {
    return this.#current === 'zh' || this.#current === 'zh-TW';
  }

  /** The language as browsers and voices know it. */
  get tag(): string {
    const column = game.StringUtil.getLanguageType();
    // Chinese has voices of several countries, which speak it in their own ways.
    return column === 'china' ? 'zh-CN' : column === 'tc' ? 'zh-TW' : this.#current;
  }

  /** The language of the words: English until the player's own has been translated. */
  get ofWords(): string {
    if (this.isChinese) return this.tag;
    // Before the tables are loaded, all words are English.
    const isThere = !!game.ResourceManager.getRes(ExcelConfig.TextTTSLoad);
    const row: Readonly<Record<string, unknown>> = {
      ...(isThere ? game.JsonTool.findRow('TextTTSLoad', SayEarly.tapToConfirm) : {}),
    };
    if (row[game.StringUtil.getLanguageType()] === row.english) return 'en';
    // Browsers know Indonesian only by its newer code, "id".
    return this.tag === 'in' ? 'id' : this.tag;
  }

  /** Takes the language of the start-up string. An iPhone adds its region, which is ignored. */
  initLanguage(code: string): void {
    const phone = game.LoginManager.getPlatformInfo().sdkId !== 1 && game.Utilities.isIOS();
    this.#current = phone ? (code.split('-')[0] ?? code) : code;
  }

  switchLanguage(code: string): void {
    this.#current = code;
  }
}
