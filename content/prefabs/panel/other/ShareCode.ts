import { button, dialog, label, layers, popup, Show, space } from '../../kit/index.ts';

const link = 'https://snacktown.example/?invite=100001';

export default popup([
  dialog({ name: 'Main', title: Show.inviteFriends, close: 'CloseButton', host: 'tang', width: 640 }, [
    label('Label_2', { fits: [`Text.${Show.friendsWhoCame} 9999`], align: 'center' }),
    layers({ name: 'Code', ground: 'inset', pad: [space.l, space.m] }, [
      label('Label', {
        look: 'small',
        fits: [`Your link: ${link}`, `你的邀请链接：${link}`],
        lines: 3,
        align: 'center',
      }),
    ]),
    button('ConfirmBtn', { color: 'jade', textId: Show.copy }),
  ]),
]);
