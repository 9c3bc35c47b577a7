/*
 * Builds a presentation in memory and gives it back as a Buffer. The slides come first, in the
 * order of the calls; then the finished archive is unzipped, the four steps on the fifth slide are
 * wrapped in a group, and all is zipped again. The two halves hang together by the slide's number,
 * the shapes' names and their measures, so a change to one needs the same change in the other.
 */
import { strFromU8, strToU8, unzipSync, zipSync } from "fflate";
import Presentation from "pptxgenjs";

const INK = "1F2937";
const SEA = "2C5A57";

/** A deck with two layouts, a chart, a table, a picture, and shapes that are held together in a group. */
export async function writeDeck(map) {
  const deck = new Presentation();
  deck.layout = "LAYOUT_WIDE";
  deck.title = "The coming season";
  deck.theme = { headFontFace: "Georgia", bodyFontFace: "Arial" };
  // Positions are in inches on a slide of 13.33 by 7.5. The names "title" and "body" are what
  // later calls of `addText` refer to with `placeholder`, so both layouts use the same ones.
  deck.defineSlideMaster({
    title: "Cover",
    background: { color: SEA },
    objects: [
      {
        placeholder: {
          options: {
            name: "title",
            type: "title",
            x: 0.9,
            y: 2.4,
            w: 11.5,
            h: 1.6,
            fontSize: 48,
            color: "FFFFFF",
            bold: true,
          },
          text: "",
        },
      },
      {
        placeholder: {
          options: {
            name: "body",
            type: "body",
            x: 0.9,
            y: 4.1,
            w: 11.5,
            h: 1,
            fontSize: 22,
            color: "DFEAF0",
          },
          text: "",
        },
      },
    ],
  });
  deck.defineSlideMaster({
    title: "Content",
    background: { color: "F6F5F2" },
    objects: [
      {
        placeholder: {
          options: {
            name: "title",
            type: "title",
            x: 0.7,
            y: 0.4,
            w: 11.9,
            h: 0.9,
            fontSize: 30,
            color: INK,
          },
          text: "",
        },
      },
      {
        placeholder: {
          options: { name: "body", type: "body", x: 0.7, y: 1.6, w: 11.9, h: 5, fontSize: 20, color: INK },
          text: "",
        },
      },
    ],
    slideNumber: { x: 12.4, y: 7, color: INK, fontSize: 10 },
  });
  // Adds a slide at the end and fills its title. It answers the slide itself, so that a caller can
  // chain the content or keep it for several shapes.
  const slide = (masterName, title) => {
    const made = deck.addSlide({ masterName });
    made.addText(title, { placeholder: "title" });
    return made;
  };

  slide("Cover", "The coming season").addText("Harbour tours, spring 2027", { placeholder: "body" });

  slide("Content", "What we learned").addText(
    [
      { text: "Guests book later than we thought", options: { bullet: true } },
      { text: "Two days before, not two weeks", options: { bullet: true, indentLevel: 1, italic: true } },
      { text: "Rain costs less than fog", options: { bullet: true } },
      {
        text: "The evening tour pays for the morning one",
        options: { bullet: true, bold: true, color: SEA },
      },
    ],
    { placeholder: "body" },
  );

  slide("Content", "Guests a month").addChart(
    deck.charts.BAR,
    [
      { name: "2025", labels: ["May", "June", "July", "August"], values: [310, 420, 610, 580] },
      { name: "2026", labels: ["May", "June", "July", "August"], values: [350, 510, 720, 690] },
    ],
    { x: 0.7, y: 1.5, w: 7.5, h: 5, chartColors: [SEA, "E09A2D"], showLegend: true, legendPos: "b" },
  );

  // What is in `more` comes last and wins: a head cell turns from INK to white but keeps the size
  // 16.
  const cell = (text, more = {}) => ({ text, options: { color: INK, fontSize: 16, ...more } });
  const head = { bold: true, color: "FFFFFF", fill: { color: SEA } };
  // The column widths add up to the table's width, 4 + 2 + 3 = 9. The last row has a single cell,
  // which spans all three columns.
  slide("Content", "Boats").addTable(
    [
      [cell("Boat", head), cell("Seats", head), cell("Ready", head)],
      [cell("Alma"), cell("24", { align: "right" }), cell("April")],
      [cell("Freja"), cell("60", { align: "right" }), cell("May")],
      [cell("Both are insured until October", { colspan: 3, italic: true, fill: { color: "DFEAF0" } })],
    ],
    { x: 0.7, y: 1.6, w: 9, colW: [4, 2, 3], border: { type: "solid", pt: 1, color: "C9C6BF" } },
  );

  const plan = slide("Content", "A day on the water");
  // The boxes begin at 0.9, 3.9, 6.9 and 9.9 inches and the last ends at 12.3, so the row is 11.4
  // wide: the frame in `joinSteps`. That function finds them by the beginning of their names,
  // "Step ".
  ["Check", "Board", "Sail", "Land"].forEach((step, index) => {
    plan.addText(step, {
      ...{ objectName: `Step ${index + 1}`, shape: deck.shapes.ROUNDED_RECTANGLE, rectRadius: 0.15 },
      ...{ x: 0.9 + index * 3, y: 2.4, w: 2.4, h: 1.2, align: "center", valign: "middle" },
      ...{ fill: { color: index % 2 ? "E09A2D" : SEA }, color: "FFFFFF", fontSize: 20 },
    });
  });
  plan.addShape(deck.shapes.LINE, {
    x: 0.9,
    y: 4.2,
    w: 11.4,
    h: 0,
    line: { color: INK, width: 2, dashType: "dash", endArrowType: "triangle" },
  });
  plan.addShape(deck.shapes.RIGHT_ARROW, {
    x: 0.9,
    y: 4.8,
    w: 3,
    h: 1.2,
    rotate: 15,
    fill: { color: "4B5BD6", transparency: 40 },
  });

  const place = slide("Content", "Where we start");
  // `map` has to be a Buffer, since a plain Uint8Array ignores the argument of `toString` and
  // would give a list of numbers. Eight by five inches keeps the proportions of the drawn map, 800
  // by 500.
  place.addImage({ data: `image/png;base64,${map.toString("base64")}`, x: 0.7, y: 1.5, w: 8, h: 5 });

  // Adds slides 7 to 20. The tours of each week leave at 11:00, 14:00 and 17:00.
  for (let week = 1; week <= 14; week += 1) {
    slide("Content", `Week ${week}`).addText(
      [1, 2, 3].map((tour) => ({
        text: `Tour ${tour} leaves at ${8 + tour * 3}:00`,
        options: { bullet: true },
      })),
      { placeholder: "body" },
    );
  }
  return joinSteps(await deck.write({ outputType: "uint8array" }));
}

/** The writer knows no groups: the steps of the day are put into one here, drawn at four fifths of their size. */
function joinSteps(bytes) {
  const parts = unzipSync(bytes);
  // "A day on the water" is the fifth slide that `writeDeck` adds. A slide put in before it moves
  // the number.
  const path = "ppt/slides/slide5.xml";
  // Office files measure in whole units of which 914,400 make an inch, hence the rounding: 0.9
  // inches are 822,960.
  const emu = (inches) => Math.round(inches * 914_400);
  const frame = { x: emu(0.9), y: emu(2.4), width: emu(11.4), height: emu(1.2) };
  // The first pair tells where the group stands on the slide, the second which area its children's
  // own coordinates cover. The steps therefore keep their numbers and are scaled by the ratio of
  // the two: 11.4 inches shrink to 9.12, with the upper left corner in place.
  const transform = [
    `<a:off x="${frame.x}" y="${frame.y}"/><a:ext cx="${frame.width * 0.8}" cy="${frame.height * 0.8}"/>`,
    `<a:chOff x="${frame.x}" y="${frame.y}"/><a:chExt cx="${frame.width}" cy="${frame.height}"/>`,
  ].join("");
  const steps = [];
  // The lazy pattern ends at the first closing tag, so that each match is one shape. Steps are
  // collected and cut out; other shapes, such as the title, go back unchanged.
  const rest = strFromU8(parts[path]).replace(/<p:sp>.*?<\/p:sp>/gs, (shape) => {
    if (!shape.includes('name="Step ')) return shape;
    steps.push(shape);
    return "";
  });
  const group = `<p:grpSp><p:nvGrpSpPr><p:cNvPr id="90" name="Steps"/><p:cNvGrpSpPr/><p:nvPr/></p:nvGrpSpPr><p:grpSpPr><a:xfrm>${transform}</a:xfrm></p:grpSpPr>${steps.join("")}</p:grpSp>`;
  // Without this check, a renamed step or a moved slide would quietly give a deck with an empty or
  // incomplete group.
  if (steps.length !== 4) throw new Error("The steps of the day weren't found.");
  // What comes last in the tree is drawn on top, so the group lies above the slide's other shapes.
  parts[path] = strToU8(rest.replace("</p:spTree>", `${group}</p:spTree>`));
  return Buffer.from(zipSync(parts, { mtime: new Date("2026-11-02T09:00:00Z") }));
}
