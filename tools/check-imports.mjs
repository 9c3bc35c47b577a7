// Checks that imports point one way, as ARCHITECTURE.md draws it. Each room lists the rooms it may import from;
// a room's own files may always import each other. Features may use each other, but never in a circle.
import { readdirSync, readFileSync } from "node:fs";
import { dirname, join, relative, resolve } from "node:path";
import { fileURLToPath } from "node:url";

const root = fileURLToPath(new URL("..", import.meta.url));

const FEATURES = [
  "client/editor",
  "client/action-items",
  // Before the chat, which shows previews: comments on files are dictated there too.
  "client/chat/dictation",
  "client/chat/composer/attachments",
  // Before the chat, whose canvases may open with a recording. The end of one is told in its chat.
  "client/meetings/recording/start",
  "client/chat",
  // Before the canvas's page, of which it isn't a part: the menus and dialogs of the library share canvases too. Its own
  // menu offers automations to the Marketplace, whose dialogs choose people as the share dialog does.
  "client/canvas/sharing/menu",
  "client/canvas/sharing",
  "client/canvas",
  // Settings and the first steps of new people ask for them too.
  "client/meetings/permissions",
  "client/meetings",
  // Before the automations' lists: the settings of an automation offer bots too.
  "client/agents/bots",
  "client/agents",
  // Before the automation's pages: what an automation is and what starts it, other features ask and set too.
  "client/automations/model",
  "client/automations/schedule",
  "client/automations/channels",
  "client/automations/triggers",
  "client/automations",
  "client/library",
  // Before the connectors' pages: chats, lists and settings show logos and connect too.
  "client/connections/model",
  "client/connections/cards",
  // Beside the connectors' pages: the panel of a canvas shows spaces too, and they begin chats.
  "client/connections/spaces",
  "client/connections",
  // Before the skills' pages: the menus of the library install skills too, and read the lists again.
  "client/skills/model",
  // The dialogs of the first show who has access to a skill, the share dialog what admins install by the second.
  "client/skills/actions/for-all-users",
  "client/skills/actions",
  // Menus, and the pages of automations, show what the Marketplace has of one, publish and install it.
  "client/skills/marketplace/publishing",
  "client/skills/marketplace/install",
  "client/skills/marketplace/diff",
  "client/skills/marketplace/status",
  // The list of automations leads to the reviews.
  "client/skills/marketplace/reviews/entry",
  "client/skills",
  // Before the previews, which chats and documents show: the apps' pages pin, share and begin chats.
  "client/previews/apps",
  "client/previews",
  // Before the steps themselves: the pages of the connectors among them ask where onboarding goes on.
  "client/home/onboarding/flow",
  "client/home",
  // Before the admins' pages: whatever is limited or given to people uses these.
  "client/admin/restrictions",
  "client/admin/people/lookup",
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
  // Cards of proposed changes are built by the service too.
  "client/action-items/record": [...GROUND, "client/editor/schema", "client/editor/markdown"],
  "client/action-items/cards": [
    ...GROUND,
    "client/editor/schema",
    "client/editor/markdown",
    "client/action-items/record",
  ],
  service: [
    ...GROUND,
    "client/editor/schema",
    "client/editor/markdown",
    "client/action-items/record",
    "client/action-items/cards",
  ],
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

/** Of a step between two features that rests on many files, a few are enough to see what it is about. */
const SHOWN_FILES = 4;

const errors = [];
/** The files behind each step from one feature to another: by the importing feature, then by the imported one. */
const uses = new Map(FEATURES.map((feature) => [feature, new Map()]));
for (const file of sourceFiles()) {
  const room = roomOf(file);
  if (!room || file.startsWith("client/testing")) continue;
  const text = readFileSync(join(root, file), "utf8");
  for (const [, fromStatement, fromCall] of text.matchAll(SPECIFIER)) {
    const target = localTarget(file, fromStatement ?? fromCall);
    const targetRoom = target && roomOf(target);
    noteUse(file, target);
    if (!targetRoom || targetRoom === room || allowed(room, target, file)) continue;
    errors.push(`${file}: "${room}" may not import from "${targetRoom}" (${target})`);
  }
}

errors.push(...circles());

if (errors.length > 0) {
  console.error(errors.join("\n"));
  process.exit(1);
}

/** A test may draw a feature inside the one that shows it: that closes no circle in the program. */
function noteUse(file, target) {
  const from = featureOf(file);
  const to = target && featureOf(target);
  if (!from || !to || from === to || isTest(file)) return;
  const files = uses.get(from).get(to) ?? new Set();
  uses.get(from).set(to, files.add(`${file} imports ${target}`));
}

/** The shortest way from each feature back to itself, each circle once. */
function circles() {
  const found = new Map();
  for (const feature of FEATURES) {
    const circle = wayBack(feature);
    if (circle) found.set(circle.slice(1).sort().join(), describeCircle(circle));
  }
  return [...found.values()];
}

function wayBack(start) {
  const ways = [[start]];
  const seen = new Set();
  for (const way of ways) {
    for (const next of uses.get(way.at(-1)).keys()) {
      if (next === start) return [...way, next];
      if (!seen.has(next)) ways.push([...way, next]);
      seen.add(next);
    }
  }
  return undefined;
}

function describeCircle(circle) {
  const names = circle.map((feature) => feature.replace("client/", ""));
  const steps = circle.slice(1).map((to, index) => {
    const files = [...uses.get(circle[index]).get(to)];
    const shown = files.slice(0, SHOWN_FILES).map((file) => `    ${file}`);
    const count = files.length > SHOWN_FILES ? ` in ${files.length} places, such as` : "";
    return [`  ${names[index]} uses ${names[index + 1]}${count}:`, ...shown].join("\n");
  });
  const advice = "Move what one of these steps needs down to client/core or client/kit.";
  return [`Features import each other in a circle: ${names.join(" → ")}`, ...steps, `  ${advice}`].join("\n");
}

function allowed(room, target, file) {
  if (isTest(file) && TEST_GROUND.some((ground) => target.startsWith(ground))) return true;
  return ROOMS[room].some((open) => target === open || target.startsWith(`${open}/`));
}

function isTest(file) {
  return /\.test\.tsx?$/.test(file);
}

function featureOf(file) {
  return FEATURES.find((feature) => file.startsWith(`${feature}/`));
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
