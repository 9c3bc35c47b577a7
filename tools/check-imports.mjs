// Checks that imports point one way, as ARCHITECTURE.md draws it: a room uses what stands below it, and rooms of one floor
// never use each other in a circle. Every folder of these is a room; a new one needs no line here. And pages use nothing
// that needs Node.
import { readdirSync, readFileSync } from "node:fs";
import { isBuiltin } from "node:module";
import { dirname, join, relative, resolve } from "node:path";
import { fileURLToPath } from "node:url";

const root = fileURLToPath(new URL("..", import.meta.url));

/** From the ground up. Whatever else stands in client/ is a feature. */
const FLOORS = [
  "api",
  "shared",
  "client/core",
  "client/kit",
  "client/things",
  "features",
  "client/shell",
  "client/gallery",
  "client/windows",
];

/** They share nothing but what stands below them all. */
const PROCESSES = ["bridge", "host", "service", "client"];

/** What runs in windows. */
const PAGES = ["bridge", "client"];

/** What tests of every room may use: page helpers, and a whole service to talk to. */
const TEST_GROUND = ["client/testing", "service/testing"];

const SPECIFIER =
  /(?:^|\n)\s*(?:import|export)\s(?:[^;"']*?\sfrom\s)?["']([^"']+)["']|import\(\s*["']([^"']+)["']/g;

/** Of a step between two rooms that rests on many files, a few are enough to see what it is about. */
const SHOWN_FILES = 4;

const errors = [];
/** The files behind each step from one room to another: by the importing room, then by the imported one. */
const uses = new Map();
/** By file, without its ending, or part of Node: the files that run it. */
const runBy = new Map();
for (const file of sourceFiles()) {
  if (file.startsWith("client/testing")) continue;
  const text = readFileSync(join(root, file), "utf8");
  for (const [statement, fromStatement, fromCall] of text.matchAll(SPECIFIER)) {
    const specifier = fromStatement ?? fromCall;
    const target = localTarget(file, specifier);
    if (target?.includes("/")) checkStep(file, target);
    if (isTest(file) || /^\s*(?:import|export)\s+type\s/.test(statement)) continue;
    const run = withoutEnding(target ?? specifier);
    runBy.set(run, [...(runBy.get(run) ?? []), file]);
  }
}
errors.push(...circles(), ...pagesThatNeedNode());

if (errors.length > 0) {
  console.error(errors.join("\n"));
  process.exit(1);
}

function checkStep(file, target) {
  const [room, targetRoom] = [roomOf(file), roomOf(target)];
  if (room === targetRoom || (isTest(file) && TEST_GROUND.some((ground) => target.startsWith(ground))))
    return;
  const [process, targetProcess] = [file, target].map((path) => path.split("/")[0]);
  const isOtherProcess = process !== targetProcess && PROCESSES.includes(targetProcess);
  // A test may draw its room inside the one that shows it: that closes no circle in the program.
  if (isTest(file) && !isOtherProcess) return;
  if (isOtherProcess || floorOf(targetRoom) > floorOf(room)) {
    errors.push(`${file}: "${room}" may not import from "${targetRoom}" (${target})`);
    return;
  }
  const steps = uses.get(room) ?? new Map();
  uses.set(room, steps);
  steps.set(targetRoom, (steps.get(targetRoom) ?? new Set()).add(`${file} imports ${target}`));
}

/** Goes from the parts of Node to whatever leads there, and no further than to the first page. */
function pagesThatNeedNode() {
  const found = [];
  const ways = [...runBy.keys()].filter(isBuiltin).map((part) => [part]);
  const seen = new Set();
  for (const way of ways) {
    for (const file of runBy.get(withoutEnding(way[0])) ?? []) {
      if (seen.has(file)) continue;
      seen.add(file);
      if (!PAGES.includes(file.split("/")[0])) ways.push([file, ...way]);
      else found.push(`${file}: pages can't use what needs Node (${way.join(" → ")})`);
    }
  }
  return found;
}

function withoutEnding(file) {
  return file.replace(/\.tsx?$/, "");
}

/** The shortest way from each room back to itself, each circle once. */
function circles() {
  const found = new Map();
  for (const room of uses.keys()) {
    const circle = wayBack(room);
    if (circle) found.set(circle.slice(1).sort().join(), describeCircle(circle));
  }
  return [...found.values()];
}

function wayBack(start) {
  const ways = [[start]];
  const seen = new Set();
  for (const way of ways) {
    for (const next of uses.get(way.at(-1))?.keys() ?? []) {
      if (next === start) return [...way, next];
      if (!seen.has(next)) ways.push([...way, next]);
      seen.add(next);
    }
  }
  return undefined;
}

function describeCircle(circle) {
  const names = circle.map((room) => room.replace("client/", ""));
  const steps = circle.slice(1).map((to, index) => {
    const files = [...uses.get(circle[index]).get(to)];
    const shown = files.slice(0, SHOWN_FILES).map((file) => `    ${file}`);
    const count = files.length > SHOWN_FILES ? ` in ${files.length} places, such as` : "";
    return [`  ${names[index]} uses ${names[index + 1]}${count}:`, ...shown].join("\n");
  });
  const advice =
    "Move what one of these steps needs down: what several features share of a thing stands in client/things.";
  return [`Rooms import each other in a circle: ${names.join(" → ")}`, ...steps, `  ${advice}`].join("\n");
}

function isTest(file) {
  return /\.test\.tsx?$/.test(file);
}

/** "client/things/sharing", "client/chat", "service" */
function roomOf(file) {
  const depth = file.startsWith("client/things/") ? 3 : file.startsWith("client/") ? 2 : 1;
  return file.split("/").slice(0, depth).join("/");
}

function floorOf(room) {
  const floor = FLOORS.findIndex((each) => room === each || room.startsWith(`${each}/`));
  return floor < 0 ? FLOORS.indexOf("features") : floor;
}

function localTarget(file, specifier) {
  if (specifier.startsWith("@/")) return specifier.slice(2);
  if (!specifier.startsWith(".")) return undefined;
  return relative(root, resolve(root, dirname(file), specifier));
}

function sourceFiles() {
  return ["api", "shared", "bridge", "host", "client", "service"].flatMap((folder) =>
    readdirSync(join(root, folder), { recursive: true, withFileTypes: true })
      .filter((entry) => entry.isFile() && /\.tsx?$/.test(entry.name))
      .map((entry) => relative(root, join(entry.parentPath, entry.name))),
  );
}
