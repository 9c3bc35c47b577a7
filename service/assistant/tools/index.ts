import { applyChange } from "./apply-change";
import { artifact } from "./artifact";
import { bash } from "./bash";
import { completeTask } from "./complete-task";
import { listConnectors, useConnector } from "./connectors";
import { createCanvas } from "./create-canvas";
import { createFile } from "./create-file";
import { proposeChange } from "./propose-change";
import { readCanvas } from "./read-canvas";
import { readFile } from "./read-file";
import { readFolder } from "./read-folder";
import { readTranscript } from "./read-transcript";
import { readWiki } from "./read-wiki";
import { saveApp } from "./save-app";
import { search } from "./search";
import { skillLoad } from "./skill-load";
import { strReplace } from "./str-replace";
import { subagent } from "./subagent";
import type { ProviderTool, Tool } from "./tool";
import { webFetch } from "./web-fetch";
import { webSearch } from "./web-search";

/** All that the assistant can do, one line a tool. */
export const tools: readonly Tool[] = [
  skillLoad,
  readCanvas,
  readFolder,
  readTranscript,
  readWiki,
  search,
  strReplace,
  artifact,
  createCanvas,
  saveApp,
  proposeChange,
  readFile,
  createFile,
  webFetch,
  listConnectors,
  useConnector,
  bash,
  subagent,
  applyChange,
  completeTask,
];

/** Tools that the model's provider carries out itself. */
export const providerTools: readonly ProviderTool[] = [webSearch];
