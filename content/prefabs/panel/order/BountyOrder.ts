import { arrange, layers, Show, screen } from '../../kit/index.ts';
import { crewPage } from './bountyCrew.ts';
import { bountyDetail } from './bountyDetail.ts';
import { finds, skillText } from './bountyOverlays.ts';
import { orderPlace } from './bountyPlace.ts';
import { results } from './bountyResults.ts';
import { explanation } from './explanation.ts';

export default arrange(
  layers({ width: screen.width, height: screen.height }, [
    orderPlace,
    bountyDetail,
    crewPage,
    results,
    explanation(
      [
        Show.risk,
        Show.luck,
        Show.gain,
        'Text.BountyTaskRiskLibrary.typeNameId',
        'Text.BountyTaskYieldLibrary.typeNameId',
      ],
      [
        Show.whatRiskMeans,
        Show.whatLuckMeans,
        Show.whatGainMeans,
        'Text.BountyTaskRiskLibrary.typeDes',
        'Text.BountyTaskYieldLibrary.typeDes',
      ],
    ),
    finds,
    skillText,
  ]),
);
