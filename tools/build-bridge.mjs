// Builds the script that every desktop window runs before its page: one file without imports.
import { join } from "node:path";
import { build } from "vite";
import { root } from "./run.mjs";

await build({
  root,
  configFile: false,
  publicDir: false,
  logLevel: "warn",
  resolve: { alias: { "@": root } },
  build: {
    outDir: "dist/bridge",
    target: "es2023",
    lib: {
      entry: join(root, "bridge/main.ts"),
      formats: ["iife"],
      name: "korvelBridge",
      fileName: () => "bridge.js",
    },
  },
});
