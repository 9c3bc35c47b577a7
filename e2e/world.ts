import { type ChildProcess, spawn } from "node:child_process";
import { randomInt } from "node:crypto";
import { once } from "node:events";
import { rmSync } from "node:fs";
import { cp, mkdtemp } from "node:fs/promises";
import { createServer } from "node:net";
import { constants, tmpdir } from "node:os";
import { join } from "node:path";
import { type Browser, type BrowserContext, test as base, type Page } from "@playwright/test";
import type { ModelServer } from "@/service/models/model-server";
import { serviceFile } from "@/tools/run.mjs";

const START_LIMIT_MS = 90_000;
/** Less than what makes a page take its connections for lost. */
const LATEST_STOP_MS = 20_000;
/** Names the data folder of a service that has been started once. */
const SOWN_FOLDER = "KORVEL_SOWN_FOLDER";

/** Those not yet removed: a command that is ended in the middle takes them with it. */
const worlds = new Set<World>();
process.on("exit", () => {
  for (const world of worlds) world.abandon();
});
// Without a listener these end a process on the spot. Ctrl+C is the test runner's.
for (const signal of ["SIGTERM", "SIGHUP"] as const) {
  process.on(signal, () => process.exit(128 + constants.signals[signal]));
}

/** A running program of one's own, on a free port and with a data folder of its own. */
export class World {
  address = "";
  /** The browsers of its people. Pages that nobody closes go on working beside the next walk. */
  readonly browsers: BrowserContext[] = [];
  #dataFolder = "";
  #port = 0;
  #service: ChildProcess | undefined;
  #output: string[] = [];

  /** The data folder holds what the service sows, and what `prepare` puts into it. */
  static async create(prepare?: (dataFolder: string) => Promise<void>): Promise<World> {
    const world = new World();
    world.#dataFolder = await mkdtemp(join(tmpdir(), "korvel-walk-"));
    worlds.add(world);
    const sown = process.env[SOWN_FOLDER];
    if (sown) await cp(sown, world.#dataFolder, { recursive: true });
    await prepare?.(world.#dataFolder);
    await world.start();
    return world;
  }

  /** Lets a service sow its data once, for all worlds to come: it takes longer than the start. Answers what undoes it. */
  static async sow(): Promise<() => Promise<void>> {
    const world = await World.create();
    await world.stop();
    process.env[SOWN_FOLDER] = world.#dataFolder;
    return () => world.remove();
  }

  get processId(): number | undefined {
    return this.#service?.pid;
  }

  /** What the service has printed since it was started. */
  get output(): string {
    return this.#output.join("");
  }

  /** Starts the service; after a stop it comes back with the same data and at the same address. */
  async start(): Promise<void> {
    if (this.#port) return this.#run(this.#port);
    const port = await findPorts();
    try {
      await this.#run(port);
    } catch (error) {
      // Another walk was quicker.
      if (String(error).includes("is taken")) return this.start();
      throw error;
    }
    this.#port = port;
  }

  async #run(port: number): Promise<void> {
    const args = [serviceFile, "--port", String(port), "--data", this.#dataFolder];
    const service = spawn(process.execPath, args, { stdio: ["ignore", "pipe", "pipe"] });
    this.#service = service;
    this.#output = [];
    this.address = await announcedAddress(service, this.#output);
  }

  async stop(): Promise<void> {
    const service = this.#service;
    this.#service = undefined;
    if (!service) return;
    if (service.exitCode !== null || service.signalCode !== null) {
      throw new Error(`The service ended by itself:\n${this.#output.join("")}`);
    }
    const ended = new Promise((resolve) => service.once("exit", resolve));
    service.kill("SIGTERM");
    await ended;
  }

  async remove(): Promise<void> {
    try {
      await Promise.all(this.browsers.map((browser) => browser.close()));
      await this.stop();
    } finally {
      this.abandon();
    }
  }

  /** Ends a service that still runs, and erases its data, all at once. */
  abandon(): void {
    this.#service?.kill("SIGKILL");
    rmSync(this.#dataFolder, { recursive: true, force: true, maxRetries: 3 });
    worlds.delete(this);
  }
}

/** Signs in as the service's own page does, which has a walk of its own, and opens a page of the program. */
export async function signIn(page: Page, world: World, name: string, path = "/"): Promise<void> {
  const { request } = page.context();
  const address = `${world.address}/auth/login?flow=web`;
  const choices = (await (await request.get(address)).text()).split("<button").slice(1);
  const userId = /value="(.+?)"/.exec(choices.find((choice) => choice.includes(`>${name}<`)) ?? "")?.[1];
  if (!userId) throw new Error(`Nobody called ${name} can sign in`);
  const headers = { origin: world.address };
  await request.post(address, { form: { user_id: userId }, headers, maxRedirects: 0 });
  await page.goto(world.address + path);
}

/** A page in a browser of somebody's own, signed in. */
export async function openAs(browser: Browser, world: World, name: string, path?: string): Promise<Page> {
  const context = await browser.newContext();
  world.browsers.push(context);
  const page = await context.newPage();
  await signIn(page, world, name, path);
  return page;
}

/** Opens an empty canvas from the command palette. */
export async function createCanvas(page: Page): Promise<void> {
  await page.getByRole("button", { name: "Search", exact: true }).first().click();
  await page.getByRole("option", { name: "New canvas" }).click();
  await page.waitForURL("**/m/**");
}

/** Adds a model that a server answers for, as the page of models does, which has a walk of its own. Answers its value. */
export async function addModel(admin: Page, world: World, server: ModelServer): Promise<string> {
  const answer = await admin.request.post(`${world.address}/api/organization/org-llm-models`, {
    data: {
      ...{ kind: "custom", display_name: "Fjell", api_key: "sk-fjell", provider_model_id: "fjell-1" },
      ...{ model_api: "openai_chat_completions", base_url: `${server.address}/v1` },
    },
  });
  return (await answer.json()).data.value;
}

/** Lets a page's clock stand still, until `page.clock.resume()`: what is there for seconds only stays. */
export async function stopClock(page: Page): Promise<void> {
  await page.clock.install();
  // A busy browser hears of this late, and can't stop at a moment that has passed.
  await page.clock.pauseAt(Date.now() + LATEST_STOP_MS);
}

export const test = base.extend<{ world: World }>({
  // biome-ignore lint/correctness/noEmptyPattern: the test runner reads a fixture's needs from this pattern
  world: async ({}, use) => {
    const world = await World.create();
    await use(world);
    await world.remove();
  },
});

export { expect } from "@playwright/test";

/**
 * Answers the first of two free ports, which the service takes. Systems give these to no connection, so that they are
 * free again after a stop.
 */
async function findPorts(): Promise<number> {
  const port = randomInt(10_000, 15_000) * 2;
  return (await isFree(port)) && (await isFree(port + 1)) ? port : findPorts();
}

async function isFree(port: number): Promise<boolean> {
  const server = createServer().listen(port, "127.0.0.1");
  try {
    await once(server, "listening");
  } catch {
    return false;
  }
  server.close();
  await once(server, "close");
  return true;
}

function announcedAddress(service: ChildProcess, output: string[]): Promise<string> {
  return new Promise((resolve, reject) => {
    const giveUp = (reason: string) => reject(new Error(`The service ${reason}:\n${output.join("")}`));
    const limit = setTimeout(() => giveUp("didn't start in time"), START_LIMIT_MS);
    service.once("close", () => giveUp("ended while starting"));
    const read = (chunk: Buffer) => {
      output.push(String(chunk));
      const address = /runs at (http:\S+)/.exec(output.join(""))?.[1];
      if (!address) return;
      clearTimeout(limit);
      resolve(address);
    };
    service.stdout?.on("data", read);
    service.stderr?.on("data", read);
  });
}
