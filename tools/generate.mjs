// Joins the contract's areas into one OpenAPI document, writes the types that client and service share, and the table
// of emoji shortcodes.
import { mkdirSync } from "node:fs";
import { nodeStep } from "./run.mjs";

mkdirSync(new URL("../api/generated", import.meta.url), { recursive: true });
await nodeStep("Contract", ["api/join.mjs", "api/generated/openapi.json"]);
await nodeStep("Types", [
  "node_modules/openapi-typescript/bin/cli.js",
  "api/generated/openapi.json",
  "--output",
  "api/generated/types.ts",
  "--root-types",
  "--root-types-no-schema-prefix",
]);
await nodeStep("Emoji", ["tools/message-emojis.mjs"]);
