/*
 * Checks the mention helpers as plain functions, without a browser or a service. The ranking tests
 * share one list of options, whose order differs from the expected results, so that a pass shows
 * real sorting. The tree tests build small markdown nodes by hand and cover both how a mention
 * link is recognized and how the walk behaves when its visitor changes the tree.
 */
import { expect, test } from "vitest";
import { mentionNotificationScope } from "./audience";
import { isMentionLink, type MarkdownNode, mentionNodeText, walkMentionNodes } from "./mention-nodes";
import { groupMentionOption, type MentionOption, rankMentionOptions } from "./mention-options";

/**
 * The label doubles as the target, so labels have to differ for the results to be told apart.
 */
function option(kind: MentionOption["kind"], label: string, description?: string): MentionOption {
  return { kind, target: label, label, description };
}

const OPTIONS = [
  option("audience", "here", "Notify everyone with access"),
  option("group", "Android"),
  option("user", "Dana", "dana@example.com"),
  option("user", "Zoe", "ann@example.com"),
  option("user", "Marc Anders"),
  option("user", "Ann", "hello@example.com"),
  option("user", "Bo", "bo@example.com"),
];

function rank(query: string): string[] {
  const fields = ({ label: name, description, kind }: MentionOption) => ({ name, description, kind });
  return rankMentionOptions(OPTIONS, query, fields).map((found) => found.label);
}

test("people come first, and the closest name before a mere likeness", () => {
  // The blanks and capitals are normalized to "an". Ann starts with it (1), Marc Anders has a word
  // that does (2), Zoe's address starts with it (4) and Dana merely contains it (6). Android would
  // get 1 but is a group, so it follows all the people.
  expect(rank(" AN ")).toEqual(["Ann", "Marc Anders", "Zoe", "Dana", "Android"]);
  expect(rank("ann")).toEqual(["Ann", "Zoe"]);
  expect(rank("notify")).toEqual(["here"]);
  // A blank query filters nothing out.
  expect(rank(" ")).toHaveLength(OPTIONS.length);
});

test("a group says how many people it calls", () => {
  expect(groupMentionOption({ id: "1", name: "Ops", member_count: 1 }).description).toBe(
    "User group · 1 member",
  );
});

test("only everyone reaches the whole organization", () => {
  const scopes = ["everyone", "here"].map((target) => mentionNotificationScope({ kind: "audience", target }));
  expect(scopes).toEqual(["organization", "none"]);
});

function link(url: string, value: string): MarkdownNode {
  return { type: "link", url, children: [{ type: "text", value }] };
}

test("a mention in angle brackets is told from a link that is named like one", () => {
  expect(isMentionLink(link("user:1|Ana", "user:1|Ana"))).toBe(true);
  // Address and text must both begin with a mention prefix; here the text doesn't, and in the next
  // case the address doesn't.
  expect(isMentionLink(link("user:1", "Ana"))).toBe(false);
  expect(isMentionLink(link("https://example.com", "user:1"))).toBe(false);
});

test("a walk finds every text once, also when mentions take its place", () => {
  const tree: MarkdownNode = {
    type: "root",
    children: [
      { type: "paragraph", children: [{ type: "text", value: "Hi " }, link("user:1", "user:1")] },
      link("https://example.com", "docs"),
    ],
  };
  const found: string[] = [];
  walkMentionNodes(tree, (node, index, parent) => {
    found.push(mentionNodeText(node));
    if (node.type !== "link") return undefined;
    parent.children.splice(index, 1, { type: "mention", children: [{ type: "text", value: "Ana" }] });
    // Going on behind the new node keeps the walk out of it. Answering the same index would lead
    // into the mention and report its "Ana" as well.
    return index + 1;
  });
  expect(found).toEqual(["Hi ", "<user:1>", "docs"]);
});
