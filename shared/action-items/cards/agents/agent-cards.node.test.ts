/*
 * Builds agent cards from sparse actions and checks their headings and links, then reads a launch
 * card back into an action to see which options it reports.
 */
import { expect, test } from "vitest";
import type { ActionItem } from "@/api/types";
import { buildTestCard, cardParts } from "@/client/testing/card-parts";
import { rebuildActionItemFromFields } from "@/shared/action-items/record/rebuild-action-item";

type Action = ActionItem["action"];

const RUN = { title: "Count the files", url: "/m/run" };

// Most rows leave out fields that a full proposal would have. The run cards must then fall back to
// “Untitled”, even where the agent is null, and the Lovable card must link to its fixed address
// ahead of any pictures.
test.each<[name: string, links: readonly string[], action: Action]>([
  ["Cursor Agent • Follow up", [], { type: "cursor_agent_follow_up" }],
  ["Cursor Agent • Launch", [], { type: "cursor_agent_launch" }],
  ["Korvel Coding Agent", [], { type: "coding_agent_launch" }],
  ["Follow up • Count the files", ["/m/run"], { type: "run_follow_up", canvas: RUN }],
  ["Follow up • Untitled", ["/m/run"], { type: "run_follow_up", canvas: { url: "/m/run" } }],
  ["Run automation • Untitled", [], { type: "automation_run", agent: null }],
  ["Start run • Count", [], { type: "run_start", title: "Count" }],
  [
    "Build with Lovable",
    ["https://lovable.dev/links", "https://x.example/a.png"],
    { type: "lovable_build", image_urls: ["https://x.example/a.png"] },
  ],
  ["Build with Lovable", ["https://lovable.dev/links"], { type: "lovable_build" }],
])("a card is called “%s” and has the links %j", (name, links, action) => {
  const card = buildTestCard(action);
  expect(cardParts(card, "zr_card_text")[0]?.textContent).toBe(name);
  expect(cardParts(card, "zr_link").map(({ attrs }) => attrs.href)).toEqual(links);
});

test("a launch says what its boxes show, also where the proposal said nothing of it", () => {
  const launch = { type: "cursor_agent_launch", repo: "a/b", prompt: "Do it" };
  // The card is read back without any change, so whatever the result has beyond the proposal was
  // put there by the card itself.
  const rebuilt = (more: object) =>
    rebuildActionItemFromFields(buildTestCard({ ...launch, ...more }))?.action;
  expect(rebuilt({})).toEqual({ ...launch, auto_create_pr: true, open_as_cursor_github_app: false });
  // Both values are the opposite of the defaults. A given false must survive where the default is
  // true.
  const chosen = { auto_create_pr: false, open_as_cursor_github_app: true };
  expect(rebuilt(chosen)).toEqual({ ...launch, ...chosen });
});
