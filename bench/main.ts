import { readdirSync } from "node:fs";
import { basename, join } from "node:path";
import type { Figure } from "./figure";

// Every file *.bench.ts has a default export that measures and answers its figures. They run one after the
// other, since two at once would measure each other.
const wanted = process.argv.slice(2);
const files = readdirSync(import.meta.dirname).filter((name) => name.endsWith(".bench.ts"));
const chosen = files.filter((name) => wanted.length === 0 || wanted.includes(basename(name, ".bench.ts")));

// Leaves nothing of what runs behind.
process.on("SIGINT", () => process.exit(130));

let isOverLimit = false;
for (const file of chosen) {
  console.log(`\n${basename(file, ".bench.ts")}`);
  const { default: measure } = (await import(join(import.meta.dirname, file))) as {
    default: () => Promise<Figure[]>;
  };
  for (const figure of await measure()) {
    const isOver = figure.limit !== undefined && figure.value > figure.limit;
    isOverLimit ||= isOver;
    console.log(line(figure, isOver));
  }
}
process.exit(isOverLimit ? 1 : 0);

function line({ what, value, unit, limit }: Figure, isOver: boolean): string {
  const measured = `${value >= 100 ? value.toFixed(0) : value.toFixed(1)} ${unit}`;
  const bound = limit === undefined ? "" : `limit ${limit} ${unit}${isOver ? "  OVER" : ""}`;
  return `  ${what.padEnd(60)} ${measured.padStart(10)}   ${bound}`;
}
