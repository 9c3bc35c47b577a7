/*
 * These tests build small presentation packages in memory and check what parseSlide makes of them.
 * Helpers write fragments of XML for runs, paragraphs, shapes and places; readSlide wraps them in
 * a slide with its layout and master, encodes the parts as bytes and parses them. readOne goes
 * through readSlide too, and narrows the first element to the type that a test expects. Since each
 * call makes its own package, the tests share constant strings but no parsed state. The groups
 * cover inheritance, text, shapes, pictures, charts and tables.
 */
import { describe, expect, test } from "vitest";
import { parseSlide } from "./parse-slide";
import type { SlideElement } from "./slide-model";
import { readTheme } from "./theme";

/**
 * Every part's root declares all the prefixes, so a fragment can go into any part as it stands.
 * Without them the fragments wouldn't be well-formed XML with namespaces.
 */
const PLACES =
  'xmlns:a="urn:a" xmlns:p="urn:p" xmlns:c="urn:c" xmlns:m="urn:m" xmlns:r="http://purl.oclc.org/ooxml/officeDocument/relationships"';
/**
 * Sizes of letters come out in EMU, while the files give hundredths of a point: sz="6000" is 60
 * points, thus 60 * 12,700.
 */
const POINT = 12_700;

interface Parts {
  readonly layout?: string;
  readonly master?: string;
  /** What the master holds beside its shapes. */
  readonly styles?: string;
  /**
   * More parts by their path. They are spread last, so one with the path of a standard part takes
   * its place.
   */
  readonly files?: Readonly<Record<string, string>>;
}

/** What the slide of a deck of 1000 by 1000 shows. */
async function readSlide(
  shapes: string,
  { layout = "", master = "", styles = "", files }: Parts = {},
): Promise<readonly SlideElement[]> {
  // What comes as `more` stands beside cSld, right under the root, because the master's txStyles
  // and clrMap are looked up as children of the root.
  const part = (kind: string, content: string, more = "") =>
    `<p:${kind} ${PLACES}><p:cSld><p:spTree>${content}</p:spTree></p:cSld>${more}</p:${kind}>`;
  // The id is the target itself, so a test can refer to a part by its file name. The type is the
  // target up to its first character that isn't part of a word: "slideLayout.xml" gives
  // "x/slideLayout", which fits the "/slideLayout" that parseSlide asks for.
  const related = (...targets: readonly string[]) =>
    `<Relationships>${targets
      .map(
        (target) =>
          `<Relationship Id="${target}" Type="x/${target.replace(/\W.*/, "")}" Target="${target}"/>`,
      )
      .join("")}</Relationships>`;
  const texts = {
    "ppt/slide.xml": part("sld", shapes),
    "ppt/_rels/slide.xml.rels": related(
      "slideLayout.xml",
      "chart.xml",
      "image.png",
      "../../../etc/image.png",
    ),
    "ppt/slideLayout.xml": part("sldLayout", layout),
    "ppt/_rels/slideLayout.xml.rels": related("slideMaster.xml"),
    "ppt/slideMaster.xml": part("sldMaster", master, styles),
    "ppt/image.png": "a picture",
    ...files,
  };
  // New byte arrays for each call matter: parsed layouts, masters and pictures are remembered by
  // the identity of their bytes, so nothing remembered in one call can reach another.
  const zip = new Map(Object.entries(texts).map(([path, text]) => [path, new TextEncoder().encode(text)]));
  const size = { width: 1000, height: 1000 };
  // No test adds a theme, so the colours they expect are those that readTheme gives without one.
  // The 7 is the slide's number, which the test of fields looks for.
  return (await parseSlide(zip, "ppt/slide.xml", size, readTheme(zip), 7)).elements;
}

/**
 * Looks at the first element alone and ignores others. The cast is needed because the check
 * against a generic type doesn't narrow the element for the compiler.
 */
async function readOne<Type extends SlideElement["type"]>(type: Type, shapes: string, parts?: Parts) {
  const [element] = await readSlide(shapes, parts);
  if (element?.type !== type) throw new Error(`This is ${element ? `a ${element.type}` : "nothing"}`);
  return element as Extract<SlideElement, { type: Type }>;
}

const box = (x: number, y: number, width: number, height: number, attributes = "") =>
  `<a:xfrm ${attributes}><a:off x="${x}" y="${y}"/><a:ext cx="${width}" cy="${height}"/></a:xfrm>`;
const BOX = box(0, 0, 500, 500);
const RED = '<a:solidFill><a:srgbClr val="FF0000"/></a:solidFill>';
const run = (text: string, properties = "") => `<a:r><a:rPr ${properties}/><a:t>${text}</a:t></a:r>`;

interface ShapeParts {
  readonly placeholder?: string;
  readonly properties?: string;
  readonly style?: string;
  readonly body?: string;
  readonly text?: string;
}

/**
 * An empty string for the placeholder still writes a p:ph element; leaving it out writes none. A
 * body passed as undefined gets the default too, which the text tests rely on.
 */
function shape({
  placeholder,
  properties = "",
  style = "",
  body = "<a:bodyPr/>",
  text = "",
}: ShapeParts): string {
  const mark = placeholder === undefined ? "" : `<p:ph ${placeholder}/>`;
  return `<p:sp><p:nvSpPr><p:nvPr>${mark}</p:nvPr></p:nvSpPr><p:spPr>${properties}</p:spPr>${style}<p:txBody>${body}${text}</p:txBody></p:sp>`;
}

const paragraph = (content: string, properties = "<a:pPr/>") => `<a:p>${properties}${content}</a:p>`;

describe("what a placeholder takes from its layout and master", () => {
  const title = shape({ placeholder: 'type="title"', text: paragraph(run("Here")) });

  // The place is sought in the layout first, then in the master, even if the layout calls its
  // title ctrTitle. With neither, a title gets a default place within the deck of 1000 by 1000.
  test.each([
    [{ layout: shape({ placeholder: 'type="title"', properties: box(1, 2, 3, 4) }) }, [1, 2, 3, 4]],
    [
      {
        layout: shape({ placeholder: 'type="ctrTitle"' }),
        master: shape({ placeholder: 'type="title"', properties: box(5, 6, 7, 8) }),
      },
      [5, 6, 7, 8],
    ],
    [{}, [80, 120, 840, 180]],
  ])("its place: %#", async (parts, [x, y, width, height]) => {
    expect((await readOne("shape", title, parts)).bounds).toEqual({ x, y, width, height });
  });

  // The layout has a place for each index, so x tells which one was taken. The master has just
  // index 1, yet the content with index 2 must turn red as well.
  test("contents keep apart by their index, and go by the master's one content", async () => {
    const contents = [1, 2].map((index) =>
      shape({ placeholder: `idx="${index}"`, text: paragraph(run("Text")) }),
    );
    const elements = await readSlide(contents.join(""), {
      layout: [1, 2]
        .map((index) => shape({ placeholder: `idx="${index}"`, properties: box(index, 0, 9, 9) }))
        .join(""),
      master: shape({ placeholder: 'type="body" idx="1"', properties: RED }),
    });
    expect(elements).toMatchObject([1, 2].map((x) => ({ bounds: { x }, fill: { color: "#ff0000" } })));
  });

  test("the sample text of a layout is never shown", async () => {
    const layout = shape({
      placeholder: 'type="title"',
      properties: BOX,
      text: paragraph(run("Click here")),
    });
    // The slide's own paragraph is empty. The place alone, without text, fill or line, isn't
    // enough to make an element.
    expect(await readSlide(shape({ placeholder: 'type="title"', text: "<a:p/>" }), { layout })).toEqual([]);
  });

  test("its letters, whatever the sample text says of its language", async () => {
    const body = `<a:bodyPr anchor="b"/><a:lstStyle><a:lvl1pPr algn="ctr"><a:defRPr sz="6000" b="1">${RED}</a:defRPr></a:lvl1pPr></a:lstStyle>`;
    // The sample run has properties of its own, but they name just a language. They mustn't hide
    // the size, weight and colour in the list style beside it.
    const layout = shape({ placeholder: 'type="title"', body, text: paragraph(run("Click", 'lang="en"')) });
    const { paragraphs, verticalAnchor } = await readOne("shape", title, { layout });
    expect(verticalAnchor).toBe("bottom");
    expect(paragraphs[0]).toMatchObject({
      alignment: "center",
      spans: [{ bold: true, italic: false, color: "#ff0000", fontSize: 60 * POINT }],
    });
  });

  test("sizes and bullets of each level from the master's lists", async () => {
    const level = (number: number, size: number, bullet: string) =>
      `<a:lvl${number}pPr><a:buChar char="${bullet}"/><a:defRPr sz="${size}"/></a:lvl${number}pPr>`;
    const styles = `<p:txStyles><p:bodyStyle>${level(1, 1800, "•")}${level(2, 1400, "–")}</p:bodyStyle></p:txStyles>`;
    // Levels count from 0 in a paragraph but from 1 in the lists' names: lvl="1" takes lvl2pPr, so
    // the second line has the dash and 14 points.
    const text = paragraph(run("One")) + paragraph(run("Two"), '<a:pPr lvl="1"/>');
    const { paragraphs } = await readOne("shape", shape({ placeholder: 'idx="1"', text }), {
      master: shape({ placeholder: 'type="body" idx="1"' }),
      styles,
    });
    expect(paragraphs.map(({ bullet, spans }) => [bullet, (spans[0]?.fontSize ?? 0) / POINT])).toEqual([
      ["•", 18],
      ["–", 14],
    ]);
  });

  test("colours by the names that the master gives them", async () => {
    // Without this map tx1 would mean dk1. The map points it to lt1, so the shape's fill must come
    // out white.
    const styles = '<p:clrMap bg1="dk1" tx1="lt1"/>';
    const fill = '<a:solidFill><a:schemeClr val="tx1"/></a:solidFill>';
    expect((await readOne("shape", shape({ properties: BOX + fill }), { styles })).fill).toEqual({
      type: "solid",
      color: "#ffffff",
    });
  });
});

describe("text", () => {
  const textOf = async (text: string, body?: string) =>
    (await readOne("shape", shape({ properties: BOX, body, text }))).paragraphs;

  test("a bold first word leaves the others alone", async () => {
    const [line] = await textOf(paragraph(run("Note:", 'b="1" sz="4000"') + run(" all is well")));
    expect(line?.spans).toMatchObject([
      { bold: true, fontSize: 40 * POINT },
      { bold: false, fontSize: 26 * POINT },
    ]);
  });

  test("text that was made to fit is smaller, and its lines closer", async () => {
    // The scale applies to sizes that are given and to the default alike: 20 points become 10, and
    // 26 become 13. A reduction by 20% leaves 0.8 of the line's height.
    const [line] = await textOf(
      paragraph(run("a", 'sz="2000"') + run("b")),
      '<a:bodyPr><a:normAutofit fontScale="50000" lnSpcReduction="20000"/></a:bodyPr>',
    );
    expect(line?.lineSpacing).toBe(0.8);
    expect(line?.spans.map(({ fontSize }) => fontSize / POINT)).toEqual([10, 13]);
  });

  test("breaks, slide numbers and other fields are text, empty runs aren't", async () => {
    const number = '<a:fld type="slidenum"><a:t>‹#›</a:t></a:fld>';
    const day = '<a:fld type="datetime1"><a:t>1 May</a:t></a:fld>';
    // The number's saved text gives way to the slide's number, while the date keeps the text it
    // was saved with.
    const [line] = await textOf(paragraph(`${run("")}${number}<a:br/>${day}`));
    expect(line?.spans.map(({ text }) => text)).toEqual(["7", "\n", "1 May"]);
  });

  test("a whole book in one shape is cut where nobody sees it", async () => {
    // The first run has 18,000 letters, so 2,000 of the second fit before the limit of 20,000. The
    // empty paragraphs after it are dropped too, which leaves one line.
    const lines = await textOf(
      paragraph(run("a ".repeat(9_000)) + run("b".repeat(9_000))) + "<a:p/>".repeat(9_000),
    );
    const letters = lines.flatMap(({ spans }) => spans).reduce((sum, { text }) => sum + text.length, 0);
    expect(letters).toBe(20_000);
    expect(lines).toHaveLength(1);
  });

  test("lists count on over their inner lists, and anew after other text", async () => {
    const numbered = (level: number, format: string) =>
      paragraph(run("x"), `<a:pPr lvl="${level}"><a:buAutoNum type="${format}"/></a:pPr>`);
    const arabic = numbered(0, "arabicPeriod");
    const inner = numbered(1, "alphaLcParenR");
    const tick = '<a:pPr><a:buFont typeface="Wingdings"/><a:buChar char="&#252;"/></a:pPr>';
    // The empty paragraph has no bullet but doesn't end the list, so the outer count goes on to 2
    // and the inner one starts again at a). The ticked line does end it, and the last number is 1
    // again.
    const lines = await textOf(
      [arabic, inner, inner, "<a:p/>", arabic, inner, paragraph(run("x"), tick), arabic].join(""),
    );
    expect(lines.map(({ bullet }) => bullet)).toEqual(["1.", "a)", "b)", undefined, "2.", "a)", "✓", "1."]);
  });
});

describe("shapes", () => {
  const style =
    '<p:style><a:lnRef idx="1"><a:schemeClr val="accent2"/></a:lnRef><a:fillRef idx="1"><a:schemeClr val="accent1"/></a:fillRef><a:fontRef idx="minor"><a:schemeClr val="lt1"/></a:fontRef></p:style>';

  test("a shape without a fill stays without one, whatever its style has", async () => {
    const text = paragraph(run("x"));
    const styled = { stroke: "#ed7d31", paragraphs: [{ spans: [{ color: "#ffffff" }] }] };
    expect(await readOne("shape", shape({ properties: BOX, style, text }))).toMatchObject({
      ...styled,
      fill: { type: "solid", color: "#4472c4" },
    });
    // noFill keeps away the style's fill and nothing more: the line and the colour of the letters
    // still come from the style.
    const unfilled = await readOne("shape", shape({ properties: `${BOX}<a:noFill/>`, style, text }));
    expect(unfilled).toMatchObject(styled);
    expect(unfilled.fill).toBeUndefined();
  });

  test("a group's children grow with it", async () => {
    const group = (content: string) =>
      `<p:grpSp><p:nvGrpSpPr/><p:grpSpPr><a:xfrm><a:off x="100" y="100"/><a:ext cx="200" cy="200"/><a:chOff x="0" y="0"/><a:chExt cx="100" cy="100"/></a:xfrm></p:grpSpPr>${content}</p:grpSp>`;
    // The group shows 100 units as 200, so lengths double: x is 100 + 10 * 2 = 120. Within a
    // second such group the result goes through the same step again: 100 + 120 * 2 = 340.
    const child = shape({ properties: box(10, 20, 30, 40) + RED });
    expect((await readOne("shape", group(child))).bounds).toEqual({ x: 120, y: 140, width: 60, height: 80 });
    expect((await readOne("shape", group(group(child)))).bounds).toEqual({
      x: 340,
      y: 380,
      width: 120,
      height: 160,
    });
  });

  test("a connector runs the way that its flips say", async () => {
    const connector = (attributes: string, line = "") =>
      `<p:cxnSp><p:nvCxnSpPr/><p:spPr>${box(10, 20, 100, 50, attributes)}<a:ln>${line}</a:ln></p:spPr></p:cxnSp>`;
    // The box spans x from 10 to 110. Flipped, the line starts at its right edge and ends at the
    // left, still running from top to bottom. Colour and width are the defaults, since the line
    // names neither.
    expect(await readOne("connector", connector('flipH="1"', '<a:tailEnd type="stealth"/>'))).toEqual({
      type: "connector",
      start: { x: 110, y: 20 },
      end: { x: 10, y: 70 },
      color: "#333333",
      width: 9525,
      dash: [],
      headEnd: "none",
      tailEnd: "stealth",
    });
    expect(await readSlide(connector("", "<a:noFill/>"))).toEqual([]);
  });

  // A path without height or with a coordinate that isn't a number gives no outline, though the
  // shape itself stays. A very long one stops at 10,000 commands.
  test.each([
    ['<a:path w="10" h="20"><a:moveTo><a:pt x="5" y="5"/></a:moveTo><a:close/></a:path>', 2],
    ['<a:path w="10" h="0"><a:close/></a:path>', undefined],
    ['<a:path w="10" h="20"><a:close/><a:lnTo><a:pt x="left" y="5"/></a:lnTo></a:path>', undefined],
    [`<a:path w="10" h="20">${"<a:close/>".repeat(12_000)}</a:path>`, 10_000],
  ])("an outline of its own is read whole or not at all: %#", async (path, count) => {
    const properties = `${BOX}<a:custGeom><a:pathLst>${path}</a:pathLst></a:custGeom>${RED}`;
    expect((await readOne("shape", shape({ properties }))).customGeometry?.commands.length).toBe(count);
  });

  test("a gradient's stops stand in their order", async () => {
    const stop = (position: number, color: string) =>
      `<a:gs pos="${position}"><a:prstClr val="${color}"/></a:gs>`;
    // The stops are written out of order, and the one whose colour can't be read is left out.
    // Without a lin element the angle is 90, which is downwards.
    const gradient = `<a:gradFill><a:gsLst>${stop(100_000, "dkBlue")}${stop(0, "white")}${stop(50_000, "no colour")}</a:gsLst></a:gradFill>`;
    expect((await readOne("shape", shape({ properties: BOX + gradient }))).fill).toEqual({
      type: "gradient",
      kind: "linear",
      angle: 90,
      stops: [
        { position: 0, color: "#ffffff" },
        { position: 1, color: "#00008b" },
      ],
    });
  });

  test("what is new to us shows as its writer offers it to others, what is hidden not at all", async () => {
    const shown = shape({ properties: BOX + RED });
    const hidden = shown.replace("<p:nvPr>", '<p:cNvPr hidden="1"/><p:nvPr>');
    // The Choice holds just an element that the reader doesn't know, so the Fallback has to supply
    // the one shape that counts.
    const alternative = `<m:AlternateContent><m:Choice><p:new/></m:Choice><m:Fallback>${shown}</m:Fallback></m:AlternateContent>`;
    expect(await readSlide(`${hidden}<p:new/>${alternative}`)).toHaveLength(1);
  });
});

test("pictures come from the package only, cut as the file says", async () => {
  const picture = (id: string, more = "") =>
    `<p:pic><p:nvPicPr/><p:blipFill><a:blip r:embed="${id}"/>${more}</p:blipFill><p:spPr>${BOX}</p:spPr></p:pic>`;
  const [whole, cut, ...others] = await readSlide(
    picture("image.png") +
      picture("image.png", '<a:srcRect l="25000"/><a:stretch><a:fillRect t="-50000"/></a:stretch>') +
      picture("missing.png") +
      picture("../../../etc/image.png"),
  );
  expect(others).toEqual([]);
  if (whole?.type !== "picture" || cut?.type !== "picture") throw new Error("A picture is missing");
  expect(await whole.blob.text()).toBe("a picture");
  expect(whole.sourceRect).toBeUndefined();
  expect(cut.blob).toBe(whole.blob);
  // The frame reaches half its height above the shape, so the picture is 1.5 times as high as what
  // shows. The visible part is 1 / 1.5 = 2/3, and the cut at the top is 0.5 * 2/3 = 1/3.
  expect(cut.sourceRect).toMatchObject({ left: 0.25, top: 1 / 3, right: 0, bottom: 0 });
});

describe("charts and tables", () => {
  // A graphic frame has its place in p:xfrm, not in a:xfrm as shapes do.
  const frame = (data: string) =>
    `<p:graphicFrame><p:nvGraphicFramePr/>${BOX.replaceAll("a:xfrm", "p:xfrm")}<a:graphic><a:graphicData>${data}</a:graphicData></a:graphic></p:graphicFrame>`;
  // Indexes go up by 2 and leave gaps, so a reader that merely lists the values would put them in
  // the wrong places.
  const points = (...values: readonly string[]) =>
    values.map((value, index) => `<c:pt idx="${index * 2}"><c:v>${value}</c:v></c:pt>`).join("");
  const readChart = (plot: string) =>
    readSlide(frame('<c:chart r:id="chart.xml"/>'), {
      files: { "ppt/chart.xml": `<c:chart ${PLACES}><c:plotArea>${plot}</c:plotArea></c:chart>` },
    });

  test("a chart keeps the place of each value, and reads days as days", async () => {
    const days = `<c:cat><c:numRef><c:numCache><c:formatCode>d-mmm-yy</c:formatCode>${points("46023")}</c:numCache></c:numRef></c:cat>`;
    // The values stand at 0, 2 and 4. The gaps and the unreadable "x" become 0, and the point with
    // the huge index is dropped rather than stretching the list to reach it.
    const series = `<c:ser><c:tx><c:strRef><c:strCache>${points("Guests")}</c:strCache></c:strRef></c:tx>${days}<c:val><c:numRef><c:numCache>${points("4", "x", "2.5")}<c:pt idx="4000000000"><c:v>1</c:v></c:pt></c:numCache></c:numRef></c:val></c:ser>`;
    expect(
      await readChart(`<c:lineChart/><c:barChart><c:barDir val="bar"/>${series}</c:barChart>`),
    ).toMatchObject([
      {
        chartType: "bar",
        categories: ["1-Jan-26"],
        series: [{ name: "Guests", color: "#4472c4", values: [4, 0, 0, 0, 2.5] }],
      },
    ]);
    expect(await readChart("<c:pieChart/>")).toEqual([]);
    expect(await readChart(`<c:sunburstChart>${series}</c:sunburstChart>`)).toEqual([]);
  });

  test("a table's cells reach no further than the table", async () => {
    const cell = (text: string, attributes = "") =>
      `<a:tc ${attributes}><a:txBody>${text}</a:txBody><a:tcPr>${RED}</a:tcPr></a:tc>`;
    // The span is cut to the two columns that are left from this cell on. Bold comes from the
    // first run and holds for the whole cell.
    const head = cell(paragraph(run("A", 'b="1"')) + paragraph(run("B")), 'gridSpan="999999999"');
    const rows = `<a:tr h="10">${head}${cell("", 'hMerge="1"')}</a:tr>`;
    const grid = '<a:tblGrid><a:gridCol w="30"/><a:gridCol w="70"/></a:tblGrid>';
    const table = await readOne("table", frame(`<a:tbl>${grid}${rows}</a:tbl>`));
    expect(table.columnWidths).toEqual([30, 70]);
    expect(table.rows).toMatchObject([
      {
        cells: [
          { text: "A\nB", fill: "#ff0000", isBold: true, gridSpan: 2, rowSpan: 1, merged: false },
          { merged: true },
        ],
      },
    ]);
  });

  test("a table's rows are high enough for their texts, whatever their writer said", async () => {
    const row = (height: number, text: string) =>
      `<a:tr h="${height}"><a:tc><a:txBody>${paragraph(run(text, 'sz="1000"'))}</a:txBody><a:tcPr marT="0" marB="0"/></a:tc></a:tr>`;
    const grid = '<a:tblGrid><a:gridCol w="1000000"/></a:tblGrid>';
    // At 10 points a line is 127,000 * 1.2 = 152,400 high. The column less its side margins has
    // room for about 16 letters, so "Boat" needs one line and the 110 letters of the last row need
    // 7. The second row keeps its 900,000, which is more than its text needs.
    const rows = [row(0, "Boat"), row(900_000, "Alma"), row(0, "many words ".repeat(10))];
    const table = await readOne("table", frame(`<a:tbl>${grid}${rows.join("")}</a:tbl>`));
    const [low, high, long] = table.rows.map(({ height }) => height);
    expect([low, high]).toEqual([152_400, 900_000]);
    expect(long).toBeGreaterThan(3 * 152_400);
    expect(table.bounds.height).toBe(152_400 + 900_000 + (long ?? 0));
  });
});
