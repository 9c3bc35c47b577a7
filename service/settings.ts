import { parseArgs } from "node:util";

export interface ServiceSettings {
  /** 0 takes any free port. */
  readonly port: number;
  readonly dataFolder: string;
  /** Begin anew: what the data folder holds is thrown away first. */
  readonly fresh: boolean;
  /** Serve the pages from source, and hold every answer against the contract. */
  readonly development: boolean;
}

export class SettingsError extends Error {}

export function readSettings(args: readonly string[]): ServiceSettings {
  const { values } = parseFlags(args);
  const port = Number(values.port);
  if (!Number.isInteger(port) || port < 0 || port > 65534) {
    throw new SettingsError(`--port needs a number up to 65534, not "${values.port}".`);
  }
  return { port, dataFolder: values.data, fresh: values.fresh, development: values.dev };
}

function parseFlags(args: readonly string[]) {
  try {
    return parseArgs({
      args: [...args],
      options: {
        port: { type: "string", default: "4600" },
        data: { type: "string", default: "data" },
        fresh: { type: "boolean", default: false },
        dev: { type: "boolean", default: false },
      },
    });
  } catch (error) {
    throw new SettingsError(error instanceof Error ? error.message : String(error));
  }
}
