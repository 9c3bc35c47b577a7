/*
 * Checks followNode on plain documents, without an editor. Each case builds a version before and
 * one after, and compares the place that is found with sizes counted by hand.
 */
import type { Node } from "@tiptap/pm/model";
import { expect, test } from "vitest";
import { canvasSchema } from "@/shared/document/schema/document-schema";
import { followNode } from "./followed-node";

const paragraph = (text: string) =>
  canvasSchema.node("paragraph", null, text ? [canvasSchema.text(text)] : []);
const picture = (src: string) => canvasSchema.node("image", { src });
const doc = (...blocks: Node[]) => canvasSchema.node("doc", null, blocks);

/**
 * The twin equals the image in content but is another object, and followNode compares objects.
 */
const [one, two, image, twin] = [paragraph("one"), paragraph("two"), picture("a"), picture("a")];
const below = picture("b");

// The picture starts at 5, behind "one" with its three letters and two edges. "one more" has eight
// letters, which moves it to 10.
test.each([
  ["text above grows", doc(paragraph("one more"), image, two), 10],
  ["a block comes above", doc(paragraph("x"), one, image, two), 8],
  ["an equal picture comes above", doc(one, twin, image, two), 6],
  ["text changes above and below", doc(paragraph("on"), image, paragraph("tw")), 4],
  ["it moves", doc(two, one, image), 10],
  ["it goes", doc(one, two), undefined],
  ["it goes, and another one stands below", doc(one, below, two), undefined],
  ["it gets another size", doc(one, canvasSchema.node("image", { src: "a", width: 5 }), two), 5],
])("a picture is found again when %s", (_, after, position) => {
  const before = after.children.includes(below) ? doc(one, image, below, two) : doc(one, image, two);
  const place = followNode({ node: image, position: 5 }, before, after);
  expect(place?.position).toBe(position);
  expect(place && after.nodeAt(place.position)).toBe(place?.node ?? null);
});

test("a line is still the same after a letter was written in it", () => {
  const changed = paragraph("twos");
  const place = followNode({ node: two, position: 5 }, doc(one, two), doc(one, changed));
  expect(place).toEqual({ node: changed, position: 5 });
});

test("a line that was removed isn't taken for the next one, which begins alike", () => {
  const three = paragraph("three");
  // Both lines begin with "t", so the difference starts inside the line and "three" now stands at
  // 5. It is refused because it was already a sibling before.
  expect(followNode({ node: two, position: 5 }, doc(one, two, three), doc(one, three))).toBeNull();
});
