/*
 * Builds the configuration record for a Node process while the module loads, from environment
 * variables and a JSON file of overrides. Variables must therefore be set before the first import.
 */
import { readFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { overridableEnv } from "./overrides";
import { DEFAULT_SERVICE_URL, envDefaults } from "./record";

export { isEnvKeyOverridable } from "./record";

const environmentName = process.env.KORVEL_ENV ?? process.env.NODE_ENV ?? "production";

/** The record is read before anything else runs, so its folder comes from the process's own settings. */
const overridesFile = join(process.env.KORVEL_USER_DATA ?? process.cwd(), "env-overrides.json");

export const { env, getEnvOverrides, setEnvOverride, clearEnvOverrides } = overridableEnv(
  envDefaults({
    serviceUrl: process.env.KORVEL_SERVICE_URL ?? DEFAULT_SERVICE_URL,
    isDesktop: true,
    isProduction: environmentName === "production",
    environmentName,
    basePath: "/",
  }),
  {
    // Throws if the file doesn't exist yet; `overridableEnv` catches that and starts without
    // overrides.
    read: () => readFileSync(overridesFile, "utf8"),
    write: (text) => writeFileSync(overridesFile, text),
    // With `force`, clearing works without a file too.
    remove: () => rmSync(overridesFile, { force: true }),
  },
);
