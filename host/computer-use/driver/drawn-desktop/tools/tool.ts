/*
 * Turns a definition with a zod schema into a tool the driver can list and run, and finds the
 * applications that arguments name. One schema serves both ends: as JSON Schema it tells the
 * client what to send, and in `run` it checks what came. Lookups throw a ToolRefusal instead of
 * returning undefined, so operations go on without checks of their own.
 */
import { z } from "zod";
import type { DriverAnswer, DriverTool } from "../../driver-connection";
import type { App } from "../apps/app";
import { APPS, type Desktop } from "../desktop";
import { ToolRefusal } from "../tool-failures";

/** What an operation answers besides an error. Its data travels as JSON. */
export interface ToolResult {
  readonly text: string;
  readonly images?: DriverAnswer["images"];
  readonly data?: object;
}

/**
 * Takes unknown arguments, so that tools with different schemas fit into one map.
 */
export interface Tool {
  readonly description: DriverTool;
  run(args: unknown, desktop: Desktop, signal: AbortSignal): Promise<ToolResult>;
}

interface ToolDefinition<Schema extends z.ZodType> {
  readonly name: string;
  readonly description: string;
  readonly isReadOnly: boolean;
  readonly input: Schema;
  run(args: z.output<Schema>, desktop: Desktop, signal: AbortSignal): ToolResult | Promise<ToolResult>;
}

export function tool<Schema extends z.ZodType>(definition: ToolDefinition<Schema>): Tool {
  // `run` is taken off its definition and called without it, so an implementation can't use
  // `this`.
  const { name, description, isReadOnly, input, run } = definition;
  return {
    description: {
      name,
      description,
      inputSchema: z.toJSONSchema(input, { io: "input" }),
      annotations: { readOnlyHint: isReadOnly },
    },
    // Being async, it turns a plain result into a promise and a thrown refusal into a rejection.
    async run(args, desktop, signal) {
      const checked = input.safeParse(args);
      if (!checked.success) throw new ToolRefusal("invalid_arguments", z.prettifyError(checked.error));
      // Passes on the parsed data, not the raw arguments: keys that an object schema doesn't name
      // are gone.
      return run(checked.data, desktop, signal);
    },
  };
}

export const pid = z.number().int().describe("The application's process, as list_windows gives it");
export const windowId = z.number().int().describe("The window, as list_windows gives it");
export const elementIndex = z
  .number()
  .int()
  .describe("The number in front of the element in the last get_window_state");

/**
 * Searches open applications alone, so the pid of a closed one is refused.
 */
export function appOf(processId: number, desktop: Desktop): App {
  const app = desktop.openApps().find((open) => open.pid === processId);
  if (!app) throw new ToolRefusal("process_not_found", `No open application has the process ${processId}.`);
  return app;
}

/**
 * Checks the process first, so the refusal tells which of the two numbers is wrong.
 */
export function windowOf(processId: number, id: number, desktop: Desktop): App {
  const app = appOf(processId, desktop);
  if (app.windowId !== id) throw new ToolRefusal("window_not_found", `${app.name} has no window ${id}.`);
  return app;
}

/**
 * Names match in any case. Bundle ids are compared with the lower-cased text, so one in APPS must
 * be in lower case to be found.
 */
export function appNamed(name: string): App {
  const wanted = name.toLowerCase();
  const app = APPS.find(
    (candidate) => candidate.name.toLowerCase() === wanted || candidate.bundleId === wanted,
  );
  if (app) return app;
  const installed = APPS.map((candidate) => candidate.name).join(", ");
  throw new ToolRefusal(
    "application_not_found",
    `There is no application "${name}". Installed: ${installed}.`,
  );
}
