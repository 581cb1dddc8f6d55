/** Switches of the whole client. */
export const GlobalConfig = {
  /** A new player with a name plays the tutorial game before choosing a career. */
  EnablePannock: true,
  EnableGuide: true,
  /** Still pictures in place of skeletal animations and decorative effects. */
  EnableLowPerformance: false,
  DEFAULT_LANGUAGE: 'en',
  VERSION: 'Ver: 3.3.7 Release_Overseas-Touch-V2 | 2026年1月23日09:24:21',
  /** The client version that the servers see. */
  UpgradeVersion: 1004,
};
