// A shell of text commands, for machines that can't close off a real one. It runs in a process of its own, which sees
// the folder named in its arguments only: commands that work without end don't hold up the service.
import { createInterface } from "node:readline";
import { Bash, InMemoryFs, MountableFs, ReadWriteFs } from "just-bash";

const [, , folder, onlyLine] = process.argv;
const WORK = "/work";

const fs = new MountableFs({ base: new InMemoryFs() });
fs.mount(WORK, new ReadWriteFs({ root: folder }));
const SECRET = /^KORVEL_SECRET_/;
const secrets = Object.entries(process.env).flatMap(([name, value]) =>
  SECRET.test(name) ? [[name.replace(SECRET, ""), value]] : [],
);
const bash = new Bash({ fs, cwd: WORK, env: { HOME: WORK, ...Object.fromEntries(secrets) } });

if (onlyLine !== undefined) {
  const { stdout, stderr, exitCode } = await bash.exec(onlyLine);
  process.stderr.write(stderr);
  // What goes into a pipe may take a while.
  process.stdout.write(stdout, () => process.exit(exitCode));
  await new Promise(() => {});
}

/** What commands leave behind for those after them. */
let env;
let running;
/** Lines typed while a command runs. */
const waiting = [];

const lines = createInterface({ input: process.stdin, output: process.stdout, terminal: true });

process.on("message", ({ cols, rows }) => {
  Object.assign(process.stdout, { columns: cols, rows });
  process.stdout.emit("resize");
});

print("This machine can't close off a real shell: text commands only, and no other programs.\n");
ask();

lines.on("line", async (line) => {
  waiting.push(line);
  if (running) return;
  while (waiting.length > 0) await run(waiting.shift());
  ask();
});
lines.on("SIGINT", () => {
  waiting.length = 0;
  if (running) {
    running.abort();
    return;
  }
  lines.write(null, { ctrl: true, name: "e" });
  print("^C\n");
  lines.write(null, { ctrl: true, name: "u" });
});
lines.on("close", () => process.exit());

async function run(line) {
  running = new AbortController();
  try {
    const given = env && { env, cwd: env.PWD, replaceEnv: true };
    const result = await bash.exec(line, { signal: running.signal, ...given });
    env = result.env;
    print(result.stdout + result.stderr);
  } catch (error) {
    print(`${error instanceof Error ? error.message : error}\n`);
  }
  running = undefined;
  if (/^\s*exit\b/.test(line)) process.exit();
}

function ask() {
  lines.setPrompt(`\x1b[32m${env?.PWD ?? WORK}\x1b[0m $ `);
  lines.prompt();
}

function print(text) {
  process.stdout.write(text.replaceAll(/\r?\n/g, "\r\n"));
}
