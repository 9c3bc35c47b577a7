/*
 * Works out the onboarding steps afresh from the records of other collections; no progress is
 * stored here, so a step can become undone when its records go. The first message, the automation
 * and the meeting are looked up for the person, the chat platform and the members for the whole
 * organisation.
 */
import type { OnboardingStatus } from "@/api/types";
import { lookup } from "../store/record-index";
import type { Store } from "../store/store";
import { canvases } from "./canvases";
import { channels } from "./channels";
import { entriesOf, isMessage } from "./chat-log";
import { chats } from "./chats";
import { invitations } from "./invitations";
import { type Person, people } from "./people";
import { recordings } from "./recordings";

/** How many have to be invited, or to have come after the first person. */
const INVITED_MEMBERS = 3;

/**
 * Canvases of another type get null as their key, so they aren't found under anybody's id.
 */
const automationsOf = lookup(canvases, ({ canvas_type, creator_id }) =>
  canvas_type === "agent" ? creator_id : null,
);
const membersOf = lookup(people, ({ organization_id, type }) => (type === "user" ? organization_id : null));
/**
 * Added to the members and compared with `INVITED_MEMBERS`: one member and three pending
 * invitations make 4, which is more than 3 and passes; one and two make 3, which doesn't.
 */
const openInvitationsOf = lookup(invitations, ({ organization_id, state }) =>
  state === "pending" ? organization_id : null,
);
const chatPlatformsOf = lookup(channels, ({ organization_id, type }) =>
  type === "slack_channel" || type === "microsoft_teams_channel" ? organization_id : null,
);

/** What a person and their organisation have done of what makes Korvel useful to them. */
export function onboardingStatus(store: Store, person: Person): OnboardingStatus {
  const organizationId = person.organization_id;
  return {
    has_sent_first_message: hasWritten(store, person),
    has_created_agent: automationsOf(store, person.id).length > 0,
    has_connected_chat_platform: chatPlatformsOf(store, organizationId).length > 0,
    has_invited_members:
      membersOf(store, organizationId).length + openInvitationsOf(store, organizationId).length >
      INVITED_MEMBERS,
    has_transcribed_meeting: recordings(store).listBy("user_id", person.id).length > 0,
  };
}

/**
 * Looks only into chats that the person created, so a message in somebody else's chat doesn't
 * count. The message must also be their own, as others may have written there.
 */
function hasWritten(store: Store, person: Person): boolean {
  return chats(store)
    .listBy("creator_id", person.id)
    .some(({ id }) => entriesOf(store, id).some((entry) => isMessage(entry) && entry.user_id === person.id));
}
