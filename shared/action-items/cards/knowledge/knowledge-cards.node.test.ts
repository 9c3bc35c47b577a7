/*
 * Checks what the cards for wiki claims and skills show, and how evidence is described. The card
 * tests build a card from an action with buildTestCard, then read its texts in order, the class
 * names of one text, or the attributes of its file list. The evidence tests call
 * describeClaimEvidence directly, with lookups that stand for a known, an unknown and a deleted
 * canvas.
 */
import type { Node } from "@tiptap/pm/model";
import { expect, test } from "vitest";
import type { ActionItem } from "@/api/types";
import { buildTestCard, cardParts, cardTexts } from "@/client/testing/card-parts";
import { type ClaimEvidence, describeClaimEvidence } from "./describe-claim-evidence";

type Action = ActionItem["action"];

const PAGE = { id: "page", title: "The beta", url: "/m/page" };

/**
 * Finds the first text of the card that matches exactly, and gives its class names, by which
 * additions and struck claims are told apart.
 */
const lookOf = (card: Node, text: string) =>
  cardParts(card, "zr_card_text").find(({ textContent }) => textContent === text)?.attrs.className;

/**
 * One claim for each group, in another order than the card's, and a plain string that has to be
 * dropped. The last claim names the canvas "page", which is the id of PAGE, so its evidence reads
 * as a manual edit.
 */
const claims = [
  { text: "Contest", target_claim_text: "Old", status: "contested", note: "Why", evidence: [] },
  { text: "Update", target_claim_text: "Update", evidence: [{ kind: "canvas", canvas_id: "other" }] },
  { text: "New", status: "supported", evidence: [{ kind: "canvas", canvas_id: "page", author_id: "ana" }] },
  "no claim",
];

test("claims stand in groups, each as what the change makes of it, with what it rests on", () => {
  const card = buildTestCard({ type: "wiki_claims_upsert", wiki_reference: PAGE, claims });
  // New claims come first although they stand third in the input. The contested claim appears as
  // its target "Old", not as its own text "Contest", and its empty evidence gives "No cited
  // sources".
  expect(cardTexts(card)).toEqual([
    "Wiki claims • The beta",
    ...["New claims", "New", "Edited manually"],
    ...["Evidence updates", "Update"],
    ...["Contested claims", "Old", "Why", "No cited sources"],
  ]);
  expect(lookOf(card, "New")).toContain("bg-diff-addition");
  // The bare prefix rules out every diff colour that begins with it, not just the one for
  // additions.
  expect(lookOf(card, "Update")).not.toContain("bg-diff");
  expect(lookOf(card, "Old")).toContain("line-through");
});

// The key "org" is the main wiki and gets no row, while "sales" does. The second action has no
// title either, so its header falls back to "Untitled".
test.each<[Action, string[]]>([
  [{ type: "wiki_claims_upsert", title: "Prices", wiki_key: "org" }, ["New wiki • Prices"]],
  [{ type: "wiki_claims_upsert", wiki_key: "sales" }, ["New wiki • Untitled", "In wiki", "sales"]],
])("a new page names its wiki, unless that is everybody's", (action, texts) => {
  expect(cardTexts(buildTestCard(action))).toEqual(texts);
});

test("a deletion strikes every claim through, a move none that stays true", () => {
  // The slice leaves the claim "New" and the string that isn't a claim.
  const change = { wiki_reference: PAGE, target: { title: "Customers" }, claims: claims.slice(2) };
  const deletion = buildTestCard({ type: "wiki_claims_delete", ...change });
  expect(cardTexts(deletion).slice(0, 3)).toEqual(["Delete wiki claims • The beta", "Delete", "New"]);
  expect(lookOf(deletion, "New")).toContain("line-through");
  const move = buildTestCard({ type: "wiki_claims_move", ...change });
  expect(cardTexts(move).slice(0, 5)).toEqual([
    "Move wiki claims • The beta",
    ...["Destination", "Customers", "Claims", "New"],
  ]);
  // A moved claim is marked as an addition, since it goes on to stand on the destination page.
  expect(lookOf(move, "New")).toContain("bg-diff-addition");
});

test("a skill lists its files by their paths, and none where it has none", () => {
  // The third file has an id but no path, so it has no label to be listed by and must be missing
  // below.
  const files = [
    { path: "a/b.md", type: "inline", content: "Hi" },
    { path: "c.png", type: "file", file_id: "file_1" },
    { type: "file", file_id: "nameless" },
  ];
  const listed = (action: object) =>
    cardParts(buildTestCard({ type: "skill_update", ...action }), "zr_readonly_file_list");
  expect(listed({ files })[0]?.attrs.files).toEqual([
    { label: "a/b.md", fileId: null, inlineContent: "Hi", contentType: null, size: null },
    { label: "c.png", fileId: "file_1", inlineContent: null, contentType: null, size: null },
  ]);
  // An empty list must make no node at all, rather than a node without files.
  expect(listed({ files: [] })).toEqual([]);
});

// The canvas ids cover each answer of the lookup: "page" is the current page, "plan" has a title,
// "waiting" isn't known yet and "gone" is null. The last two cases end as unsupported: a url that
// is a number, and a kind that no branch handles.
test.each<[ClaimEvidence, object]>([
  [
    { kind: "canvas", canvas_id: "page", author_id: "ana", history_id: "h1" },
    { kind: "user", labelTitle: "Edited manually by Ana", authorId: "ana", href: null, meta: "v3" },
  ],
  [
    { kind: "canvas", canvas_id: "plan", author_id: "stranger" },
    { kind: "canvas", label: "Launch plan", href: "/m/plan", authorId: null, meta: null },
  ],
  [
    { kind: "canvas", canvas_id: "waiting" },
    { label: "waiting", href: "/m/waiting", labelMuted: false },
  ],
  [
    { kind: "canvas", canvas_id: "gone", author_id: "ana" },
    { label: "Canvas unavailable", labelMuted: true, href: null, authorName: null },
  ],
  [
    { kind: "url", url: "https://www.press.example/beta/?id=1" },
    { label: "press.example/beta", href: "https://www.press.example/beta/?id=1" },
  ],
  [
    { kind: "url", url: "javascript:alert(1)" },
    { label: "javascript:alert(1)", href: null },
  ],
  [
    { kind: "reported", label: "Ben" },
    { label: "Ben", labelMeta: "· reported" },
  ],
  [
    { kind: "url", url: 5 },
    { kind: "unknown", label: "Unsupported evidence", labelMuted: true },
  ],
  [{ kind: "dream" }, { kind: "unknown", label: "Unsupported evidence", labelMuted: true }],
])("what a claim rests on is shown: %j", (ev, expected) => {
  const canvases: Readonly<Record<string, { title: string } | null>> = {
    plan: { title: "Launch plan" },
    gone: null,
  };
  const shown = describeClaimEvidence({
    ev,
    currentCanvasId: "page",
    // An id that isn't in the record gives undefined, which is how "waiting" differs from "gone".
    lookupCanvas: (id) => canvases[id],
    lookupAuthor: (id) => (id === "ana" ? { name: "Ana" } : null),
    // Answers any id, so the null meta of "plan" shows that the lookup isn't used for evidence
    // without a history_id.
    lookupCanvasHistory: () => ({ version: 3, modified_at: "2026-12-18T09:30:00Z" }),
  });
  // Compares only the fields that a case names; the others may hold anything.
  expect(shown).toMatchObject(expected);
});
