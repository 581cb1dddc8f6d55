/** The ways in which a gesture recogniser treats touches. Both recognisers have a state of their own. */
export enum TouchType {
  /** The player plays by sight: no gestures for play by ear, no speech. */
  None = 0,
  /** Every gesture is refused with a sound. */
  Lock = 1,
  /** Taps, long presses and drags of play by sight. */
  Common = 2,
  /** Gestures of play by ear. */
  Accessibility = 3,
  Joystick = 4,
  /** Gestures pass in silence: a mini-game reads the raw touches. */
  Mute = 5,
}
