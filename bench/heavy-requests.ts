import { once } from "node:events";
import { zipSync } from "fflate";
import { WebSocket } from "ws";
import { XmlElement, XmlText } from "yjs";
import { MOST_BLOCKS } from "@/shared/document/longest-text";
import type { ServiceContext } from "../service/context";
import { documentStateFromMarkdown } from "../service/documents/canvas-text";
import { addVersion } from "../service/documents/versions";
import { newFile, storeFile } from "../service/files/files";
import { interviewNotes } from "../service/seeds/interview-notes";
import { addCanvas } from "./added-canvases";
import type { Office } from "./office";
import { firstLine, joinDocument } from "./typists";

export interface Heavy {
  readonly documentFile: string;
  readonly emptyCanvas: string;
  readonly oldCanvas: string;
  /** With a single paragraph. */
  readonly linkedCanvas: string;
}

interface HeavyWork {
  readonly what: string;
  send(office: Office<Heavy>): Promise<unknown>;
}

const VERSIONS = 50;
const LINKS = 17_000;

export function prepareHeavyWork(service: ServiceContext): Heavy {
  const docx = zipSync({ "word/document.xml": new Uint8Array(99_000_000) }, { level: 9 });
  const file = newFile(service, {
    organization_id: "org_northwind",
    owner_id: "user_ana",
    size: 0,
    filename: "long.docx",
    content_type: "application/vnd.openxmlformats-officedocument.wordprocessingml.document",
  });
  const old = addCanvas(service, "");
  for (let number = 0; number < VERSIONS; number++) {
    const state = documentStateFromMarkdown(`${interviewNotes()}\n\nVersion ${number}`);
    const modified_at = new Date(Date.parse(old.created_at) + number * 60_000).toISOString();
    addVersion(
      service.store,
      { canvas_id: old.id, author_id: "user_ana", source: "user", title: null, modified_at },
      [state],
    );
  }
  return {
    documentFile: storeFile(service, file, docx).id,
    emptyCanvas: addCanvas(service, "").id,
    oldCanvas: old.id,
    linkedCanvas: addCanvas(service, "[a](https://a.example) ".repeat(LINKS)).id,
  };
}

/** What any member may send, each as large as it can be. */
export const heavyWork: readonly HeavyWork[] = [
  {
    what: "ten schedules that never come due",
    send: ({ attempt }) =>
      atOnce(10, () =>
        attempt("/blueprints", "POST", {
          ...automation,
          triggers: [
            {
              type: "rrule",
              rrule_expression: "FREQ=HOURLY;BYMINUTE=30;BYHOUR=1;BYMONTHDAY=31;BYMONTH=2",
            },
          ],
        }),
      ),
  },
  {
    what: "instructions of short blocks, opened",
    send: async (office) => {
      const prompt = "# a\n".repeat(MOST_BLOCKS);
      const answer = await office.attempt("/blueprints", "POST", { ...automation, prompt });
      if (answer.ok) await openDocument(office, ((await answer.json()) as Answer).data.canvas_id);
    },
  },
  {
    what: "many short blocks written into a document, renamed meanwhile",
    send: async (office) => {
      const { provider, leave } = await openDocument(office, office.work.emptyCanvas);
      const lines = Array.from({ length: MOST_BLOCKS - 10 }, () => {
        const line = new XmlElement("paragraph");
        line.insert(0, [new XmlText("a")]);
        return line;
      });
      provider.document.getXmlFragment("default").insert(0, lines);
      for (let name = 0; name < 30; name++) {
        await office.attempt(`/canvas/${office.work.emptyCanvas}`, "PATCH", { title: `Name ${name}` });
        await new Promise((resolve) => setTimeout(resolve, 100));
      }
      leave();
    },
  },
  {
    what: "more written into a document than it can hold",
    send: async (office) => {
      const { provider, leave } = await openDocument(office, office.work.emptyCanvas);
      const { document } = provider;
      const list = document.getArray("list");
      for (let edit = 0; edit < 8; edit++) {
        document.transact(() => {
          for (let entry = 0; entry < 80_000; entry++) list.insert(0, [entry]);
        });
        await new Promise((resolve) => setTimeout(resolve, 1000));
      }
      leave();
    },
  },
  {
    what: "links added to a paragraph of 17,000, which is read meanwhile",
    send: async (office) => {
      const { provider, leave } = await openDocument(office, office.work.linkedCanvas);
      const line = firstLine(provider);
      for (const count of [1, 2000]) {
        provider.document.transact(() => {
          for (let link = 0; link < count; link++) line.insert(0, "b", { link: { href: `/${link}` } });
        });
        await office.ask(`/canvas/${office.work.linkedCanvas}`);
        await new Promise((resolve) => setTimeout(resolve, 2000));
      }
      leave();
    },
  },
  {
    what: "a stream asked for with 900,000 headers",
    send: async ({ world }) => {
      const socket = new WebSocket(`${world.address.replace("http", "ws")}/api/streams/ws`);
      await once(socket, "open");
      const headers = Object.fromEntries(Array.from({ length: 900_000 }, (_, index) => [`a${index}`, ""]));
      socket.on("error", () => {});
      const closed = once(socket, "close");
      socket.send(JSON.stringify({ type: "open", id: 1, address: "/api/users/me/events/stream", headers }));
      await closed;
      socket.terminate();
    },
  },
  {
    what: "a change with 550,000 unknown fields",
    send: ({ attempt, work }) =>
      attempt(`/canvas/${work.emptyCanvas}`, "PATCH", manyFields(550_000)).catch(ignoreHangUp),
  },
  {
    what: "the largest change with unknown fields",
    send: ({ attempt, work }) => attempt(`/canvas/${work.emptyCanvas}`, "PATCH", manyFields(20_000)),
  },
  {
    what: "50 automations with long channels, and a look at the library",
    send: async ({ attempt }) => {
      const channels = Array.from({ length: 37 }, (_, index) => ({
        type: "slack_channel",
        origin_id: `C${index}`,
        origin_name: "a".repeat(199_000),
        origin_url: "",
      }));
      for (let round = 0; round < 50; round++) {
        await attempt("/blueprints", "POST", { ...automation, enabled: false, channels }).catch(ignoreHangUp);
      }
      await attempt("/canvas/?canvas_type=agent&size=50", "GET");
    },
  },
  {
    what: "40 previews of a document that unpacks to 99 MB",
    send: ({ attempt, work }) =>
      atOnce(40, () => attempt(`/files/${work.documentFile}/docx-preview-url`, "GET")),
  },
  {
    what: "an import of 9,990 meetings",
    send: ({ attempt }) => {
      const form = new FormData();
      form.set("provider_id", "granola");
      form.set("surface_id", "csv_export");
      const rows = Array.from({ length: 9990 }, (_, index) => `Meeting ${index},What was said`);
      form.set("file", new File([["title,notes", ...rows].join("\n")], "notes.csv", { type: "text/csv" }));
      return attempt("/meeting_imports/runs/file_upload", "POST", form);
    },
  },
  {
    what: "the first look at 50 versions of a long canvas",
    send: ({ attempt, work }) => attempt(`/canvas/${work.oldCanvas}/history?size=50`, "GET"),
  },
];

const automation = { type: "agent", name: "Heavy", triggers: [], enabled: true };

interface Answer {
  readonly data: { readonly canvas_id: string };
}

/** A refused body isn't read to its end: the connection may break while it is sent. */
const ignoreHangUp = () => undefined;

function atOnce(count: number, send: () => Promise<unknown>): Promise<unknown> {
  return Promise.all(Array.from({ length: count }, send));
}

function manyFields(count: number): object {
  return Object.fromEntries(Array.from({ length: count }, (_, index) => [`field${index}`, 1]));
}

async function openDocument({ world, read }: Office<Heavy>, canvasId: string) {
  const { token } = await read<{ token: string }>("/websockets/auth/create", "POST");
  return joinDocument(world.address, canvasId, token);
}
