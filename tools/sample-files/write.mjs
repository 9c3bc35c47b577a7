// Writes the documents that lie in a new workspace. Other people's writers make them: so our readers meet foreign files.
// Run it after a change here: node tools/sample-files/write.mjs
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { root } from "../run.mjs";
import { writeDeck } from "./deck.mjs";
import { writeHandbook } from "./handbook.mjs";
import { drawMap } from "./map.mjs";
import { writeOffer } from "./offer.mjs";
import { writeStock } from "./stock.mjs";
import { writeTourBook } from "./tour-book.mjs";

const map = await drawMap();
const files = {
  "harbour-map.png": map,
  "handbook.pdf": await writeHandbook(),
  "offer.docx": await writeOffer(map),
  "tour-book.xlsx": await writeTourBook(),
  "stock.ods": writeStock(),
  "season.pptx": await writeDeck(map),
};

for (const [name, bytes] of Object.entries(files)) {
  writeFileSync(join(root, "service/seeds/sample-files", name), bytes);
  console.log(`${name}: ${Math.ceil(bytes.length / 1024)} KB`);
}
