/*
 * Adds up the compressed code of the main window's chunks once a build has its bundle. It starts
 * from the chunk made for the main page, follows static imports and notes each chunk's gzipped
 * size by name. The rounded sum is then held against the limit.
 */
import { gzipSync } from "node:zlib";
import type { Plugin } from "vite";

const MAIN_PAGE = "/windows/index.html";
const LIMIT_KB = 200;

/** Measures what the main window loads before it can draw anything, and fails the build when that grows too large. */
export function entrySize(): Plugin {
  return {
    name: "korvel:entry-size",
    apply: "build",
    generateBundle(_options, bundle) {
      const sizes = new Map<string, number>();
      const measure = (name: string) => {
        const chunk = bundle[name];
        // A chunk that several others import counts once, and imports in a circle come to an end.
        if (chunk?.type !== "chunk" || sizes.has(name)) return;
        sizes.set(name, gzipSync(chunk.code).length);
        chunk.imports.forEach(measure);
      };
      for (const file of Object.values(bundle)) {
        if (file.type === "chunk" && file.facadeModuleId?.endsWith(MAIN_PAGE)) measure(file.fileName);
      }
      const bytes = [...sizes.values()].reduce((sum, size) => sum + size, 0);
      // A KB is 1000 bytes here, and rounding decides: 200499 bytes pass as 200, 200500 fail as
      // 201.
      const sizeKb = Math.round(bytes / 1000);
      if (sizeKb > LIMIT_KB) {
        this.error(
          `The main window's entry code is ${sizeKb} KB compressed, over its ${LIMIT_KB} KB. Load some of it later.`,
        );
      }
      console.log(`Entry code of the main window: ${sizeKb} KB compressed (at most ${LIMIT_KB} KB)`);
    },
  };
}
