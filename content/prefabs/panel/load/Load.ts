import {
  arrange,
  button,
  column,
  dim,
  ground,
  input,
  label,
  layers,
  list,
  nothing,
  type Part,
  plateOf,
  ribbonTitle,
  roundButton,
  row,
  Show,
  ShowEarly,
  screen,
  size,
  space,
  touch,
  ui,
} from '../../kit/index.ts';

const picture = (name: string) => `resources/image/load/${name}.png`;
const whole = { width: screen.width, height: screen.height };

const servers = [`Text.${Show.mapleStreet}`, `Text.${Show.lanternAlley}`, `Text.${Show.riverMarket}`];

/** The sign of the game over the street, for the first market and for all others. */
const sign: readonly Part[] = [
  { type: 'Image', name: 'GameLogo', skin: picture('logo'), x: 6, y: 150, visible: false },
  { type: 'Image', name: 'WideLogo', skin: picture('logo'), x: 6, y: 150, visible: false },
  { type: 'Image', name: 'Name', x: 150, y: 271, width: 420, height: 112 },
];

const BAR = { width: 600, height: 44 };

/** The bar shows as far as its mask is wide. */
const filling: Part = {
  type: 'Node',
  name: 'Mask',
  width: 0,
  height: BAR.height,
  clip: true,
  nodes: [{ type: 'Image', skin: ground.filled.skin, slice: ground.filled.slice, ...BAR }],
};

const loadPage = column({ name: 'LoadPage', x: 60, y: 1290, width: BAR.width, gap: space.l, visible: false }, [
  {
    ...plateOf('trough'),
    name: 'BarBg',
    ...BAR,
    nodes: [
      { type: 'Node', name: 'Bar', ...BAR, nodes: [filling] },
      { type: 'Image', name: 'Leaf', skin: picture('bowl'), anchorX: 0.5, x: 0, y: -20 },
    ],
  },
  label('Load', {
    look: 'toast',
    align: 'center',
    fits: [
      ShowEarly.settingUpShop,
      ShowEarly.hangingSigns,
      ShowEarly.paintingTown,
      ShowEarly.wakingNeighbours,
      ShowEarly.tuningInstruments,
    ].map((id) => `TextLoad.${id} 103 103`),
  }),
]);

const serverButton: Part = {
  type: 'Button',
  name: 'ServerBtn',
  skin: ground.field.skin,
  slice: ground.field.slice,
  width: 440,
  height: touch,
  nodes: [
    label('Server', { look: 'title', fits: servers, align: 'center', x: 70, y: 20, width: 300 }),
    { type: 'Image', skin: ui('arrow_down'), layout: { right: space.l, centerY: 0 } },
  ],
};

/** A text that can be opened; it leaves the street in view. */
const link = (name: string, textId: number): Part => ({
  type: 'Button',
  name,
  width: 288,
  height: touch,
  nodes: [label('Label', { look: 'toast', fontSize: 28, fits: [textId], align: 'center', y: 26, width: 288 })],
});

const main = layers({ name: 'Main', ...whole, visible: false }, [
  button('NoticeBtn', { fits: [`TextLoad.${ShowEarly.notice}`], width: 170, x: 526, y: 430 }),
  column({ x: 60, y: 1106, width: 600, gap: space.m }, [
    serverButton,
    button('StartBtn', { color: 'jade', fits: [Show.startGame], width: 440 }),
    row({ gap: space.l }, [link('AgreementBtn', Show.userAgreement), link('PrivacyBtn', Show.privacyPolicy)]),
  ]),
]);

const page = { width: 560, height: 580 };

/** A text to be read: the notice, the legal texts, and what young players are told. */
const reading = layers({ name: 'Agreement', ...whole, visible: false }, [
  dim(''),
  column({ name: 'Bottom', x: 40, y: 430, width: 640, pad: [space.xl, space.xl + space.l, space.xl], gap: space.l }, [
    {
      type: 'Image',
      name: 'Bg',
      slice: ground.panel.slice,
      layout: { left: 0, right: 0, top: 0, bottom: 0 },
      mouseThrough: false,
    },
    {
      type: 'ScrollPanel',
      name: 'TextPanel',
      ...page,
      nodes: [
        label('Label', {
          fits: [
            Show.agreementPurchases,
            Show.privacyLogin,
            Show.minorsPlayingHours,
            `TextLoad.${ShowEarly.ageNoticeWords}`,
          ],
          width: page.width - space.l,
          height: undefined,
          wrap: true,
          leading: 10,
          valign: 'top',
          overflow: 'visible',
        }),
      ],
    },
    button('ConfirmButton', { color: 'jade', fits: [`TextLoad.${ShowEarly.ok}`] }),
    ribbonTitle(
      'Title',
      [
        `TextLoad.${ShowEarly.notice}`,
        `TextLoad.${ShowEarly.ageNotice}`,
        Show.agreementTitle,
        Show.privacyTitle,
        Show.pleaseNote,
      ],
      { x: 20, y: -36, width: 600 },
    ),
  ]),
]);

const tab = (name: string, textId: number) =>
  ({ ...button(name, { fits: [textId], width: 268 }), selectedSkin: ui('button_gold') }) as Part;

const serverList = layers({ name: 'ServerList', ...whole, visible: false }, [
  dim(''),
  column({ ground: 'panel', width: 640, pad: [space.xl, space.xl + space.l, space.xl], gap: space.l }, [
    row({ gap: space.l }, [tab('RecBtn', Show.recommended), tab('MyBtn', Show.myServers)]),
    list('List_2', { rows: 5, width: 560 }, button('Button_List_2', { fits: servers, width: 560 })),
    ribbonTitle('', [Show.chooseServer], { x: 120, y: -36, width: 400 }),
    roundButton('BackButton', 'close', { x: 568, y: -36 }),
  ]),
  nothing('Nothing', [Show.empty], { layout: { centerX: 0, centerY: 68 } }),
]);

/** Where there is no platform, a player logs in by a name. */
const tempLogin = column(
  { name: 'TempLogin', ground: 'panel', width: 560, pad: space.xl, gap: space.l, visible: false },
  [
    input('TextInput', { prompts: [Show.userName], maxChars: 20 }),
    button('LoginBtn', { color: 'jade', fits: [Show.logIn] }),
  ],
);

export default arrange(
  layers(whole, [
    ...sign,
    {
      type: 'Button',
      name: 'AgeLogo',
      skin: ui('button_jade'),
      slice: ground.panel.slice,
      width: touch,
      height: touch,
      x: 24,
      y: 430,
      nodes: [
        label('Label', { look: 'call', fontSize: size.title, text: '8+', align: 'center', x: 4, y: 16, width: 80 }),
      ],
    },
    layers({ name: 'AgeBg', ground: 'toast', x: 20, y: 1450, width: 680, height: 84, pad: [space.s, 0] }, [
      label('Label', {
        look: 'light',
        fontSize: 27,
        lines: 2,
        align: 'center',
        fits: [`TextLoad.${ShowEarly.playFair}`, `TextLoad.${ShowEarly.playInModeration}`],
      }),
    ]),
    main,
    {
      type: 'Button',
      name: 'VersionBtn',
      width: 300,
      height: 64,
      x: 210,
      y: 1402,
      nodes: [
        label('Label', {
          look: 'toast',
          fontSize: 28,
          fits: [`TextLoad.${ShowEarly.version} 1004`],
          align: 'center',
          y: 14,
          width: 300,
        }),
      ],
    },
    tempLogin,
    reading,
    // The notice must not hide how far it is.
    loadPage,
    serverList,
  ]),
);
