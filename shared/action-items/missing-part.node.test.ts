/*
 * Checks what `missingPart` answers to single actions: each row pairs a piece of the expected
 * sentence with an action, or undefined where nothing is missing.
 */
import { expect, test } from "vitest";
import { missingPart } from "./missing-part";

/**
 * Spread into message rows so that the channel counts as given and only the content is at stake.
 */
const CHANNEL = { channel: { id: "beta" } };
const REQUIRED = { key: "city", label: "City", required: true, editable: true };

// Null recipients pass because that mail is a draft. The message " \n" counts as missing since
// blanks are trimmed, while the empty Slack message passes because `file_ids` has an entry.
test.each([
  ["Choose who gets", { type: "gmail_message", to: [], subject: "Hello" }],
  [undefined, { type: "gmail_message", to: null, draft: true }],
  [undefined, { type: "outlook_mail_message", bcc: ["board@northwind.example"] }],
  ["Choose where", { type: "discord_message", message: "Hello" }],
  ["Write the message", { type: "discord_message", message: " \n", ...CHANNEL }],
  [undefined, { type: "slack_message", message: "", file_ids: ["file_1"], ...CHANNEL }],
  ["Choose the file", { type: "google_drive_file_upload", file: null, file_id: null, name: "Note" }],
  ["Give it a title", { type: "issue_create", title: "" }],
  // What an update doesn't say stays as it is there.
  [undefined, { type: "issue_update", issue_reference: { title: "Tables" }, priority: "high" }],
  ["Give it a title", { type: "issue_update", issue_reference: { title: "Tables" }, title: "" }],
  ["Write what you think", { type: "github_pull_request_review", review_status: "REQUEST_CHANGES" }],
  [undefined, { type: "github_pull_request_review", review_status: "APPROVE" }],
  ['Fill in "City"', { type: "mcp_tool_call", argument_fields: [REQUIRED], arguments: { city: "" } }],
  [undefined, { type: "mcp_tool_call", argument_fields: [REQUIRED], arguments: { city: "Oslo" } }],
])("people are told %j of %j", (answer, action) => {
  // `toContain` lets a row hold just a part of the sentence.
  if (answer) expect(missingPart(action)).toContain(answer);
  else expect(missingPart(action)).toBeUndefined();
});
