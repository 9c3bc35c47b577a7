/*
 * Runs an HTTP server that plays prepared replies as event streams. A request's body is read and
 * recorded, then its history is checked by the rules of the interface that its path points to. A
 * faulty history gets a 400; otherwise the next queued reply is taken and either sent as an error
 * or spoken part by part through a `Speech`, of which each interface has its own. Queue, requests,
 * faults and the count of open answers live in one closure per server.
 */
import { createHash } from "node:crypto";
import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import { setTimeout as wait } from "node:timers/promises";
import { close, listen } from "../gateway/listen";

/** What the model says next: a part of its answer, or a wait in the middle of it. */
export type SpokenPart =
  | { readonly think: string }
  | { readonly say: string; readonly from?: WebPage }
  /** The provider looks around the web by itself. Anthropic's only. */
  | { readonly search: string; readonly found: readonly WebPage[] }
  /** An input that is a text is sent as it stands, valid or not. */
  | { readonly call: string; readonly input: object | string }
  | { readonly until: Promise<unknown> }
  /** The connection breaks. */
  | { readonly cut: true };

interface WebPage {
  readonly url: string;
  readonly title: string;
}

/**
 * Told apart by the `status` key: with it the reply is a single JSON error body, without it a
 * stream under status 200. No `end` means "stop".
 */
export type ModelReply =
  | { readonly parts: readonly SpokenPart[]; readonly end?: "stop" | "length" }
  | { readonly status: number; readonly message?: string; readonly headers?: Record<string, string> };

export interface ModelRequest {
  readonly path: string;
  readonly headers: IncomingMessage["headers"];
  // biome-ignore lint/suspicious/noExplicitAny: tests read from it what they look for
  readonly body: any;
}

/** A model server for tests. It speaks OpenAI's and Anthropic's streams, and is as strict with a history as they are. */
export interface ModelServer {
  /** Without a route. */
  readonly address: string;
  /**
   * The very array that the server adds to, so later requests show up in it. Refused ones are in
   * it as well.
   */
  readonly requests: readonly ModelRequest[];
  /** What was wrong with the histories that it had to refuse. */
  readonly faults: readonly string[];
  /** What it answers next. Asked for more, it answers "Done." */
  queue(...replies: readonly (ModelReply | string)[]): void;
  /** How many still wait for an answer or the rest of one. */
  openRequests(): number;
  stop(): Promise<void>;
}

/** Characters of one piece of a text. */
const PIECE = /[\s\S]{1,12}/g;

export async function startModelServer(port = 0): Promise<ModelServer> {
  const requests: ModelRequest[] = [];
  const faults: string[] = [];
  const replies: (ModelReply | string)[] = [];
  let open = 0;
  const server = createServer(async (request, response) => {
    // Counted before the body is read. The response's "close" comes after a finished answer as
    // well as after a broken connection, so the request is taken off again either way.
    open++;
    response.on("close", () => open--);
    const path = request.url ?? "";
    const body = JSON.parse(await textOf(request));
    requests.push({ path, headers: request.headers, body });
    const isAnthropic = path.endsWith("/messages");
    const fault = isAnthropic ? faultOfAnthropicHistory(body) : faultOfOpenAiHistory(body);
    if (fault) faults.push(fault);
    // A refused history takes nothing from the queue: the reply meant for it waits for the next
    // request.
    const next = fault ? { status: 400, message: fault } : (replies.shift() ?? "Done.");
    const reply: ModelReply = typeof next === "string" ? { parts: [{ say: next }] } : next;
    if ("status" in reply) return refuse(response, reply);
    response.writeHead(200, { "content-type": "text/event-stream" });
    const speech = isAnthropic ? anthropicSpeech(response) : openAiSpeech(response);
    // The 200 has gone out by now, so a failure, such as a rejected `until`, can only be shown by
    // breaking the connection.
    await speak(reply, speech, response).catch(() => response.destroy());
  });
  const ownPort = await listen(server, port);
  return {
    address: `http://127.0.0.1:${ownPort}`,
    requests,
    faults,
    openRequests: () => open,
    queue: (...more) => void replies.push(...more),
    async stop() {
      // An answer held back by an `until` keeps its connection open, and a Node server isn't
      // closed before its connections are.
      server.closeAllConnections();
      await close(server);
    },
  };
}

/**
 * One answer in one interface's events: `begin` first, then the parts in order, `end` last. An
 * instance counts its blocks or calls, so each response needs a new one.
 */
interface Speech {
  begin(): void;
  think(text: string): void;
  say(text: string, from?: WebPage): void;
  search(query: string, found: readonly WebPage[]): void;
  call(name: string, input: string): void;
  end(reason: "stop" | "length", hasCalls: boolean): void;
}

async function speak(
  reply: Extract<ModelReply, { parts: unknown }>,
  speech: Speech,
  response: ServerResponse,
) {
  speech.begin();
  for (const part of reply.parts) {
    if ("until" in part) await part.until;
    else if ("think" in part) speech.think(part.think);
    else if ("say" in part) speech.say(part.say, part.from);
    else if ("search" in part) speech.search(part.search, part.found);
    else if ("call" in part) {
      speech.call(part.call, typeof part.input === "string" ? part.input : JSON.stringify(part.input));
    } else {
      // What was said before arrives first.
      await wait(20);
      response.destroy();
      return;
    }
  }
  speech.end(
    reply.end ?? "stop",
    reply.parts.some((part) => "call" in part),
  );
  response.end();
}

function openAiSpeech(response: ServerResponse): Speech {
  const send = (choice: object, more: object = {}) => {
    const chunk = { id: "answer", created: 0, model: "trial", choices: [{ index: 0, ...choice }], ...more };
    response.write(`data: ${JSON.stringify(chunk)}\n\n`);
  };
  let calls = 0;
  return {
    begin: () => send({ delta: { role: "assistant" } }),
    think(text) {
      for (const piece of pieces(text)) send({ delta: { reasoning_content: piece } });
    },
    say(text) {
      for (const piece of pieces(text)) send({ delta: { content: piece } });
    },
    search() {
      throw new Error("This interface has no search of its own");
    },
    call(name, input) {
      const index = calls++;
      // Servers on one's own machine give every answer's calls the same ids.
      const first = { index, id: `call_${index}`, type: "function", function: { name, arguments: "" } };
      // The first chunk gives id and name, the later ones only the index by which a client joins
      // the arguments. The input {"city":"Bern"} has 15 characters and comes in two pieces, of 12
      // and 3.
      send({ delta: { tool_calls: [first] } });
      for (const piece of pieces(input)) {
        send({ delta: { tool_calls: [{ index, function: { arguments: piece } }] } });
      }
    },
    end(reason, hasCalls) {
      const finish_reason = hasCalls && reason === "stop" ? "tool_calls" : reason;
      const usage = { prompt_tokens: 100, completion_tokens: 10, total_tokens: 110 };
      send({ delta: {}, finish_reason }, { usage });
      response.write("data: [DONE]\n\n");
    },
  };
}

function anthropicSpeech(response: ServerResponse): Speech {
  const send = (type: string, data: object) =>
    response.write(`event: ${type}\ndata: ${JSON.stringify({ type, ...data })}\n\n`);
  let index = -1;
  const block = (content_block: object, deltas: readonly object[]) => {
    index++;
    send("content_block_start", { index, content_block });
    for (const delta of deltas) send("content_block_delta", { index, delta });
    send("content_block_stop", { index });
  };
  return {
    begin() {
      const usage = { input_tokens: 100, output_tokens: 1 };
      const empty = { id: "answer", type: "message", role: "assistant", model: "trial", content: [] };
      send("message_start", { message: { ...empty, stop_reason: null, stop_sequence: null, usage } });
    },
    // The signature covers the whole thought, not a piece, and comes last.
    // `faultOfAnthropicHistory` computes it again when the thought comes back.
    think: (text) =>
      block({ type: "thinking", thinking: "", signature: "" }, [
        ...pieces(text).map((thinking) => ({ type: "thinking_delta", thinking })),
        { type: "signature_delta", signature: signatureOf(text) },
      ]),
    say: (text, from) =>
      block({ type: "text", text: "" }, [
        ...pieces(text).map((piece) => ({ type: "text_delta", text: piece })),
        ...(from ? [{ type: "citations_delta", citation: citationOf(text, from) }] : []),
      ]),
    search(query, found) {
      // `block` hasn't counted up yet, so the id takes the index that the block is about to get:
      // after two blocks `index` is 1 and the id `srvtoolu_2`.
      const id = `srvtoolu_${index + 1}`;
      const partial_json = JSON.stringify({ query });
      block({ type: "server_tool_use", id, name: "web_search", input: {} }, [
        { type: "input_json_delta", partial_json },
      ]);
      const content = found.map((page) => ({
        type: "web_search_result",
        encrypted_content: "sealed",
        ...page,
      }));
      // The result is whole in its start event and has no deltas. Its `tool_use_id` repeats the id
      // above; without it the history check would refuse the answer when it comes back.
      block({ type: "web_search_tool_result", tool_use_id: id, content }, []);
    },
    call: (name, input) =>
      block(
        { type: "tool_use", id: `toolu_${index + 1}`, name, input: {} },
        pieces(input).map((partial_json) => ({ type: "input_json_delta", partial_json })),
      ),
    end(reason, hasCalls) {
      const ended = hasCalls ? "tool_use" : "end_turn";
      // "length" wins over calls: an answer that was cut off says so even with a call in it.
      // `openAiSpeech` keeps the same order.
      const stop_reason = reason === "length" ? "max_tokens" : ended;
      send("message_delta", { delta: { stop_reason, stop_sequence: null }, usage: { output_tokens: 10 } });
      send("message_stop", {});
    },
  };
}

function citationOf(cited_text: string, page: WebPage) {
  return { type: "web_search_result_location", cited_text, encrypted_index: "sealed", ...page };
}

/**
 * `open` holds the calls that still wait for a result. After calls a and b with a result for a
 * only, a user message gives "The calls b have no result". Results may come in any order, and an
 * answered id may be used again.
 */
function faultOfOpenAiHistory({ messages }: ModelRequest["body"]): string | undefined {
  const open = new Set<string>();
  for (const { role, tool_calls = [], tool_call_id } of messages) {
    if (role === "tool" && !open.delete(tool_call_id))
      return `No call ${tool_call_id} came before its result`;
    if (role !== "tool" && open.size > 0) return `The calls ${[...open]} have no result`;
    for (const { id } of tool_calls) open.add(id);
  }
  return open.size > 0 ? `The calls ${[...open]} have no result` : undefined;
}

/** Each call needs its result in the next message, and a step that goes on needs the signed thought that began it. */
function faultOfAnthropicHistory({ messages, thinking }: ModelRequest["body"]): string | undefined {
  let open: string[] = [];
  for (const [place, { role, content }] of messages.entries()) {
    const blocks = typeof content === "string" ? [{ type: "text" }] : content;
    const results = blocks.flatMap((block: ModelRequest["body"]) =>
      block.type === "tool_result" ? block.tool_use_id : [],
    );
    // Compared as joined text, so number and order count: calls x,y need results x,y, and y,x is
    // refused. Without calls and results both sides are empty and match.
    if (role === "user" && `${results}` !== `${open}`)
      return `messages.${place}: results don't match their calls`;
    if (role === "assistant")
      open = blocks.flatMap((block: ModelRequest["body"]) => (block.type === "tool_use" ? block.id : []));
    else open = [];
    for (const block of blocks) {
      // Changed text gives another hash, so a client must send a thought back unaltered, together
      // with its signature.
      if (block.type === "thinking" && block.signature !== signatureOf(block.thinking)) {
        return `messages.${place}: Invalid signature in thinking block`;
      }
      const isAnswered = blocks.some(({ tool_use_id }: ModelRequest["body"]) => tool_use_id === block.id);
      if (block.type === "server_tool_use" && !isAnswered)
        return `messages.${place}: ${block.id} has no result`;
    }
    // Second to last, with results after it: the step that the model is about to go on with. Older
    // answers may lack their thought.
    const isNewest = place === messages.length - 2;
    const goesOn = isNewest && role === "assistant" && messages.at(-1).content.at(-1).type === "tool_result";
    if (thinking && thinking.type !== "disabled" && goesOn && blocks[0].type !== "thinking") {
      return `messages.${place}.content.0: Expected thinking, but found ${blocks[0].type}`;
    }
  }
  // This also catches calls in a last assistant message, which no later message would have
  // compared with results.
  return messages.at(-1).role === "user" ? undefined : "The conversation must end with a user message";
}

function refuse(response: ServerResponse, reply: Extract<ModelReply, { status: number }>): void {
  const { status, message = "Refused", headers } = reply;
  response.writeHead(status, { "content-type": "application/json", ...headers });
  response.end(JSON.stringify({ type: "error", error: { type: "api_error", message } }));
}

/**
 * `[\s\S]` also takes line breaks, which a dot would leave out. An empty text has no match and
 * gives no pieces.
 */
function pieces(text: string): string[] {
  return text.match(PIECE) ?? [];
}

/**
 * Depends on the thought alone, so the server can check a history without remembering what it
 * said.
 */
function signatureOf(thought: string): string {
  return createHash("sha256").update(thought).digest("base64");
}

/**
 * Joined as bytes before decoding: a character of several bytes may be split between two chunks.
 */
async function textOf(request: IncomingMessage): Promise<string> {
  const chunks: Buffer[] = [];
  for await (const chunk of request) chunks.push(chunk);
  return Buffer.concat(chunks).toString();
}
