import { childOf, numberOf, parseXmlPart, startTurn } from "@/client/previews/package/package-xml";
import { unpackPackage } from "@/shared/office-files/unpack-package";
import { shortTurns } from "../short-turns";
import { parseSlide } from "./parse-slide";
import type { DeckSize } from "./slide-context";
import type { PresentationDeck, SlideRecord } from "./slide-model";
import { listSlidePaths } from "./slide-paths";
import { PRESENTATION_PATH, readTheme } from "./theme";

/** Of films and sounds a slide shows at most a picture, which lies beside them. */
const NOT_DRAWN =
  /\.(?:mp4|m4v|mov|avi|wmv|mpe?g|mkv|webm|mp3|m4a|wav|wma|aac|fntdata|xls[xbm]?|docx?|pptx?)$/i;

/** Sizes that the format allows, one inch to 56. */
const SHORTEST_SIDE = 914_400;
const LONGEST_SIDE = 51_206_400;
const DEFAULT_SIZE: DeckSize = { width: 9_144_000, height: 6_858_000 };

/** A presentation from a file's bytes. Throws if they hold none or are damaged. */
export async function readPresentation(file: Uint8Array): Promise<PresentationDeck> {
  const zip = await unpackPackage(file, (path) => !NOT_DRAWN.test(path));
  const presentation = parseXmlPart(zip, PRESENTATION_PATH);
  if (!presentation) throw new Error("The file holds no presentation");
  const size = readDeckSize(presentation);
  const theme = readTheme(zip);
  const slides: SlideRecord[] = [];
  const pause = shortTurns();
  for (const path of listSlidePaths(zip, presentation)) {
    await pause();
    startTurn(zip);
    slides.push(await parseSlide(zip, path, size, theme, slides.length + 1, pause));
  }
  return { ...size, slides };
}

function readDeckSize(presentation: Element): DeckSize {
  const size = childOf(presentation, "sldSz");
  return {
    width: sideOf(size, "cx", DEFAULT_SIZE.width),
    height: sideOf(size, "cy", DEFAULT_SIZE.height),
  };
}

function sideOf(size: Element | undefined, name: string, missing: number): number {
  return Math.min(Math.max(numberOf(size, name, missing), SHORTEST_SIDE), LONGEST_SIDE);
}
