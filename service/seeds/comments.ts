/*
 * Attaches comment threads to passages of a canvas. It opens the canvas's shared Yjs document,
 * searches its text for each quote, and stores the place found as a pair of relative positions on
 * a chat, whose messages sowChat then writes. The text is only read here. The room stays open
 * until the last thread is stored, because the anchors are made from its live text.
 */
import {
  createRelativePositionFromTypeIndex,
  encodeRelativePosition,
  XmlElement,
  type XmlFragment,
  XmlText,
} from "yjs";
import type { CommentAnchor } from "@/api/types";
import type { ServiceContext } from "../context";
import { TEXT } from "../documents/canvas-text";
import { openRoom } from "../documents/room";
import type { ChatRecord } from "../records/chats";
import { by, sowChat } from "./conversations";
import { LAUNCH_PLAN } from "./library";
import { NORTHWIND } from "./northwind";

interface CommentThreadSeed extends Pick<ChatRecord, "id" | "creator_id" | "created_at"> {
  /**
   * Has to stand character for character within one text node; the first place that matches is
   * taken.
   */
  readonly quote: string;
  /**
   * Borrowed from sowChat's signature, because the message type itself is not exported.
   */
  readonly said: Parameters<typeof sowChat>[2];
}

const THREADS: CommentThreadSeed[] = [
  {
    id: "chat_weekendmail",
    creator_id: "user_ana",
    created_at: "2026-12-30T08:12:00.000Z",
    quote: "Who answers support mail on the weekend?",
    said: [
      by(
        "user_ana",
        "Last time nobody looked until Monday. <user:user_ben/Ben%20Okafor>, could your team take it?",
      ),
      by("user_ben", "Yes, from the 13th. I'd like a second person for the first weekend.", {
        reactions: { "👍": ["user_ana", "user_ingrid"] },
        reactions_version: 2,
      }),
      by("user_ingrid", "I'll join."),
    ],
  },
  {
    id: "chat_recordingcosts",
    creator_id: "user_ben",
    created_at: "2026-12-29T14:40:00.000Z",
    quote: "fewer than a tenth of the teams record daily",
    said: [by("user_ben", "It was 6 % last week.")],
  },
];

/** What people say about single passages of the launch plan. */
export function seedComments(service: ServiceContext): void {
  sowComments(service, LAUNCH_PLAN, THREADS);
}

export function sowComments(
  service: ServiceContext,
  canvasId: string,
  threads: readonly CommentThreadSeed[],
): void {
  const room = openRoom(service, { orgId: NORTHWIND, canvasId, isActionItems: false });
  const text = room.document.getXmlFragment(TEXT);
  service.store.transaction(() => {
    for (const { quote, said, ...thread } of threads) {
      const comment_anchor = anchorOf(text, quote);
      // A data folder from before may hold another text by now.
      if (!comment_anchor) continue;
      const chat = { canvas_id: canvasId, purpose: "comment_thread", is_shared: true } as const;
      sowChat(service.store, { ...chat, ...thread, comment_anchor }, said);
    }
  });
  room.close();
}

function anchorOf(text: XmlFragment, quote: string): CommentAnchor | undefined {
  for (const line of linesOf(text)) {
    const start = wordsOf(line).indexOf(quote);
    if (start < 0) continue;
    // Ties a position to a neighbouring character instead of a count, so it moves along when text
    // before it changes. A tie of 0 holds on to the character after the position, -1 to the one
    // before.
    const tied = (index: number, tie: number) =>
      Buffer.from(encodeRelativePosition(createRelativePositionFromTypeIndex(line, index, tie))).toString(
        "base64",
      );
    // A quote of 5 characters found at 10 is tied to its first character at 10 and, from 15, back
    // to its last. Words typed right before or after it stay outside.
    return { start: tied(start, 0), end: tied(start + quote.length, -1), quoted_text: quote };
  }
  return undefined;
}

function linesOf(text: XmlFragment): XmlText[] {
  // Goes down into nested elements in document order; a child that is neither text nor element
  // adds nothing.
  return text.toArray().flatMap((child) => {
    if (child instanceof XmlText) return [child];
    return child instanceof XmlElement ? linesOf(child) : [];
  });
}

function wordsOf(line: XmlText): string {
  // An embedded object counts as one position in Yjs, so one space stands in for it. Without that,
  // each index after it would be too low.
  return line
    .toDelta()
    .map(({ insert }: { insert: unknown }) => (typeof insert === "string" ? insert : " "))
    .join("");
}
