import { checkName } from '../names.ts';
import { refuse } from '../refusal.ts';
import { beginCareer, chooseAvatar, type Role } from '../role.ts';
import { row } from '../tables.ts';
import type { Answering } from '../turn.ts';

/** The avatars of new players; others are bought. */
const firstAvatars = [101, 102];

/** These steps make a role; what has become of it later is not theirs to change. */
function stillNew({ careers }: Role): void {
  if (careers.length) refuse('not now');
}

/** The steps of a new role. The account remembers each, so the player can go on at any time. */
export const creation: Answering = {
  C2S_InitRoleImage({ role, send }, { image_id }) {
    stillNew(role);
    if (!firstAvatars.includes(image_id)) refuse('not there');
    chooseAvatar(role, image_id);
    send('S2C_InitRoleImage', { image_id });
  },

  C2S_ReferralNpc({ role, send }, { npc_id }) {
    role.referrer = npc_id;
    send('S2C_ReferralNpc', { npc_id });
  },

  C2S_InitRoleName(turn, { role_name }) {
    const { role, send } = turn;
    stillNew(role);
    // Somebody may have been quicker. The panel still waits and shows this code; as an error it would end the connection.
    const code = checkName(role_name, turn);
    if (code) return send('S2C_CheckName', { code });
    role.info.name = role_name;
    send('S2C_InitRoleName', { role_name });
  },

  C2S_TutorialGuide({ role, send }, { guide_id, currency_count }) {
    if (guide_id === role.tutorial.guide_record + 1) role.tutorial = { guide_record: guide_id, currency_count };
    send('S2C_TutorialGuide', role.tutorial);
  },

  C2S_InitRoleProfession({ role, need, send }, { profession }) {
    stillNew(role);
    if (!role.info.name) refuse('not ready');
    need(row('RoleCareer', profession));
    beginCareer(role, profession);
    send('S2C_InitRoleProfession', { profession });
  },
};
