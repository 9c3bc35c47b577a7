import { artifact } from "./artifact";
import { bash } from "./bash";
import { completeTask } from "./complete-task";
import { readCanvas } from "./read-canvas";
import { strReplace } from "./str-replace";
import { subagent } from "./subagent";
import type { ProviderTool, Tool } from "./tool";

/** All that the assistant can do, one line a tool. */
export const tools: readonly Tool[] = [readCanvas, strReplace, artifact, bash, subagent, completeTask];

/** What the model's provider does itself. */
export const providerTools: readonly ProviderTool[] = [];
