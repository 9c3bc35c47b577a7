/*
 * Gathers the licence texts of the installed packages in the lock file that the program needs
 * outside development, and puts packages with equal texts under one heading of names. The plugin
 * gives out the result in two ways: the development server builds it anew for each request, and a
 * build emits it once as an asset.
 */
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import type { Plugin } from "vite";

const root = join(import.meta.dirname, "..");
const LICENSE_FILE = /^(licen[sc]e|copying|notice)/i;
const RULE = "=".repeat(80);

interface LockedPackage {
  readonly version?: string;
  readonly license?: string;
  readonly dev?: boolean;
  readonly devOptional?: boolean;
}

/** Serves one text with the licences of all packages that the program is made of. */
export function openSourceLicenses(address: string): Plugin {
  return {
    name: "korvel:open-source-licenses",
    configureServer(server) {
      server.middlewares.use(address, (_request, response) => {
        response.setHeader("content-type", "text/plain; charset=utf-8");
        response.end(licensesText());
      });
    },
    generateBundle() {
      // Names of assets are relative, so the leading slash goes: "/licenses.txt" becomes
      // "licenses.txt".
      this.emitFile({ type: "asset", fileName: address.slice(1), source: licensesText() });
    },
  };
}

function licensesText(): string {
  const lock = JSON.parse(readFileSync(join(root, "package-lock.json"), "utf8")) as {
    packages: Record<string, LockedPackage>;
  };
  // Most packages come with one of a few texts, which stands there once.
  const packagesByText = new Map<string, Set<string>>();
  for (const [folder, { version, license, dev, devOptional }] of Object.entries(lock.packages)) {
    // Packages for other systems aren't installed here.
    if (!folder || dev || devOptional || !existsSync(join(root, folder))) continue;
    const name = folder.slice(folder.lastIndexOf("node_modules/") + "node_modules/".length);
    const text =
      readLicenses(join(root, folder)) || `Licensed under ${license ?? "the terms of its makers"}.`;
    const packages = packagesByText.get(text) ?? new Set();
    packagesByText.set(text, packages.add(`${name} ${version}`));
  }
  const parts = [...packagesByText].map(
    ([text, packages]) => `${[...packages].sort().join("\n")}\n\n${text}`,
  );
  return ["Korvel is built with the open-source software below.", ...parts].join(`\n\n${RULE}\n\n`);
}

/**
 * Joins several matching files of one folder. Line ends are made equal, since texts are compared
 * as strings. Without a match the caller falls back to the lock file's licence.
 */
function readLicenses(folder: string): string {
  return readdirSync(folder, { withFileTypes: true })
    .filter((file) => file.isFile() && LICENSE_FILE.test(file.name))
    .map((file) => readFileSync(join(folder, file.name), "utf8").replaceAll("\r\n", "\n").trim())
    .join("\n\n");
}
