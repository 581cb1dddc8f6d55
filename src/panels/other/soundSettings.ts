import { game } from '../../core/game.ts';
import { Say } from '../../core/named.gen.ts';

/** A volume or speed that the player sets. */
export interface SoundSetting {
  /** The names of its spoken entry and of its slider. */
  readonly button: string;
  readonly slider: string;
  /** The words for its value. */
  readonly told: Say;
  readonly read: () => number;
  readonly write: (value: number) => void;
}

/** In the order of the spoken entries. */
export const soundSettings: readonly SoundSetting[] = [
  {
    button: 'ChangeMusicBtn',
    slider: 'Setting.VoidSetting.Music.MusicSlider',
    told: Say.musicVolume,
    read: () => game.SoundManager.getBGMVolume(),
    // Whoever sets a volume wants to hear it, so it is muted no longer.
    write: (value) => {
      game.SoundManager.setBGMVolume(value);
      game.SoundManager.setBGMMuted(false);
    },
  },
  {
    button: 'ChangeEffectBtn',
    slider: 'Setting.VoidSetting.Effect.EffectSlider',
    told: Say.effectsVolume,
    read: () => game.SoundManager.getEffectVolume(),
    write: (value) => {
      game.SoundManager.setEffectVolume(value);
      game.SoundManager.setEffectMuted(false);
    },
  },
  {
    button: 'ChangeVoiceBtn',
    slider: 'Setting.VoidSetting.TTS_Volume_Slider',
    told: Say.speechVolume,
    read: () => game.TTSManager.getTTSVolume(),
    write: (value) => game.TTSManager.setTTSVolume(value),
  },
  {
    button: 'ChangeSpeedBtn',
    slider: 'Setting.VoidSetting.TTS_Speed_Slider',
    told: Say.speechSpeed,
    read: () => game.TTSManager.getTTSSpeed(),
    write: (value) => game.TTSManager.setTTSSpeed(value),
  },
];
