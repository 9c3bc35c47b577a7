/*
 * Holds the regions and toolsets that Datadog offers here, and builds the server to save from a
 * filled form. The two lists feed the form's region menu and the toolset picker, and datadogServer
 * reads them again to find the URL and to judge whether the choice is partial. Nothing here keeps
 * state: the same form gives the same server.
 */
import type { McpServerWrite } from "@/api/types";

export interface DatadogRegion {
  readonly value: string;
  readonly label: string;
  /** Where Datadog's MCP server of the region answers. */
  readonly url: string;
}

export interface DatadogToolset {
  readonly id: string;
  readonly name: string;
  readonly description: string;
}

/**
 * The MCP host is the region's site with "mcp." in front and the path is the same for all regions,
 * so a new region needs just its site.
 */
const region = (value: string, label: string, site: string): DatadogRegion => ({
  value,
  label,
  url: `https://mcp.${site}/api/unstable/mcp-server/mcp`,
});

export const datadogRegions: readonly DatadogRegion[] = [
  region("us1", "US1 (datadoghq.com)", "datadoghq.com"),
  region("us3", "US3 (us3.datadoghq.com)", "us3.datadoghq.com"),
  region("us5", "US5 (us5.datadoghq.com)", "us5.datadoghq.com"),
  region("eu1", "EU1 (datadoghq.eu)", "datadoghq.eu"),
  region("ap1", "AP1 (ap1.datadoghq.com)", "ap1.datadoghq.com"),
  region("ap2", "AP2 (ap2.datadoghq.com)", "ap2.datadoghq.com"),
];

const toolset = (id: string, name: string, description: string): DatadogToolset => ({
  id,
  name,
  description,
});

/**
 * The ids go into the server's URL as they stand, joined by commas, and the length of this list
 * decides what counts as a full choice. An id must therefore be unique and hold no comma.
 */
export const datadogToolsets: readonly DatadogToolset[] = [
  toolset("core", "Core", "Logs, metrics, traces, dashboards, monitors, incidents, hosts and services"),
  toolset("alerting", "Alerting", "Check monitors, find their groups and templates, and see what they cover"),
  toolset("apm", "APM", "Search and compare traces in depth, and look into slow services"),
  toolset("dbm", "Databases", "Look into query plans and slow queries of monitored databases"),
  toolset("error-tracking", "Error Tracking", "Search grouped errors and read their details"),
  toolset("feature-flags", "Feature Flags", "List, create and change feature flags"),
  toolset("llmobs", "LLM Observability", "Search what applications asked models, and the answers"),
  toolset("networks", "Networks", "Analyze traffic between services, and the devices on the way"),
  toolset("product-analytics", "Product Analytics", "Ask what users do in your product"),
  toolset("security", "Security", "Search security signals and findings, and scan code"),
  toolset("software-delivery", "Software Delivery", "Follow CI pipelines and find flaky tests"),
  toolset("synthetics", "Synthetics", "Read, create and change synthetic tests"),
  toolset("workflows", "Workflows", "List workflows, run them, and see how they went"),
];

export interface DatadogForm {
  readonly region: string;
  /** Ids, in the order in which they were chosen. */
  readonly toolsets: readonly string[];
  readonly isSharedWithOrg: boolean;
}

/**
 * Derived from the list, so a toolset added above is also preselected and covered by "Select all".
 */
export const allToolsets: readonly string[] = datadogToolsets.map(({ id }) => id);
export const datadogFormDefaults: DatadogForm = {
  region: "us1",
  toolsets: allToolsets,
  isSharedWithOrg: true,
};

/** The server as it is added; nothing for a region that isn't known. */
export function datadogServer({
  region,
  toolsets,
  isSharedWithOrg,
}: DatadogForm): McpServerWrite | undefined {
  // Menu values are lower case and matched exactly: "eu1" is found, "EU1" is not.
  const url = datadogRegions.find(({ value }) => value === region)?.url;
  if (!url) return undefined;
  // Compares counts, which holds as long as the ids are known and not repeated. With 13 toolsets,
  // 12 chosen make a partial server, named "Datadog EU1 (customized)" for eu1, with the ids in its
  // query. All 13 give the plain name and URL, and so does an empty choice, which the form doesn't
  // let through.
  const isPartial = toolsets.length > 0 && toolsets.length < datadogToolsets.length;
  return {
    name: `Datadog ${region.toUpperCase()}${isPartial ? " (customized)" : ""}`,
    url: isPartial ? `${url}?toolsets=${toolsets.join(",")}` : url,
    custom_headers: null,
    shared_with_org: isSharedWithOrg,
    listing_id: "datadog",
  };
}
