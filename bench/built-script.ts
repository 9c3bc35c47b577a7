import { resolve } from "node:path";
import { build } from "vite";
import pages from "@/vite.config";

/** A script for a bare page, built as the client's pages are: from source it is slower. */
export async function builtScript(input: string): Promise<string> {
  const output = await build({
    ...pages,
    configFile: false,
    logLevel: "error",
    build: {
      write: false,
      manifest: false,
      target: "es2023",
      rolldownOptions: { input: resolve(input), output: { codeSplitting: false } },
    },
  });
  const files = [output].flat().flatMap((part) => ("output" in part ? part.output : []));
  const script = files.find((file) => file.type === "chunk");
  if (!script) throw new Error(`${input} wasn't built`);
  return script.code;
}
