import type { S2C_RoleSignInSevenInfo } from '../../src/net/proto.gen.ts';
import { FEATURE } from '../../src/rules/features.ts';
import { DAYS, isDue } from '../../src/rules/signIn.ts';
import { things } from '../../src/rules/things.ts';
import type { Feature } from '../turn/feature.ts';
import { whole } from '../turn/messages.ts';
import { refuse } from '../turn/refusal.ts';
import { row } from '../turn/tables.ts';

declare module '../turn/role.ts' {
  interface Role {
    signIn: S2C_RoleSignInSevenInfo;
  }
}

/** A present on each of the first seven days with a visit. A missed day only delays the next one. */
export const signIn: Feature = {
  role: () => ({ signIn: whole('S2C_RoleSignInSevenInfo') }),
  tells: { S2C_RoleSignInSevenInfo: ({ role }) => role.signIn },

  answers: {
    C2S_SignInSeven_Sign({ role, now, need, reward, send }) {
      const { signIn } = role;
      need(row('FunctionOpen', FEATURE.signIn));
      if (signIn.signCount >= DAYS) refuse('already taken');
      if (!isDue(signIn.stime * 1000, now * 1000)) refuse('no more today');
      signIn.signCount += 1;
      signIn.stime = now;
      const { rewardType, rewardId, rewardNum } = row('SignInSeven', signIn.signCount);
      reward(things(rewardType, rewardId, rewardNum));
      send('S2C_SignInSeven_Sign', signIn);
    },

    C2S_SignInSeven_Extra({ role: { signIn }, reward, send }, { id }) {
      const day = row('SignInSeven', id);
      if (!day.extraReward) refuse('not there', `no extra reward on day ${id}`);
      if (signIn.signCount < id) refuse('not open yet');
      if (signIn.extraLog.includes(id)) refuse('already taken');
      signIn.extraLog.push(id);
      reward(things(day.extraRewardType, day.extraRewardId, day.extraRewardNum));
      send('S2C_SignInSeven_Extra', { id });
    },
  },
};
