import { arrange, layers, screen } from '../../kit/index.ts';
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
      [10926, 10927, 10928, 'Text.BountyTaskRiskLibrary.typeNameId', 'Text.BountyTaskYieldLibrary.typeNameId'],
      [10950, 10951, 10952, 'Text.BountyTaskRiskLibrary.typeDes', 'Text.BountyTaskYieldLibrary.typeDes'],
    ),
    finds,
    skillText,
  ]),
);
