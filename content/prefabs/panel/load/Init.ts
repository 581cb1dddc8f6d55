import { arrange, label, layers, row, screen, space } from '../../kit/index.ts';

const sign = (name: string) =>
  ({ type: 'Image', name, skin: `resources/image/load/${name}.png`, width: 240, height: 240 }) as const;

/** The makers' signs on a white page that covers tablets and long phones too. */
export default arrange(
  layers({ width: screen.width, height: screen.height }, [
    layers('HomePage', [
      {
        type: 'Image',
        name: 'Paper',
        skin: 'resources/image/ui/white.png',
        width: 3 * screen.width,
        height: 2 * screen.height,
        layout: { centerX: 0, centerY: 0 },
      },
      row({ name: 'Signs', gap: space.xl }, [sign('UI_qd_panel_gslogo'), sign('UI_qd_panel_gslogo2')]),
      label('Failure', { width: screen.width - 2 * space.xl, lines: 6, align: 'center', visible: false }),
    ]),
  ]),
);
