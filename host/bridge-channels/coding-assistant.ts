import { existsSync, readFileSync, realpathSync, statSync } from "node:fs";
import { checkAddress } from "@/shared/address/check-address";
import { replaceFile } from "@/shared/files/replace-file";
import { isRecord, parseJson } from "@/shared/plain-values";

type JsonObject = Record<string, unknown>;

/** The MCP servers that Claude Code knows for this user, in the configuration file in the user's home folder. */
export class CodingAssistantConfig {
  readonly #path: string;

  constructor(path: string) {
    this.#path = path;
  }

  /** Names and addresses only: entries can hold tokens. */
  servers(): Record<string, { url: string }> {
    const entries = Object.entries(serversOf(this.#read())).flatMap(([name, entry]) =>
      isRecord(entry) && typeof entry.url === "string" ? [[name, { url: entry.url }] as const] : [],
    );
    return Object.fromEntries(entries);
  }

  install(name: string, address: string): void {
    const checked = checkAddress(address);
    if (!name || checked?.kind !== "web") throw new Error("An MCP server needs a name and a web address");
    this.#change((servers) => ({ ...servers, [name]: { type: "http", url: address } }));
  }

  uninstall(name: string): void {
    this.#change((servers) => {
      if (!Object.hasOwn(servers, name)) throw new Error(`No MCP server named "${name}"`);
      return Object.fromEntries(Object.entries(servers).filter(([other]) => other !== name));
    });
  }

  /** Read anew each time, since the assistant writes the file too. All else in it stays as it is. */
  #change(change: (servers: JsonObject) => JsonObject): void {
    const config = this.#read();
    const text = JSON.stringify({ ...config, mcpServers: change(serversOf(config)) }, null, 2);
    if (existsSync(this.#path)) {
      // People keep such files elsewhere and link to them.
      const target = realpathSync(this.#path);
      replaceFile(target, text, statSync(target).mode);
    } else {
      replaceFile(this.#path, text);
    }
  }

  #read(): JsonObject {
    if (!existsSync(this.#path)) return {};
    // The parser's own error would quote the file, and with it perhaps a token.
    const config = parseJson(readFileSync(this.#path, "utf8"));
    if (!isRecord(config)) throw new Error("Claude Code's configuration file is damaged");
    return config;
  }
}

function serversOf({ mcpServers }: JsonObject): JsonObject {
  return isRecord(mcpServers) ? mcpServers : {};
}
