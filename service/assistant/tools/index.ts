import type { ProviderTool, Tool } from "./tool";

/** All that the assistant can do, one line a tool. */
export const tools: readonly Tool[] = [];

/** What the model's provider does itself. */
export const providerTools: readonly ProviderTool[] = [];
