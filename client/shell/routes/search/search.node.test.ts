/*
 * Checks the search validators against addresses that mix good and bad parameters. Each row goes
 * through one validator, and what comes back is compared with what should survive. The rows pin
 * down the differences between the shared rules: which lists may end up empty, where a single text
 * becomes a list, which dates need a full time and zone, and where one bad member costs the whole
 * list.
 */
import { expect, it } from "vitest";
import { validateAgentSearch } from "./validate-agent-search";
import { validateAgentsSearch } from "./validate-agents-search";
import { validateAuditLogSearch } from "./validate-audit-log-search";
import { validateCanvasesSearch } from "./validate-canvases-search";
import { validateConnectorSettingsSearch } from "./validate-connector-settings-search";
import { validateConnectorsSearch } from "./validate-connectors-search";
import { validateFolderSearch } from "./validate-folder-search";
import { validateMarketplaceSearch } from "./validate-marketplace-search";
import { validatePullRequestsSearch } from "./validate-pull-requests-search";
import { validateSkillsSearch } from "./validate-skills-search";
import { validateUsageSearch } from "./validate-usage-search";

// A row holds the validator, the raw search and what is kept. Similar input can end differently:
// pr_state ["lost"] stays as an empty list, while external_origin_type ["carrier_pigeon"]
// disappears, because knownMembers turns an empty result into undefined. For agent runs, naming
// all five statuses drops the filter, but one status given twice is kept once. A folder tab of
// "notes" isn't dropped at all: it becomes "meetings".
it.each([
  [validateSkillsSearch, { status: "library", query: "", sort_by: "age" }, { status: ["library"] }],
  [
    validateSkillsSearch,
    { status: ["library", "lost"], query: "notes" },
    { status: ["library"], query: "notes" },
  ],
  [validateSkillsSearch, { status: "lost", sort_direction: "up" }, {}],
  [validatePullRequestsSearch, { pr_state: ["lost"], view: "all" }, { pr_state: [], view: "all" }],
  [
    validatePullRequestsSearch,
    { created_at_from: "2026-12-01T00:00:00.000Z", created_at_to: "soon", sort_by: "title" },
    { created_at_from: "2026-12-01T00:00:00.000Z", sort_by: "title" },
  ],
  [
    validateMarketplaceSearch,
    { sort_by: "install_count", sort_direction: "up", creator_id: "ben" },
    { sort_by: "install_count", creator_id: "ben" },
  ],
  [validateConnectorsSearch, { categories: ["chat", 3, "chat", "code"] }, { categories: ["chat", "code"] }],
  [validateConnectorsSearch, { categories: [], connect: "slack", filter: 7 }, { connect: "slack" }],
  [validateConnectorsSearch, { categories: "chat" }, { categories: ["chat"] }],
  [
    validateConnectorSettingsSearch,
    { categories: ["chat", "chat"], query: "", x: 1 },
    { categories: ["chat"] },
  ],
  [
    validateUsageSearch,
    { period_start: "2026-12-01T00:00:00.000+01:00", period_end: "2026-12-07" },
    { period_start: "2026-12-01T00:00:00.000+01:00" },
  ],
  [
    validateAuditLogSearch,
    {
      event_type: ["signed_in", "toString"],
      user_id: ["user_ana", 3],
      sent_at_from: "2026-12-01T00:00:00.000Z",
    },
    { event_type: ["signed_in"], user_id: ["user_ana"], sent_at_from: "2026-12-01T00:00:00.000Z" },
  ],
  [
    validateCanvasesSearch,
    {
      canvas_type: ["meeting", "lost", "meeting"],
      external_origin_type: ["carrier_pigeon"],
      shared_with: ["organization", 3],
      created_at_from: "2026-12-01T10:00Z",
      created_at_to: "2026-12-07T22:59:59.999Z",
      view: "mine",
      search: "true",
      lost: 1,
    },
    { canvas_type: ["meeting"], created_at_to: "2026-12-07T22:59:59.999Z" },
  ],
  [
    validateAgentsSearch,
    { create: "yes", view: "mine", status: ["draft", "lost"], sort_by: "age", query: "", creator_id: 7 },
    { status: ["draft"] },
  ],
  [validateAuditLogSearch, { event_type: "lost", user_id: [], sent_at_to: "soon" }, {}],
  [validateFolderSearch, { tab: "canvases", view: "mine", query: "", sort_by: "relevance" }, {}],
  [
    validateAgentSearch,
    {
      status: ["error_failed", "lost", "error_failed"],
      view: "all",
      created_at_from: "2026-12-01",
      sort_by: "relevance",
    },
    { status: ["error_failed"] },
  ],
  [
    validateAgentSearch,
    { status: ["pending", "running", "error_retrying", "error_failed", "completed"], view: "created" },
    { view: "created" },
  ],
  [validateFolderSearch, { tab: "notes", view: "created" }, { tab: "meetings", view: "created" }],
])("drops from an address what %o doesn't understand: %o", (validate, given, kept) => {
  // toEqual treats a key that holds undefined as absent. That lets a row expect {} although the
  // validators name each failed parameter with undefined; toStrictEqual would fail on those rows.
  expect(validate(given)).toEqual(kept);
});
