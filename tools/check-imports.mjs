// Checks that imports point one way, as ARCHITECTURE.md draws it. Each room lists the rooms it may import from;
// a room's own files may always import each other.
import { readdirSync, readFileSync } from "node:fs";
import { dirname, join, relative, resolve } from "node:path";
import { fileURLToPath } from "node:url";

const root = fileURLToPath(new URL("..", import.meta.url));

const FEATURES = [
  "client/editor",
  "client/action-items",
  "client/chat",
  "client/canvas",
  "client/meetings",
  "client/agents",
  "client/automations",
  "client/library",
  "client/connections",
  "client/skills",
  "client/previews",
  "client/home",
  "client/admin",
  "client/settings",
];
const GROUND = ["api", "shared"];
const KIT = [...GROUND, "client/core", "client/kit"];

/** The most specific room a file lies in decides; "client/editor/schema" is a room inside "client/editor". */
const ROOMS = {
  api: [],
  shared: ["api"],
  bridge: GROUND,
  host: GROUND,
  // Documents are read and written without a page too: by the service.
  "client/editor/schema": GROUND,
  "client/editor/markdown": [...GROUND, "client/editor/schema"],
  service: [...GROUND, "client/editor/schema", "client/editor/markdown"],
  "client/core": GROUND,
  "client/kit": KIT,
  ...Object.fromEntries(FEATURES.map((feature) => [feature, [...KIT, ...FEATURES]])),
  "client/shell": [...KIT, ...FEATURES],
  "client/gallery": [...KIT, ...FEATURES, "client/shell"],
  "client/windows": [...KIT, ...FEATURES, "client/shell", "client/gallery", "client/styles"],
};

/** What tests of every room may use: page helpers, and a whole service to talk to. */
const TEST_GROUND = ["client/testing", "service/testing"];

const SPECIFIER =
  /(?:^|\n)\s*(?:import|export)\s(?:[^;"']*?\sfrom\s)?["']([^"']+)["']|import\(\s*["']([^"']+)["']/g;

const errors = [];
for (const file of sourceFiles()) {
  const room = roomOf(file);
  if (!room || file.startsWith("client/testing")) continue;
  const text = readFileSync(join(root, file), "utf8");
  for (const [, fromStatement, fromCall] of text.matchAll(SPECIFIER)) {
    const target = localTarget(file, fromStatement ?? fromCall);
    const targetRoom = target && roomOf(target);
    if (!targetRoom || targetRoom === room || allowed(room, target, file)) continue;
    errors.push(`${file}: "${room}" may not import from "${targetRoom}" (${target})`);
  }
}

if (errors.length > 0) {
  console.error(errors.join("\n"));
  process.exit(1);
}

function allowed(room, target, file) {
  if (/\.test\.tsx?$/.test(file) && TEST_GROUND.some((ground) => target.startsWith(ground))) return true;
  return ROOMS[room].some((open) => target === open || target.startsWith(`${open}/`));
}

function roomOf(file) {
  return Object.keys(ROOMS)
    .filter((room) => file.startsWith(`${room}/`))
    .sort((a, b) => b.length - a.length)[0];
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
