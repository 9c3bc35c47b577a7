import type { ActionItemOption } from "@/shared/document/schema/action-items/field-nodes";

const CHAT_KINDS = ["channel", "group_chat", "personal_dm", "one_on_one_chat"] as const;

const MOST_AVATARS = 3;

export interface ChatParticipant {
  readonly name: string;
  readonly imageUrl: string | null;
}

interface ChatOption {
  readonly kind: (typeof CHAT_KINDS)[number];
  readonly subtitle: string | null;
  readonly participants: readonly ChatParticipant[];
}

/** The chat that an option stands for; null when it stands for none. */
export function parseChatOptionData({ data }: Pick<ActionItemOption, "data">): ChatOption | null {
  const kind = CHAT_KINDS.find((known) => known === data?.kind);
  if (!kind) return null;
  const subtitle = typeof data?.subtitle === "string" ? data.subtitle : null;
  const participants = Array.isArray(data?.participants) ? data.participants : [];
  return { kind, subtitle, participants: participants.flatMap(readParticipant) };
}

/** Whose pictures stand for a chat. A channel has an icon of its own. */
export function chatFaces({ kind, participants }: ChatOption): readonly ChatParticipant[] {
  if (kind === "channel") return [];
  return participants.slice(0, kind === "personal_dm" ? 1 : MOST_AVATARS);
}

function readParticipant(value: unknown): ChatParticipant[] {
  const { name, image_url } = Object(value);
  if (typeof name !== "string") return [];
  return [{ name, imageUrl: typeof image_url === "string" ? image_url : null }];
}
