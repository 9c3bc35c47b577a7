import { AsyncLocalStorage, createHook, executionAsyncResource } from "node:async_hooks";

/** From here on people notice that the service doesn't answer. */
const STALL_MS = 200;
const LOOK_EVERY_MS = 50;
/** One long work often has short ones around it, which only waited for it. */
const NAMED_WORKS = 3;

const works = new AsyncLocalStorage<string>();

/** What the thread does at this moment, and since when. Undefined while it waits. */
let current: string | undefined;
let since = performance.now();
const interrupted: (string | undefined)[] = [];
/** How long each work has had the thread since the last look. */
const spent = new Map<string, number>();

function turnTo(work: string | undefined): void {
  const now = performance.now();
  if (current !== undefined) spent.set(current, (spent.get(current) ?? 0) + now - since);
  [current, since] = [work, now];
}

/** Names a work, and whatever follows from it, for the log of those that held up everybody. */
export function during<Result>(work: string, run: () => Result): Result {
  const outer = current;
  turnTo(work);
  try {
    return works.run(work, run);
  } finally {
    turnTo(outer);
  }
}

/** Tells of every stretch in which the service answered nobody, and which work that was. Answers what ends the watch. */
export function watchStalls(tell: (stall: string) => void = console.warn): () => void {
  const hook = createHook({
    before() {
      interrupted.push(current);
      turnTo(works.getStore() ?? executionAsyncResource().constructor.name);
    },
    after: () => turnTo(interrupted.pop()),
  }).enable();
  spent.clear();
  let lookedAt = performance.now();
  const look = () => {
    turnTo(current);
    const stoodFor = since - lookedAt - LOOK_EVERY_MS;
    lookedAt = since;
    if (stoodFor >= STALL_MS) tell(`The service stood still for ${Math.round(stoodFor)} ms: ${longest()}`);
    spent.clear();
  };
  const timer = setInterval(look, LOOK_EVERY_MS).unref();
  return () => {
    clearInterval(timer);
    hook.disable();
    interrupted.length = 0;
    turnTo(undefined);
  };
}

function longest(): string {
  const found = [...spent].sort(([, a], [, b]) => b - a).slice(0, NAMED_WORKS);
  return (
    found.map(([work, ms]) => `${work} ${Math.round(ms)} ms`).join(", ") || "the machine was busy elsewhere"
  );
}
