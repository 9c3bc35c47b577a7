/*
 * Tells whether any stored record still names a bot, as the one an automation runs as, as creator,
 * as group member or as somebody a canvas or connection is shared with. It only reads.
 */
import type { Store } from "../store/store";
import { automations } from "./automations";
import { canvases } from "./canvases";
import { chats } from "./chats";
import { connectionShares } from "./connection-shares";
import { groups } from "./groups";

/** Whether a bot has left something behind, or was let into something: that would then belong to nobody. */
export function isBotInUse(store: Store, botId: string): boolean {
  // Grants without a user id never match.
  const isNamed = ({ grantee_user_id }: { readonly grantee_user_id?: string | null | undefined }) =>
    grantee_user_id === botId;
  // Stops at the first hit. A bot that is in use nowhere costs a pass through four whole
  // collections.
  return (
    automations(store)
      .list()
      .some(({ run_as_user_id }) => run_as_user_id === botId) ||
    canvases(store)
      .list()
      .some(({ creator_id, grants }) => creator_id === botId || grants.some(isNamed)) ||
    chats(store).listBy("creator_id", botId).length > 0 ||
    groups(store)
      .list()
      .some(({ member_ids }) => member_ids.includes(botId)) ||
    connectionShares(store)
      .list()
      .some(({ grantees }) => grantees.some(isNamed))
  );
}
