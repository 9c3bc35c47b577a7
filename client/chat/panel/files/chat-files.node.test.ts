/*
 * Checks two pure functions without a browser: one finds the canvas attachment that a chat's file
 * stands for, the other words the line about a file's version, author and age. Both get the same
 * file record, and the clock is a fixed number, so the results don't depend on when the tests run.
 */
import { expect, test } from "vitest";
import type { CanvasAttachment, FileRecord } from "@/api/types";
import type { OutputFileHistory } from "@/client/chat/store/chat-message";
import { describeOutputFileHistory } from "./describe-output-file";
import { findCanvasAttachment } from "./find-canvas-attachment";

const file: FileRecord = { id: "file_1", filename: "plan.md", created_at: "2027-01-01T09:00:00Z" };
const attachment = (id: string, fileId: string): CanvasAttachment => ({
  id,
  data: { type: "file", file: { ...file, id: fileId } },
});

test("a displayed file belongs to the attachment that it was shown from, and to no other", () => {
  const canvasAttachments = [attachment("other", "file_2"), attachment("own", "file_1")];
  const find = (preferredCanvasAttachmentId: string | null) =>
    findCanvasAttachment({ file, canvasAttachments, preferredCanvasAttachmentId })?.id;
  // Without a preferred id the file's own id decides, so file_1 finds "own". A preferred id
  // decides alone: "other" wins although it holds file_2, and "removed" finds nothing and doesn't
  // fall back to "own".
  expect([find(null), find("other"), find("removed")]).toEqual(["own", "other", undefined]);
});

/**
 * Ages count back from here: the canvas's `updated_at` is 2 days ago, its `created_at` 5, and the
 * file's own `created_at` 7.
 */
const NOW = Date.parse("2027-01-08T12:00:00Z");
const onCanvas = (version: number): CanvasAttachment => ({
  id: "attachment_1",
  version,
  author: { name: "Ana Ruiz" },
  created_at: "2027-01-03T12:00:00Z",
  updated_at: "2027-01-06T12:00:00Z",
});
const history = (more: Partial<OutputFileHistory>): OutputFileHistory => ({
  action: null,
  authorName: "Ben Okafor",
  modifiedAt: "2027-01-07T12:00:00Z",
  canvasAttachmentId: null,
  version: null,
  ...more,
});

// With a history, its version, author and time win over the canvas's, and a null action counts as
// "displayed", which names no author. Without one, a version above 1 takes the canvas's
// `updated_at` (version 3: 2 days ago) and version 1 its `created_at` (5 days ago).
test.each([
  ["Version 1 · yesterday", history({}), undefined],
  ["Version 4 · yesterday", history({ action: "displayed", version: 4 }), onCanvas(5)],
  ["Version 5 · Korvel for Ben Okafor · yesterday", history({ action: "updated" }), onCanvas(5)],
  ["Version 1 · Korvel · yesterday", history({ action: "created", authorName: "Korvel" }), undefined],
  ["Version 3 · Korvel for Ana Ruiz · 2 days ago", undefined, onCanvas(3)],
  ["Version 1 · Korvel for Ana Ruiz · 5 days ago", undefined, onCanvas(1)],
  ["Version 1 · Korvel · 7 days ago", undefined, undefined],
])("a file of the assistant is told as %s", (line, historyMetadata, canvasAttachment) => {
  expect(describeOutputFileHistory({ file, canvasAttachment, historyMetadata, nowMs: NOW })).toBe(line);
});
