/*
 * Runs two offices side by side, one with the seeds alone and one with a year of work, and puts
 * the same questions to both. Most figures divide the year's median by that of the seeds; the
 * search, the renamed canvas and the typing are measured in the year's office alone. The figures
 * are taken one after another and their order matters, since some of them restart the service,
 * delete canvases or read the memory that earlier steps have left.
 */
import { setTimeout as wait } from "node:timers/promises";
import type { World } from "@/e2e/world";
import { WEEK_MS } from "@/shared/durations";
import { WITH_PARTS } from "@/shared/service-client/repeated-parts";
import type { ServiceContext } from "../service/context";
import { newFile, storeFile } from "../service/files/files";
import { addPlace } from "../service/records/file-places";
import { YEAR_CHAT } from "../service/seeds/conversations";
import { interviewNotes } from "../service/seeds/interview-notes";
import { LAUNCH_PLAN } from "../service/seeds/library";
import { addCanvas, addCrowdedCanvas } from "./added-canvases";
import { type Figure, median } from "./figure";
import { prepareTeam, type TeamWork, waitWhile } from "./library-changes";
import { bytesOf, type Office, openOffice, processorMs } from "./office";
import { seatTypists } from "./typists";
import { LIBRARY } from "./windows";
import { makeYear } from "./year";

const ROUNDS = 40;
const STARTS = 5;
/**
 * Each deletion uses up a crowded canvas, so this is also how many of them are sown to be deleted.
 */
const DELETIONS = 5;
/** Crowded canvases that stay. */
const SPARE = 3;
const CHANGES = 7;
/**
 * As many long canvases are sown in the year's office, one for each typist.
 */
const TYPISTS = 15;
/** Longer than a canvas's record may lag behind its text, so that each is written once. */
const TYPING_MS = 12_000;

const SMALL_REQUEST = "/users/me";
/** Between small requests somebody has written: asked without a pause, most would find nothing new. */
const PAUSE_MS = 50;

/**
 * What the measures need to know of an office. Both offices fill the same fields, so that one
 * measure can run on either.
 */
interface Work extends TeamWork {
  /** Of colleagues. */
  readonly files: readonly string[];
  readonly longestChatId: string;
  /**
   * The first five are deleted, one a round, and the three after them serve the list of files.
   */
  readonly crowded: readonly string[];
  /**
   * Empty in the office of the seeds, where nobody types.
   */
  readonly long: readonly string[];
}

/** What a year of thirty people's work costs, each as a multiple of the same with the seeds alone. */
export default async function measureYear(): Promise<Figure[]> {
  // Gives eight canvases: 0 to 4 for the deletions, 5 to 7 to stay.
  const crowd = (service: ServiceContext) =>
    Array.from({ length: DELETIONS + SPARE }, () => addCrowdedCanvas(service).id);
  const seeds = await openOffice<Work>((service) => ({
    files: [colleaguesFile(service)],
    longestChatId: YEAR_CHAT,
    crowded: crowd(service),
    long: [],
    ...prepareTeam(service),
  }));
  const year = await openOffice<Work>((service) => {
    const { files, longestChatId } = makeYear(service);
    const long = Array.from({ length: TYPISTS }, () => addCanvas(service, interviewNotes()).id);
    return {
      files: Object.values(files),
      longestChatId,
      crowded: crowd(service),
      long,
      ...prepareTeam(service),
    };
  });
  // Runs a measure on both offices and answers how many times the seeds' median the year's is: 30
  // ms against 15 ms gives 2. The round is handed on for measures that need another canvas or file
  // each time.
  const times = async (rounds: number, measure: (office: Office<Work>, round: number) => Promise<number>) => {
    const measured = { seeds: [] as number[], year: [] as number[] };
    // In turns, so that a busy moment of the machine slows both.
    for (let round = 0; round < rounds; round++) {
      measured.seeds.push(await measure(seeds, round));
      measured.year.push(await measure(year, round));
    }
    return median(measured.year) / median(measured.seeds);
  };
  const figure = (what: string, value: number, limit: number): Figure => ({ what, value, unit: "×", limit });

  try {
    // Each entry is awaited before the next begins, so no two measures disturb each other. Keep
    // the order: "memory after it" reads the processes that "a start" has just left, and the files
    // beside a canvas are listed when the deletions are over.
    return [
      figure("the first chat after a start", await times(STARTS, openFirstChat), 2),
      figure(
        "the longest chat",
        await times(ROUNDS, ({ openChat, work }) => openChat(work.longestChatId)),
        2,
      ),
      figure("opening a colleague's file", await times(ROUNDS, openFile), 15),
      figure("a list of 50 canvases", await times(ROUNDS, ({ ask }) => ask("/canvas/?size=50")), 10),
      figure(
        "the canvases opened last",
        await times(ROUNDS, ({ ask }) => ask("/canvas/?size=50&view=recently_viewed")),
        10,
      ),
      figure(
        "deleting a canvas with 100 chats",
        await times(DELETIONS, ({ ask, work }, round) => ask(`/canvas/${work.crowded[round]}`, "DELETE")),
        6,
      ),
      figure("a start", await times(STARTS, start), 1.7),
      figure("memory after it", await times(1, async ({ world }) => held(world)), 1.7),
      figure("a folder's weight in the list of all", await times(1, weigh(LIBRARY.folders)), 4),
      figure("a canvas's among those viewed last", await times(1, weigh(LIBRARY.viewed)), 4),
      figure("a pin's", await times(1, weigh(LIBRARY.pins)), 4),
      figure("the files beside a canvas", await times(ROUNDS, listFiles), 1.5),
      figure("the calendar", await times(ROUNDS, openCalendar), 2),
      {
        what: "the service's work for a search in the texts of canvases",
        value: await searchWork(year),
        unit: "ms",
        limit: 50,
      },
      figure("a small request while somebody renames a folder", await times(CHANGES, waitWhile("rename")), 2),
      figure("  shares it", await times(CHANGES, waitWhile("share")), 2),
      figure("  moves it", await times(CHANGES, waitWhile("move")), 2),
      { what: "  renames a canvas", value: await waitForCanvas(year), unit: "ms", limit: 50 },
      figure("memory after thirty people worked", await times(1, memoryAfterWork), 2),
      ...(await measureTyping(year)),
    ];
  } finally {
    await Promise.all([seeds.world.remove(), year.world.remove()]);
  }
}

/**
 * Starting anew drops what the process held in memory, so the chat is opened without it. The
 * restart itself isn't in the answer. Both offices open the same chat here, whereas the longest
 * one may differ.
 */
async function openFirstChat({ world, openChat }: Office<Work>): Promise<number> {
  await world.stop();
  await world.start();
  return openChat(YEAR_CHAT);
}

/**
 * Goes round the files there are: with one file each round opens it, with three round 4 opens the
 * file at index 1.
 */
function openFile({ ask, work }: Office<Work>, round: number): Promise<number> {
  return ask(`/files/${work.files[round % work.files.length]}/view?redirect=false`);
}

/** Answers its processor time. */
async function start({ world }: Office<Work>): Promise<number> {
  // The process is asked for only after the start, as the one from before has been stopped.
  // Nothing is subtracted, unlike in searchWork.
  await world.stop();
  await world.start();
  return processorMs(world.processId);
}

/**
 * Makes a measure for one list, in the form that times expects. The round plays no part.
 */
function weigh(path: string) {
  return ({ weighEntry }: Office<Work>) => weighEntry(path);
}

function listFiles({ ask, work }: Office<Work>, round: number): Promise<number> {
  // Skips the canvases that were deleted: round 4 takes index 5 + 4 % 3 = 6.
  return ask(`/canvas/${work.crowded[DELETIONS + (round % SPARE)]}/library`);
}

/** In processor time, which others on the machine change less. */
async function searchWork({ world, ask }: Office<Work>): Promise<number> {
  const search = () => ask("/canvas/?size=50&query=decides%20until");
  // Not counted, so that what only a first search has to do stays out of the figure.
  await search();
  const before = processorMs(world.processId);
  for (let round = 0; round < ROUNDS; round++) await search();
  // A mean and not a median, because the clock is read just before and after all the rounds: 800
  // ms over 40 searches is 20 ms each.
  return (processorMs(world.processId) - before) / ROUNDS;
}

/** As many events of both, from now on. */
function openCalendar({ ask }: Office<Work>): Promise<number> {
  // These times are in UTC and end in Z, so they hold no plus sign that an address would have to
  // escape.
  const [from, to] = [Date.now(), Date.now() + WEEK_MS].map((time) => new Date(time).toISOString());
  return ask(`/calendar/events?time_min=${from}&time_max=${to}&size=5`);
}

/** All windows read their lists of canvases again, which are longer after a year. */
async function waitForCanvas(office: Office<Work>): Promise<number> {
  // Repeats the measure as times does, but for one office, so the answer is in milliseconds and
  // not a ratio.
  const waits: number[] = [];
  for (let round = 0; round < CHANGES; round++) waits.push(await waitWhile("renameCanvas")(office, round));
  return median(waits);
}

const held = (world: World) => bytesOf(world.processId).held;

/** Everybody looks at the library, and Ana opens what the list shows, one canvas with its chat after the other. */
async function memoryAfterWork({ world, work, read, openChat }: Office<Work>): Promise<number> {
  for (const token of work.tokens) {
    for (const path of Object.values(LIBRARY)) {
      const headers = { authorization: `Bearer ${token}`, accept: WITH_PARTS };
      // Reads each answer to its end, so that the service has sent the whole of it before the next
      // is asked for.
      await (await fetch(`${world.address}/api${path}`, { headers })).arrayBuffer();
    }
  }
  for (const { id } of await read<{ id: string }[]>("/canvas/?size=50")) {
    const { default_chat } = await read<{ default_chat?: { id: string } | null }>(`/canvas/${id}`);
    // A canvas may have no chat, and is then only read.
    if (default_chat) await openChat(default_chat.id);
  }
  return held(world);
}

async function measureTyping({ world, work, ask, read }: Office<Work>): Promise<Figure[]> {
  // The pause comes before the request is made, so it isn't part of the time that ask answers.
  const askAfterPause = async () => {
    await wait(PAUSE_MS);
    return ask(SMALL_REQUEST);
  };
  // Taken before anybody joins, as the measure for the busy times. Both come from the same office,
  // so this ratio tells what typing costs and not what a year does.
  const quiet: number[] = [];
  for (let round = 0; round < ROUNDS; round++) quiet.push(await askAfterPause());

  const newToken = async () => (await read<{ token: string }>("/websockets/auth/create", "POST")).token;
  const typists = await seatTypists(world.address, work.long, newToken);
  const busy: number[] = [];
  // Read once all typists have joined, so that what is written while they open their canvases
  // isn't counted.
  const before = bytesOf(world.processId).written;
  let isTyping = true;
  // Not awaited here, so that the letters fall while the loop below asks. Fifteen people at five
  // letters a second make a letter every 13.3 ms, about 900 in the twelve seconds.
  const typing = typists.type(TYPING_MS).finally(() => {
    isTyping = false;
  });
  // Asks at least once, and stops after the request during which the typing ended.
  while (isTyping) busy.push(await askAfterPause());
  const letters = await typing;
  // Bytes for one letter: 36,864,000 bytes for 900 letters are 40,960, shown below as 40 KB.
  const written = (bytesOf(world.processId).written - before) / letters;
  typists.leave();
  return [
    {
      what: "a small request while 15 people write",
      value: median(busy) / median(quiet),
      unit: "×",
      limit: 2,
    },
    { what: "the slowest of those", value: Math.max(...busy), unit: "ms", limit: 500 },
    // With the version of each long text before its first letter, which is stored at once and packed later.
    { what: "written to the disk for a letter of theirs", value: written / 1024, unit: "KB", limit: 45 },
  ];
}

function colleaguesFile(service: ServiceContext): string {
  const owner = { organization_id: "org_northwind", owner_id: "user_ben", size: 0 };
  const file = newFile(service, { ...owner, filename: "plan.txt", content_type: "text/plain" });
  // The file is stored first, because its place in the launch plan is recorded under the id that
  // storing gives back.
  const { id } = storeFile(service, file, "Two days");
  addPlace(service.store, id, { kind: "text", id: LAUNCH_PLAN });
  return id;
}
