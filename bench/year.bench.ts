import { setTimeout as wait } from "node:timers/promises";
import type { ServiceContext } from "../service/context";
import { newFile, storeFile } from "../service/files/files";
import { addPlace } from "../service/records/file-places";
import { YEAR_CHAT } from "../service/seeds/conversations";
import { interviewNotes } from "../service/seeds/interview-notes";
import { LAUNCH_PLAN } from "../service/seeds/library";
import { addCanvas, addCrowdedCanvas } from "./added-canvases";
import { type Figure, median } from "./figure";
import { bytesOf, type Office, openOffice } from "./office";
import { seatTypists } from "./typists";
import { makeYear } from "./year";

const ROUNDS = 40;
const STARTS = 5;
const DELETIONS = 5;
const TYPISTS = 15;
/** Longer than a canvas's record may lag behind its text, so that each is written once. */
const TYPING_MS = 12_000;

const SMALL_REQUEST = "/users/me";
/** Between small requests somebody has written: asked without a pause, most would find nothing new. */
const PAUSE_MS = 50;

interface Work {
  /** Of colleagues. */
  readonly files: readonly string[];
  readonly longestChatId: string;
  readonly crowded: readonly string[];
  readonly long: readonly string[];
}

/** What a year of thirty people's work costs, each as a multiple of the same with the seeds alone. */
export default async function measureYear(): Promise<Figure[]> {
  const crowd = (service: ServiceContext) =>
    Array.from({ length: DELETIONS }, () => addCrowdedCanvas(service).id);
  const seeds = await openOffice<Work>((service) => ({
    files: [colleaguesFile(service)],
    longestChatId: YEAR_CHAT,
    crowded: crowd(service),
    long: [],
  }));
  const year = await openOffice<Work>((service) => {
    const { files, longestChatId } = makeYear(service);
    const long = Array.from({ length: TYPISTS }, () => addCanvas(service, interviewNotes()).id);
    return { files: Object.values(files), longestChatId, crowded: crowd(service), long };
  });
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
      figure("memory after use", await times(1, memoryAfterUse), 2.3),
      ...(await measureTyping(year)),
    ];
  } finally {
    await Promise.all([seeds.world.remove(), year.world.remove()]);
  }
}

async function openFirstChat({ world, openChat }: Office<Work>): Promise<number> {
  await world.stop();
  await world.start();
  return openChat(YEAR_CHAT);
}

function openFile({ ask, work }: Office<Work>, round: number): Promise<number> {
  return ask(`/files/${work.files[round % work.files.length]}/view?redirect=false`);
}

/** Opens what the list shows, one canvas with its chat after the other. */
async function memoryAfterUse({ world, read, openChat }: Office<Work>): Promise<number> {
  for (const { id } of await read<{ id: string }[]>("/canvas/?size=50")) {
    const { default_chat } = await read<{ default_chat?: { id: string } | null }>(`/canvas/${id}`);
    if (default_chat) await openChat(default_chat.id);
  }
  return bytesOf(world.processId).held;
}

async function measureTyping({ world, work, ask, read }: Office<Work>): Promise<Figure[]> {
  const askAfterPause = async () => {
    await wait(PAUSE_MS);
    return ask(SMALL_REQUEST);
  };
  const quiet: number[] = [];
  for (let round = 0; round < ROUNDS; round++) quiet.push(await askAfterPause());

  const newToken = async () => (await read<{ token: string }>("/websockets/auth/create", "POST")).token;
  const typists = await seatTypists(world.address, work.long, newToken);
  const busy: number[] = [];
  const before = bytesOf(world.processId).written;
  let isTyping = true;
  const typing = typists.type(TYPING_MS).finally(() => {
    isTyping = false;
  });
  while (isTyping) busy.push(await askAfterPause());
  const letters = await typing;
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
    { what: "written to the disk for a letter of theirs", value: written / 1024, unit: "KB", limit: 30 },
  ];
}

function colleaguesFile(service: ServiceContext): string {
  const owner = { organization_id: "org_northwind", owner_id: "user_ben", size: 0 };
  const file = newFile(service, { ...owner, filename: "plan.txt", content_type: "text/plain" });
  const { id } = storeFile(service, file, "Two days");
  addPlace(service.store, id, { kind: "text", id: LAUNCH_PLAN });
  return id;
}
