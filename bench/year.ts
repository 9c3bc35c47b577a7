/*
 * Fills a store that already has its seeds with folders, files, canvases, views, pins and chats,
 * and returns the ids that measurements look up. Owners, places and dates are worked out from loop
 * indexes by remainders and multiples. The steps run inside one store transaction and build on
 * each other: folder ids come first, then files, then canvases that point at both, and last the
 * chats on those canvases. People are picked from the team by index too, so the seeds must be
 * there before.
 */
import { HOUR_MS } from "@/shared/durations";
import { createId } from "@/shared/identifiers";
import type { ServiceContext } from "../service/context";
import { fileAddress, newFile, type StoredFile, storeFile } from "../service/files/files";
import { canvasAttachments } from "../service/records/canvas-attachments";
import { recordCanvasView } from "../service/records/canvas-views";
import { type CanvasRecord, canvases } from "../service/records/canvases";
import { addPlace } from "../service/records/file-places";
import { folders } from "../service/records/folders";
import { creatorGrant, type Grant } from "../service/records/grants";
import { type Person, people } from "../service/records/people";
import { pinItem } from "../service/records/pins";
import { NORTHWIND } from "../service/seeds/northwind";
import type { Store } from "../service/store/store";
import { addChat, everyone } from "./added-canvases";
import { addDailyWork } from "./daily-work";

/** What thirty people leave behind in a year. */
const PEOPLE = 30;
const FOLDERS = 165;
/** Of the first folder of each tree, which those within it take over. */
const GRANTEES = 5;
const CANVASES = 5_000;
const CHATS = 10_000;
const MESSAGES = 200_000;
const FILES = 20_000;
const VIEWED_BY_EACH = 300;
const PINNED_BY_EACH = 12;

const LONGEST_CHAT = 5_000;

const YEAR_START = Date.parse("2026-01-01T08:00:00.000Z");

/** What measurements look for in it. */
export interface Year {
  /** Of Ana, who may open nearly everything. */
  readonly longestChatId: string;
  /** One file of a colleague that she may open, for each way in which it was shown. */
  readonly files: Readonly<Record<"text" | "attached" | "chat", string>>;
}

const ANAS = { creator_id: "user_ana", grants: [creatorGrant("user_ana"), everyone] } as const;

/** Those who work here, Ana first. */
export function teamOf(store: Store): Person[] {
  return people(store)
    .list()
    .filter(({ organization_id, type }) => organization_id === NORTHWIND && type === "user")
    .slice(0, PEOPLE);
}

/** Adds a year of work to a service that has its seeds. It is the same each time, but for the ids. */
export function makeYear(service: ServiceContext): Year {
  const { store } = service;
  const team = teamOf(store);
  // Wraps round the team: with thirty people, index 31 is the second person. With an empty team
  // the remainder is NaN, the lookup finds nothing, and Ana's id is taken.
  const member = (index: number) => team[index % team.length]?.id ?? "user_ana";
  // Spreads indexes evenly over 365 days: `at(2500, 5000)` lies 182 days and 12 hours after the
  // start. An index must stay below `of`, or the date falls outside the year.
  const at = (index: number, of: number) =>
    new Date(YEAR_START + Math.floor((index / of) * 365 * 24 * HOUR_MS)).toISOString();

  return store.transaction(() => {
    // Worked out before any folder is stored, as parents, canvases and pins find folders by
    // number.
    const folderIds = Array.from({ length: FOLDERS }, (_, index) => `folder_year${index}`);
    for (const [index, id] of folderIds.entries()) {
      const created = at(index, FOLDERS);
      // Folder 12 goes into folder 11, because 12 divides by three, while folder 13 goes straight
      // into folder 10. A parent has the lower number, so it is stored before its children.
      // Folders 0, 40, 80, 120 and 160, all first in their trees, go without the grant for
      // everyone.
      folders(store).put({
        id,
        organization_id: NORTHWIND,
        name: `Topic ${index}`,
        // Trees of ten, each folder but the first within the one before it or beside that.
        parent_id: index % 10 === 0 ? null : (folderIds[index - (index % 3 === 0 ? 1 : index % 10)] ?? null),
        inherit_parent_permissions: index % 10 !== 0,
        grants: [
          creatorGrant(member(index)),
          ...(index % 40 === 0 ? [] : [everyone]),
          ...Array.from({ length: index % 10 === 0 ? GRANTEES : 1 }, (_, place) =>
            editor(member(index + place + 1)),
          ),
        ],
        icon: null,
        icon_file_id: null,
        description: null,
        synthesis_auto_enabled_at: null,
        synthesis_custom_instructions: null,
        created_at: created,
        updated_at: created,
      });
    }

    const files = Array.from({ length: FILES }, (_, index) => {
      const owner = { organization_id: NORTHWIND, owner_id: member(index) };
      const file = newFile(service, {
        ...owner,
        filename: `${index}.txt`,
        content_type: "text/plain",
        size: 0,
      });
      return storeFile(service, { ...file, created_at: at(index, FILES) }, `File ${index}\n`);
    });
    // Three ranges are handed out below, and they don't overlap: even numbers under 5000 stand in
    // canvas texts, 5000 to 9999 are attachments, and 10000 to 19999 go to chats. That uses
    // numbers up to the last of the 20000 files, so with more canvases or chats the remainder
    // would hand out some files twice.
    const fileAt = (index: number) => files[index % FILES] as StoredFile;

    const made: CanvasRecord[] = [];
    for (let index = 0; index < CANVASES; index++) {
      const created = at(index, CANVASES);
      const creator = member(index);
      const shown = index % 2 === 0 ? fileAt(index) : undefined;
      const paragraph = `What ${index} is about, and who decides it until when.\n\n`;
      // In a team of thirty the colleague is never the creator, since 6 * index + 1 is no multiple
      // of thirty. Canvas 3, for example, is made by person 3 and shared with person 22, counting
      // from zero.
      const canvas = canvases(store).put({
        id: createId("memo"),
        organization_id: NORTHWIND,
        canvas_type: "default",
        title: `Canvas ${index}`,
        icon: null,
        icon_file_id: null,
        // Every fourth is its creator's and a colleague's alone.
        folder_id: index % 4 === 0 ? null : (folderIds[index % FOLDERS] ?? null),
        creator_id: creator,
        grants: [creatorGrant(creator), editor(member(index * 7 + 1))],
        content: paragraph.repeat(40) + (shown ? `![](${fileAddress(service, shown).split("?")[0]})\n` : ""),
        created_at: created,
        updated_at: created,
      });
      made.push(canvas);
      if (shown) addPlace(store, shown.id, { kind: "text", id: canvas.id });
      const attached = fileAt(CANVASES + index);
      canvasAttachments(store).put({
        id: createId("attachment"),
        canvas_id: canvas.id,
        file_id: attached.id,
        name: attached.filename,
        author_id: creator,
        version: 1,
        created_at: created,
        updated_at: created,
      });
    }
    const canvasAt = (index: number) => made[index % CANVASES] as CanvasRecord;
    for (const [place, person] of team.entries()) {
      for (let index = 0; index < VIEWED_BY_EACH; index++) {
        // Steps of 16 give each person 300 different canvases: 299 * 16 = 4784 stays below 5000,
        // so nobody comes round to the same one.
        const canvas = canvasAt(place * 31 + index * 16);
        recordCanvasView(store, person.id, canvas.id, at(index, VIEWED_BY_EACH));
      }
      for (let index = 0; index < PINNED_BY_EACH; index++) {
        // Even turns pin folders and odd ones canvases, six of each. The highest folder number for
        // thirty people is 29 + 10 * 4 = 69, so each pinned folder exists.
        const item_id = index % 2 ? canvasAt(place + index * 50 + 1).id : `folder_year${place + index * 4}`;
        pinItem(store, person, { item_type: index % 2 ? "canvas" : "folder", item_id });
      }
    }
    addDailyWork(service, { people: team, canvases: made, at });

    // Canvas 3 is stored again under its own id, now as Ana's and open to everyone, to carry the
    // longest chat.
    const open = canvases(store).put({ ...canvasAt(3), ...ANAS });
    // About 19.5, so single lengths can't all be equal. Rounding the running total instead of each
    // length keeps the sum exact: chat 1 gets 5020 - 5000 = 20 messages, chat 2 gets 5039 - 5020 =
    // 19.
    const others = (MESSAGES - LONGEST_CHAT) / (CHATS - 1);
    let longestChatId = "";
    let said = 0;
    for (let index = 0; index < CHATS; index++) {
      const isLongest = index === 0;
      const before = said;
      said += isLongest ? LONGEST_CHAT : others;
      const chat = addChat(store, isLongest ? open : canvasAt(index), {
        created_at: at(index, CHATS),
        is_shared: index % 3 !== 0,
        length: Math.round(said) - Math.round(before),
        file: fileAt(2 * CANVASES + index),
      });
      if (isLongest) longestChatId = chat.id;
    }
    // These numbers follow the ranges above: file 2 is in the text of canvas 2, file 5003 is
    // attached to canvas 3, and file 10001 belongs to chat 1, which is shared. In a team of thirty
    // their owners are persons 2, 23 and 11.
    return {
      longestChatId,
      files: {
        text: fileAt(2).id,
        attached: fileAt(CANVASES + 3).id,
        chat: fileAt(2 * CANVASES + 1).id,
      },
    };
  });
}

function editor(id: string): Grant {
  return { grantee_type: "user", grantee_user_id: id, permission_level: "editor", source: "direct" };
}
