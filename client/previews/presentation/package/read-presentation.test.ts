/*
 * Tests that build small presentations as zip packages in memory and hand their bytes to
 * readPresentation. The first group checks which slides the deck holds, in what order and at what
 * size. The second breaks one thing at a time and expects the promise to be rejected.
 */
import { strToU8, zipSync } from "fflate";
import { describe, expect, test } from "vitest";
import { readPresentation } from "./read-presentation";

/**
 * Both the namespace of r:id and the start of a relationship's type. With "/slide" after it, the
 * type has the ending that listSlidePaths looks for.
 */
const RELATIONS = "http://schemas.openxmlformats.org/officeDocument/2006/relationships";
const slide = (text = "") =>
  `<p:sld xmlns:p="urn:p" xmlns:a="urn:a"><p:cSld><p:spTree>${text}</p:spTree></p:cSld></p:sld>`;
/**
 * All three slides lie in every package that presentation() builds, so a slide that isn't listed
 * must be left out although it is there.
 */
const SLIDES = Object.fromEntries([1, 2, 10].map((number) => [`ppt/slides/slide${number}.xml`, slide()]));

function pack(parts: Readonly<Record<string, string>>): Uint8Array {
  return zipSync(Object.fromEntries(Object.entries(parts).map(([path, text]) => [path, strToU8(text)])));
}

function presentation(ids: readonly string[], related: readonly string[], more = ""): Record<string, string> {
  const listed = ids.map((id) => `<p:sldId id="256" r:id="${id}"/>`).join("");
  const relationships = related.map(
    (name) => `<Relationship Id="${name}" Type="${RELATIONS}/slide" Target="/ppt/slides/${name}.xml"/>`,
  );
  return {
    "ppt/presentation.xml": `<p:presentation xmlns:p="urn:p" xmlns:r="${RELATIONS}"><p:sldIdLst>${listed}</p:sldIdLst>${more}</p:presentation>`,
    "ppt/_rels/presentation.xml.rels": `<Relationships>${relationships.join("")}</Relationships>`,
    ...SLIDES,
  };
}

test.each([
  ["as listed, each once", ["slide10", "slide1", "slide10"], ["slide1", "slide2", "slide10"], [10, 1]],
  ["as related, without a list", [], ["slide2", "slide1"], [2, 1]],
  ["by number, without either", [], [], [1, 2, 10]],
])("slides stand %s", async (_, listed, related, expected) => {
  const deck = await readPresentation(pack(presentation(listed, related, '<p:sldSz cx="12192000" cy="1"/>')));
  // The first digits of a path are the slide's number: "ppt/slides/slide10.xml" gives 10.
  expect(deck.slides.map(({ path }) => Number(/\d+/.exec(path)?.[0]))).toEqual(expected);
  // The width is within the limits and stays. The height of 1 is raised to the shortest side, one
  // inch.
  expect(deck).toMatchObject({ width: 12_192_000, height: 914_400 });
  expect(deck.slides[0]).toMatchObject({ background: { type: "solid", color: "#ffffff" }, elements: [] });
});

describe("a file that can't be shown says so", () => {
  const deck = presentation(["slide1"], ["slide1"]);
  // The later key wins, so this replaces the first slide and leaves the rest of the package whole.
  const withSlide = (text: string) => pack({ ...deck, "ppt/slides/slide1.xml": text });
  // An entity of 1,000 letters, named 1,000 times: about 4 KB of markup that would grow to a
  // million letters.
  const growing = `<!DOCTYPE p [<!ENTITY a "${"a".repeat(1000)}">]>${slide("&a;".repeat(1000))}`;

  test.each([
    ["no package", strToU8("%PDF-1.7")],
    ["locked with a password", Uint8Array.of(0xd0, 0xcf, 0x11, 0xe0, 0xa1, 0xb1, 0x1a, 0xe1)],
    ["cut off", pack(deck).subarray(0, 600)],
    ["another kind of document", pack({ "xl/workbook.xml": "<workbook/>" })],
    ["a damaged slide", withSlide(slide().slice(0, -5))],
    ["a slide without shapes", withSlide('<p:sld xmlns:p="urn:p"/>')],
    ["text that grows when it is read", withSlide(growing)],
    ["a slide of endless text", withSlide(slide(" ".repeat(17 * 1024 * 1024)))],
    ["a slide of countless shapes", withSlide(slide("<a/>".repeat(100_000)))],
  ])("%s", async (_, file) => {
    await expect(readPresentation(file)).rejects.toThrow();
  });
});
