import type { ErrorDialogCtrl } from './common/ErrorDialogCtrl.ts';
import type * as controllers from './controllers.ts';

interface Controllers extends Readonly<typeof controllers> {
  readonly Dialog_2Ctrl: typeof controllers.DialogCtrl;
  readonly ErrorDialogCtrl: typeof ErrorDialogCtrl;
}

/** A panel opens with what the `onOpen` of its controller takes. */
type Opened = {
  readonly [K in keyof Controllers as K extends `${infer Panel}Ctrl` ? Panel : never]: Exclude<
    Parameters<InstanceType<Controllers[K]>['onOpen']>[0],
    undefined
  >;
};

declare module '../core/PanelConfig.ts' {
  interface Openings extends Opened {}
}
