import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { entriesOf, isMessage } from "../records/chat-log";
import { chats } from "../records/chats";
import { type Person, people } from "../records/people";
import { YEAR_CHAT } from "../seeds/conversations";
import { startService } from "../service";
import { openConversation } from "./conversation";

test("a question that a restart cut off is answered when somebody comes back, and so is what waited", async () => {
  const dataFolder = await mkdtemp(join(tmpdir(), "korvel-service-"));
  const start = () => startService({ port: 0, dataFolder, fresh: false, development: false });
  const open = (service: Awaited<ReturnType<typeof start>>) => {
    const chat = chats(service.store).get(YEAR_CHAT);
    if (!chat) throw new Error("The chat isn't there");
    return openConversation(service, chat);
  };
  const first = await start();
  const ben = people(first.store).get("user_ben") as Person;
  open(first).post(ben, [{ type: "text", text: "Run a shell command" }]);
  open(first).post(ben, [{ type: "text", text: "Hello!" }]);
  await first.stop();

  const second = await start();
  second.trialDesk.change({ assistant_speed: 1000 });
  await open(second).idle();
  const newest = entriesOf(second.store, YEAR_CHAT).filter(isMessage).slice(-2);
  expect(newest.map(({ content }) => content)).toEqual([
    [{ type: "text", text: "Hello!" }],
    [{ type: "text", text: "Hello! What shall we work on?" }],
  ]);
  await second.stop();
  await rm(dataFolder, { recursive: true, force: true });
});
