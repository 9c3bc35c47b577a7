/*
 * Opens real terminals over WebSockets against a started service and types commands into its
 * shells. The tests share one service and store and run in order, so a secret or policy that one
 * leaves behind is there for the next. Each opens sockets, then waits for what the shell prints or
 * for the code with which a socket closes. What needs a closed-off shell is skipped where the
 * machine can't provide one.
 */
import { readdirSync, readFileSync } from "node:fs";
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { WebSocket } from "ws";
import { type CanvasRecord, canvases } from "../records/canvases";
import { chats, newChat } from "../records/chats";
import { groups } from "../records/groups";
import { createSecret } from "../records/organization-secrets";
import { storePolicy } from "../records/restrictions";
import { canCloseOff } from "../sandbox/closed-shell";
import { LAUNCH_PLAN } from "../seeds/library";
import { NORTHWIND } from "../seeds/northwind";
import { startTestService, type TestService } from "../testing";

/**
 * Awaited while the file loads, since test.runIf needs the answer when tests are declared, before
 * beforeAll runs.
 */
const isClosedOff = await canCloseOff();

let service: TestService;
let chatId: string;

beforeAll(async () => {
  service = await startTestService();
  chatId = sowChat();
});
afterAll(() => service.stop());

function sowChat(canvas_id = LAUNCH_PLAN) {
  const created = { creator_id: "user_ana", created_at: "2026-01-01T00:00:00Z" };
  return chats(service.store).put(newChat({ ...created, canvas_id, is_shared: true })).id;
}

/** A canvas that Ben may read. */
function sowShownCanvas() {
  const canvas = canvases(service.store).get(LAUNCH_PLAN) as CanvasRecord;
  const ben = { grantee_type: "user", grantee_user_id: "user_ben" } as const;
  const grants = [{ ...ben, permission_level: "viewer", source: "direct" } as const];
  return canvases(service.store).put({ ...canvas, id: "memo_shown", folder_id: null, grants }).id;
}

/**
 * Returns before the connection is open: text grows and code stays 0 until the socket closes, so
 * callers wait on either. Without a person no cookie is sent.
 */
function openTerminal(personId?: string, id = chatId) {
  const address = `${service.address.replace("http", "ws")}/api/terminal/${id}/shell/ws`;
  const socket = new WebSocket(address, { headers: personId ? { cookie: service.signIn(personId) } : {} });
  const terminal = { socket, text: "", code: 0, type: (data: string) => send({ type: "input", data }) };
  const send = (message: object) => socket.send(JSON.stringify(message));
  socket.on("message", (data) => {
    if (String(data) === '{"type":"ready"}') send({ type: "resize", cols: 120, rows: 40 });
    else terminal.text += data;
  });
  socket.on("close", (code) => {
    terminal.code = code;
  });
  return terminal;
}

async function openShell(id?: string) {
  const terminal = openTerminal("user_ana", id);
  await vi.waitFor(() => expect(terminal.text).toContain("$ "));
  return terminal;
}

/** What a command prints. */
async function outputOf(terminal: ReturnType<typeof openTerminal>, command: string) {
  // Emptied first, or the marks of an earlier command would end the wait at once.
  terminal.text = "";
  // The marks are put together by the shell, so that the typed line doesn't hold them.
  terminal.type(`echo "<"'<'; ${command}; echo ">"'>'\r`);
  await vi.waitFor(() => expect(terminal.text).toContain(">>"));
  // For pwd, the first split drops the echoed line, the second drops the new prompt, and trim
  // drops the line breaks, which leaves /work. A command that holds or prints the marks itself
  // would be cut in the wrong place.
  return terminal.text.split("<<")[1]?.split(">>")[0]?.trim();
}

test("a shell counts the words of the canvas as it reads now", async () => {
  const terminal = await openShell();
  canvases(service.store).patch(LAUNCH_PLAN, { content: "Just four words here" });
  // The whole command is repeated until it sees the patch, since the file may follow the store a
  // little later.
  await vi.waitFor(async () => expect(await outputOf(terminal, "wc -w canvas.md")).toBe("4 canvas.md"));
  // As it stands, although it reads like a message of the service.
  expect(await outputOf(terminal, `echo '{"type":"ping"}'`)).toBe('{"type":"ping"}');
  terminal.type("exit\r");
  await vi.waitFor(() => expect(terminal.code).toBe(1000));
});

test("a shell has the secrets that are open to the person, and their names run nothing outside", async () => {
  const { store } = service;
  // Quotes of both kinds and a dollar sign show whether a value arrives unexpanded. Bash runs the
  // file that BASH_ENV names when it starts for a script, hence a secret of that name.
  const secrets = { BASH_ENV: "/work/canvas.md", DEPLOY_KEY: 'it\'s $HOME; "here"' };
  for (const [name, value] of Object.entries(secrets)) createSecret(service, NORTHWIND, { name, value });
  // Not everybody who works on the canvas may have them.
  const own = chats(store).patch(sowChat(), { is_shared: false })?.id;
  const before = await openShell(own);
  expect(before.text).toContain("/work");
  expect(await outputOf(before, 'echo "$DEPLOY_KEY"')).toBe("");
  const everything = { system: "secrets", access: "full_access" as const, resource_overrides: [] };
  storePolicy(store, NORTHWIND, {
    version: 1,
    default_access: "full_access",
    system_overrides: [everything],
  });
  const shared = await openShell();
  expect(shared.text).toContain("aren't set: DEPLOY_TOKEN, BASH_ENV, DEPLOY_KEY");
  expect(await outputOf(shared, 'echo "$DEPLOY_KEY"')).toBe("");
  const terminal = await openShell(own);
  expect(await outputOf(terminal, 'echo "$DEPLOY_KEY"')).toBe(secrets.DEPLOY_KEY);
  expect(await outputOf(terminal, 'echo "$BASH_ENV"')).toBe(secrets.BASH_ENV);
  expect(await outputOf(terminal, "env | grep -c KORVEL_SECRET")).toBe("0");

  // Whoever joins could have it run what they like.
  chats(store).patch(own ?? "", { is_shared: true });
  const seller = groups(store).get("group_go_to_market")?.member_ids[0];
  const joined = openTerminal(seller, own);
  await vi.waitFor(() => expect(terminal.code).toBe(1000));
  await vi.waitFor(() => expect(joined.text).toContain("$ "));
  for (const { socket } of [before, shared, joined]) socket.close();
});

test("only who may change the canvas and open the chat gets a shell", async () => {
  const own = chats(service.store).patch(sowChat(), { is_shared: false })?.id;
  const refused = [
    openTerminal(),
    openTerminal("user_ana", "chat_none"),
    openTerminal("user_ben", own),
    openTerminal("user_ben", sowChat(sowShownCanvas())),
  ];
  // In order: no session, no such chat, somebody else's private chat, and a canvas that Ben may
  // only read. The handshake succeeds each time, so refusals show as close codes, not as HTTP
  // statuses.
  await vi.waitFor(() => expect(refused.map(({ code }) => code)).toEqual([4401, 4404, 4403, 4403]));
});

test("a shell ends with the right to it, and the folder with the chat", async () => {
  const id = sowChat();
  const folder = () => readdirSync(`${service.dataFolder}/sandboxes`).includes(id);
  const terminal = openTerminal("user_ben", id);
  await vi.waitFor(() => expect(terminal.text).toContain("$ "));
  const canvas = canvases(service.store).get(LAUNCH_PLAN) as CanvasRecord;
  canvases(service.store).put({ ...canvas, folder_id: null, grants: [] });
  await vi.waitFor(() => expect(terminal.code).toBe(4403));
  // Later tests work on this canvas too, so its folder and grants are put back. The sandbox folder
  // has to outlive the shell and go only with the chat.
  canvases(service.store).put(canvas);
  expect(folder()).toBe(true);
  chats(service.store).remove(id);
  await vi.waitFor(() => expect(folder()).toBe(false));
});

test.runIf(isClosedOff)("nobody binds a colleague's keys to commands", async () => {
  const id = sowChat();
  const first = await openShell(id);
  // Readline reads .inputrc when a shell starts, so the second one opens after the file is there.
  // Were the binding taken, typing % would insert bound, and echo % would print bound.
  await outputOf(first, `echo '"%": "bound"' > .inputrc`);
  const second = await openShell(id);
  expect(await outputOf(second, "cat .inputrc; echo %")).toBe('"%": "bound"\r\n%');
  for (const { socket } of [first, second]) socket.close();
});

test.runIf(isClosedOff)("a curious member finds nothing of the service or the machine", async () => {
  process.env.KORVEL_TRIED_SECRET = "not for shells";
  const terminal = await openShell();
  const { port } = new URL(service.address);
  // Had the shell inherited the variable, its environ would hold the word shells and grep would
  // name that file. Errors aren't hidden here, so they would fail the test as well.
  expect(await outputOf(terminal, "grep -la shells /proc/*/environ")).toBe("");
  expect(await outputOf(terminal, "ls -d /root /home /var /sys /etc/passwd 2>/dev/null")).toBe("");
  expect(await outputOf(terminal, `(: </dev/tcp/127.0.0.1/${port}) 2>/dev/null || echo none`)).toBe("none");
  expect(await outputOf(terminal, "touch /x /usr/x /dev/x 2>/dev/null || echo none")).toBe("none");
  expect(await outputOf(terminal, "unshare -U true 2>/dev/null || echo none")).toBe("none");
  expect(await outputOf(terminal, "ipcmk -M 4096 2>/dev/null || echo none")).toBe("none");
  delete process.env.KORVEL_TRIED_SECRET;
  terminal.socket.close();
});

test.runIf(isClosedOff)("nothing that a shell started outlives its socket", async () => {
  const terminal = await openShell();
  const seconds = "86399";
  const isRunning = () =>
    readdirSync("/proc").some((id) => {
      // A process can end between the listing and the reading; that counts as not running.
      try {
        return (
          /^\d+$/.test(id) && readFileSync(`/proc/${id}/cmdline`, "utf8").startsWith(`sleep\0${seconds}`)
        );
      } catch {
        return false;
      }
    });
  // setsid takes the process out of the shell's session and nohup has it ignore the hangup, so the
  // end of the terminal alone wouldn't stop it.
  terminal.type(`setsid nohup sleep ${seconds} >/dev/null 2>&1 &\r`);
  // Seen running first, or the last check would hold even if nothing had started.
  await vi.waitFor(() => expect(isRunning()).toBe(true));
  terminal.socket.terminate();
  await vi.waitFor(() => expect(isRunning()).toBe(false));
});

test.runIf(isClosedOff)("Ctrl+C ends a command that prints without end", async () => {
  const terminal = await openShell();
  terminal.type("yes\r");
  await vi.waitFor(() => expect(terminal.text.length).toBeGreaterThan(1_000_000));
  // The byte that Ctrl+C sends. Lines of yes that are still under way may come after it; outputOf
  // drops them, as they stand before its marks.
  terminal.type("\x03");
  expect(await outputOf(terminal, "echo over")).toBe("over");
  terminal.socket.close();
});

test("who opens terminal after terminal leaves some to the others", async () => {
  // Not Ana, whose shells of earlier tests may still be ending.
  const own = Array.from({ length: 12 }, () => openTerminal("user_mila"));
  // Of the 12 sockets 4 are closed with 1000 and 8 stay open, and Ana still gets a shell.
  await vi.waitFor(() => expect(own.filter(({ code }) => code === 1000)).toHaveLength(4));
  const other = openTerminal("user_ana");
  await vi.waitFor(() => expect(other.text).toContain("$ "));
  for (const { socket } of [...own, other]) socket.close();
  // A code above 0 means closed; the last shell is asked for only once all 13 sockets have ended.
  await vi.waitFor(() => expect([...own, other].every(({ code }) => code > 0)).toBe(true));
  const again = await openShell();
  again.socket.close();
});
