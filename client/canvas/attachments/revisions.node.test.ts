/*
 * Checks the texts for a version's origin and the fallback for an unreadable time. Each case in
 * the table names the fields that matter to it, and the test fills in the rest.
 */
import { expect, test } from "vitest";
import type { AttachmentRevision } from "@/api/types";
import { describeRevisionOrigin, formatRevisionTime } from "./revisions";

const ana = { id: "ana", full_name: "Ana Ruiz", email: "ana@northwind.example" };

// Version 4 from a migration shows that the source is looked at before the number.
test.each<[Partial<AttachmentRevision>, string]>([
  [{ source: "migration", version: 4 }, "Original attachment"],
  [{ source: "user", version: 1 }, "Added by Ana Ruiz"],
  [{ source: "user", version: 2 }, "Updated by Ana Ruiz"],
  [{ source: "assistant", version: 1 }, "Added by Korvel for Ana Ruiz"],
  [
    { source: "assistant", version: 3, author: { ...ana, full_name: "" } },
    "Updated by Korvel for ana@northwind.example",
  ],
])("%j reads %s", (revision, text) => {
  const file = { id: "file_1", filename: "a" };
  const common = { id: "1", version: 1, created_at: "", source: "user", author: ana, file };
  // The case is spread last, so its fields win over the common ones.
  expect(describeRevisionOrigin({ ...common, ...revision })).toBe(text);
});

test("a time that can't be read is unknown", () => {
  expect(formatRevisionTime("yesterday", true)).toBe("Unknown time");
});
