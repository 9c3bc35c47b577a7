import type { Chat, CurrentUser } from "@/api/types";

/** What somebody may do with a chat that they take part in. */
export interface ChatRights {
  readonly canMakePrivate: boolean;
  /** Archive it, bring it back and delete it. */
  readonly canPutAway: boolean;
}

/** Who began a chat decides about it. Others put it away where they may change the canvas. */
export function chatRights({ creator_id }: Chat, user: CurrentUser | null, canEdit: boolean): ChatRights {
  const isOwn = creator_id === undefined || creator_id === user?.id;
  return { canMakePrivate: isOwn, canPutAway: isOwn || canEdit };
}
