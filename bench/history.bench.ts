import type { Node } from "@tiptap/pm/model";
import { diffNodeLists } from "@/client/editor/diff/diff-nodes";
import { interviewNotes } from "@/service/seeds/interview-notes";
import { readDocument } from "@/shared/document/markdown/engines";
import { canvasSchema } from "@/shared/document/schema/document-schema";
import { type Figure, median } from "./figure";

const ROUNDS = 9;
const CHANGES = 20;

/** How long it takes to find what changed between two versions of the long canvas. */
export default async function measureHistory(): Promise<Figure[]> {
  const notes = interviewNotes();
  const times: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    // Read anew, as they come from the service: no node is the same in both.
    const before = readDocument("legacy", canvasSchema, notes);
    const after = withChanges(readDocument("legacy", canvasSchema, notes));
    const started = performance.now();
    const changes = diffNodeLists(before.children, after.children);
    times.push(performance.now() - started);
    if (changes.length < CHANGES) throw new Error(`Only ${changes.length} changes were found`);
  }
  const [first = Number.NaN] = times;
  const what = "2,000 blocks with 20 changes, compared";
  return [
    { what, value: median(times), unit: "ms", limit: 100 },
    { what: "the same for the first time", value: first, unit: "ms" },
  ];
}

/** Words change, blocks come and go, from the first to the last. */
function withChanges(text: Node): Node {
  const step = Math.floor(text.childCount / CHANGES);
  const added = canvasSchema.node("paragraph", null, [canvasSchema.text("Written later.")]);
  const blocks = text.children.flatMap((block, index) => {
    if (index % step !== 0 || index / step >= CHANGES) return [block];
    const kind = (index / step) % 3;
    if (kind === 0) return [added, block];
    if (kind === 1) return [];
    return [block.isTextblock ? block.copy(block.content.addToEnd(canvasSchema.text(" And more."))) : added];
  });
  return canvasSchema.node("doc", null, blocks);
}
