import { resolve } from "node:path";
import tailwindcss from "@tailwindcss/vite";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { entrySize } from "./tools/entry-size.ts";
import { fileGroups } from "./tools/file-groups.ts";
import { frameScripts } from "./tools/frame-scripts.ts";
import { iconDrawings } from "./tools/icon-drawings.ts";
import { openSourceLicenses } from "./tools/open-source-licenses.ts";
import { packageFiles } from "./tools/package-files.ts";

const root = import.meta.dirname;
/** The page of each window kind, "index" that of the main window. */
const WINDOW_PAGES = ["index", "notification", "transcription", "global-ask"];

export default defineConfig({
  root: resolve(root, "client/windows"),
  publicDir: resolve(root, "client/static"),
  // Several copies of the service can serve pages from source side by side.
  cacheDir: resolve(root, `node_modules/.cache/pages-${process.env.KORVEL_PORT ?? "build"}`),
  plugins: [
    react({ compiler: true }),
    tailwindcss(),
    iconDrawings(),
    entrySize(),
    fileGroups(),
    // The emoji picker's names, groups and search words: of all languages the one that pages speak.
    packageFiles("/assets/emojis/", "emojibase-data", ["en/data.json", "en/messages.json"]),
    // What PDF files may leave out: fonts, the tables of East Asian writing, and decoders of rare pictures.
    packageFiles("/assets/pdf/", "pdfjs-dist", ["cmaps/", "iccs/", "standard_fonts/", "wasm/"]),
    openSourceLicenses("/open-source-licenses.txt"),
    frameScripts("/framed/", ["annotated-page", "app-data", "document-page"]),
    {
      name: "korvel:watch-sources",
      // Pages lie in one folder, what they are made of in others: new files there are noticed too.
      configureServer: (server) => void server.watcher.add(resolve(root, "client")),
    },
  ],
  // Found late, a package makes the page load again, and a test run ends up with two copies of the view library.
  optimizeDeps: {
    include: [
      "react",
      "react-dom",
      "react-dom/client",
      "react/jsx-dev-runtime",
      "react/compiler-runtime",
      "@base-ui/react/*",
      "class-variance-authority",
      "clsx",
      "canvas-confetti",
      "cmdk",
      "docx-preview",
      "dompurify",
      "eventsource-parser/stream",
      "fflate",
      "frimousse",
      "html-to-image",
      "jotai",
      "jotai/utils",
      "lean-qr",
      "lib0/decoding",
      "lib0/function",
      "linkify-it",
      "lowlight",
      "luxon",
      "mermaid",
      "motion/react",
      "openapi-fetch",
      "pdfjs-dist/legacy/build/pdf.mjs",
      "pdfjs-dist/legacy/web/pdf_viewer.mjs",
      "react-day-picker",
      "react-markdown",
      "recharts",
      "remark-gfm",
      "tailwind-merge",
      "@tanstack/react-query",
      "@tanstack/react-router",
      "@tanstack/react-table",
      "@floating-ui/dom",
      "@hocuspocus/provider",
      "@tiptap/core",
      "@tiptap/extension-code",
      "@tiptap/extension-code-block",
      "@tiptap/extension-details",
      "@tiptap/extension-highlight",
      "@tiptap/extension-image",
      "@tiptap/extension-link",
      "@tiptap/extension-list",
      "@tiptap/extension-subscript",
      "@tiptap/extension-superscript",
      "@tiptap/extension-table",
      "@tiptap/extension-text-align",
      "@tiptap/extension-text-style",
      "@tiptap/extensions",
      "@tiptap/pm/model",
      "@tiptap/pm/state",
      "@tiptap/pm/tables",
      "@tiptap/pm/transform",
      "@tiptap/pm/view",
      "@tiptap/react",
      "@tiptap/react/menus",
      "@tiptap/starter-kit",
      "@tiptap/suggestion",
      "@tiptap/y-tiptap",
      "@xterm/addon-fit",
      "@xterm/addon-web-links",
      "markdown-it",
      "yaml",
      "yjs",
    ],
  },
  resolve: { alias: { "@": root } },
  build: {
    outDir: resolve(root, "dist/pages"),
    emptyOutDir: true,
    target: "es2023",
    manifest: true,
    modulePreload: { polyfill: false },
    // Diagrams, previews and the like are large and load when needed. The entry has a limit of its own.
    chunkSizeWarningLimit: Number.POSITIVE_INFINITY,
    rolldownOptions: { input: WINDOW_PAGES.map((name) => resolve(root, `client/windows/${name}.html`)) },
  },
});
