import { z } from "zod";
import { RELEASE_KINDS } from "../releases/published-versions";
import { TERMINAL_CLOSE_CODES } from "./trial-desk";

const refusal = z.union([
  z.literal([401, 404, 418, 429, 500, 503]),
  z.literal("not-json"),
  z.literal("break"),
]);

const rule = z.strictObject({
  match: z.string().default(""),
  changes_only: z.boolean().default(false),
  delay_ms: z.number().int().min(0).max(600_000).default(0),
  refusal: refusal.nullable().default(null),
  times: z.number().int().min(1).nullable().default(null),
});

/** Such as "1.2.0", or "1.2.0-s20270108.1" for a build of a certain day. */
export const VERSION_PATTERN = "\\d+\\.\\d+\\.\\d+(-s\\d{8}\\.\\d+)?";
const version = z.string().regex(new RegExp(`^${VERSION_PATTERN}$`));

export const terminalCloseCode = z.literal(TERMINAL_CLOSE_CODES);

/** What may be sent to switch the trial desk; only what is sent changes. */
export const trialChanges = z.strictObject({
  outage: z.boolean().optional(),
  speech_outage: z.boolean().optional(),
  rules: z.array(rule).optional(),
  flags: z.record(z.string(), z.boolean()).optional(),
  upload_bytes_per_second: z.number().int().min(1).nullable().optional(),
  assistant_speed: z.number().min(0.01).max(1000).optional(),
  releases: z.partialRecord(z.literal(RELEASE_KINDS), version).optional(),
});
