import {
  button,
  type Ground,
  label,
  layers,
  type Part,
  plateOf,
  popup,
  ribbonTitle,
  Show,
  ShowEarly,
  space,
  ui,
} from '../../kit/index.ts';

const width = 600;

const bottom = (name: string, look: Ground): Part => ({
  ...plateOf(look),
  name,
  layout: { left: 0, right: 0, top: 0, bottom: 0 },
});

/** The screen makes the box as high as its message. */
export default popup([
  layers({ name: 'TextBox', width, height: 400, layout: { centerX: 0, centerY: 0 } }, [
    bottom('Bottom_1', 'box'),
    { ...bottom('Bottom_2', 'selected'), visible: false },
    { type: 'Image', skin: ui('postman'), width: 210, height: 242, layout: { centerX: 0, top: -254 } },
    ribbonTitle('Title', [`TextLoad.${ShowEarly.notification}`, Show.pleaseNote, Show.disconnected], {
      x: 90,
      y: -36,
      width: width - 180,
    }),
    label('Content_1', {
      fits: [
        Show.outsidePlayingHours,
        Show.accountSuspended,
        Show.connectionLost,
        `TextLoad.${ShowEarly.maintenance}`,
        `TextLoad.${ShowEarly.loginFailed}`,
        `TextLoad.${ShowEarly.versionMismatch}`,
        `TextLoad.${ShowEarly.partsMissing}`,
      ],
      width: width - 2 * space.xl,
      height: undefined,
      lines: 2,
      leading: 8,
      align: 'center',
      overflow: 'visible',
      x: space.xl,
      y: 100,
    }),
    button('ConfirmButton', {
      color: 'jade',
      textId: `TextLoad.${ShowEarly.confirm}`,
      layout: { centerX: 0, bottom: space.xl },
    }),
  ]),
]);
