import type { Browser, Frame, Locator, Page } from "@playwright/test";
import { type Figure, median } from "./figure";

const KEYS_A_ROUND = 40;
const LINES_A_ROUND = 15;
/** A fast typist's pace. */
const KEY_GAP_MS = 80;
const BARE_ROUNDS = 3;

/** Where people can write this text on. Outlines and lists may show it too. */
export function writtenText(page: Page, text: string): Locator {
  return page.locator("[contenteditable=true]").getByText(text).first();
}

export async function placeCaret(page: Page, text: string): Promise<void> {
  await writtenText(page, text).click();
  await page.keyboard.press("End");
}

export async function millisecondsOfKey(page: Page): Promise<number> {
  const typed = () => page.keyboard.type("x".repeat(KEYS_A_ROUND), { delay: KEY_GAP_MS });
  return (await workOf(page, typed)) / KEYS_A_ROUND;
}

export async function millisecondsOfNewLine(page: Page): Promise<number> {
  return (
    (await workOf(page, async () => {
      for (let line = 0; line < LINES_A_ROUND; line++) {
        await page.keyboard.press("Enter");
        await page.waitForTimeout(KEY_GAP_MS);
      }
    })) / LINES_A_ROUND
  );
}

/** A key in a page that holds a field and nothing else: what the browser and this machine need for themselves. */
export async function bareKeyFigure(browser: Browser): Promise<Figure> {
  const page = await browser.newPage();
  await page.setContent("<input autofocus>");
  const values: number[] = [];
  for (let round = 0; round < BARE_ROUNDS; round++) values.push(await millisecondsOfKey(page));
  await page.close();
  return { what: "the same in a page with nothing but a field", value: median(values), unit: "ms" };
}

/** Resolves once the page has drawn what it holds now. */
export async function nextFrame(page: Page | Frame): Promise<void> {
  await page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve))));
}

/**
 * How long the page's main thread works meanwhile: its own time, not that of whatever else runs on the machine. Frames of
 * another origin have a thread of their own.
 */
export async function workOf(page: Page | Frame, action: () => Promise<unknown>): Promise<number> {
  const context = "context" in page ? page.context() : page.page().context();
  const inspector = await context.newCDPSession(page);
  await inspector.send("Performance.enable", { timeDomain: "threadTicks" });
  const workedSeconds = async () => {
    const { metrics } = await inspector.send("Performance.getMetrics");
    return metrics.find(({ name }) => name === "TaskDuration")?.value ?? Number.NaN;
  };
  const before = await workedSeconds();
  await action();
  const worked = (await workedSeconds()) - before;
  await inspector.detach();
  return worked * 1000;
}

/** The longest that the page's main thread works at a stretch meanwhile, in milliseconds of its own time. */
export async function longestTaskOf(page: Page, action: () => Promise<unknown>): Promise<number> {
  const browser = page.context().browser();
  if (!browser) throw new Error("Only a browser of one's own can be traced");
  await browser.startTracing(page, { categories: ["disabled-by-default-devtools.timeline"] });
  await action();
  const { traceEvents } = JSON.parse((await browser.stopTracing()).toString()) as {
    traceEvents: TraceEvent[];
  };
  const mainThreads = new Set(
    traceEvents.filter(({ args }) => args.name === "CrRendererMain").map(({ pid, tid }) => `${pid} ${tid}`),
  );
  const tasks = traceEvents.filter(
    ({ name, pid, tid }) => name === "RunTask" && mainThreads.has(`${pid} ${tid}`),
  );
  if (tasks.length === 0) throw new Error("The browser told of no task");
  return Math.max(...tasks.map(({ tdur = 0 }) => tdur)) / 1000;
}

interface TraceEvent {
  readonly name: string;
  readonly pid: number;
  readonly tid: number;
  /** The thread's own time, in microseconds. */
  readonly tdur?: number;
  readonly args: { readonly name?: string };
}
