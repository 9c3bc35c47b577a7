/*
 * Builds two wikis in one transaction, one for the whole organization and one for the sales team,
 * along with their pages and agents. The pages and agents are sown while the wiki's record is
 * being put together, because that record holds their ids. Two pages that other seeds own are only
 * attached, so those seeds have to run first.
 */
import type { ServiceContext } from "../../context";
import { automations } from "../../records/automations";
import { canvases } from "../../records/canvases";
import { ORGANIZATION_WIKI, wikiPages, wikis } from "../../records/wikis";
import { AGENTS } from "../../wiki/wiki-agents";
import { canvasId, EVERYONE, sowCanvas } from "../canvas-seed";
import { WIKI_OF_CUSTOMERS, WIKI_PAGE } from "../every-change/changes-here";
import { NORTHWIND } from "../northwind";
import { HOME, PAGES, SALES_PAGES } from "./northwind-wiki";
import { sowWikiPage } from "./sow-wiki-page";

/** Northwind's wiki with both its agents, and one of the sales team whose maintainer is paused. */
export function seedWiki(service: ServiceContext): void {
  const { store } = service;
  store.transaction(() => {
    wikis(store).put({
      id: "wiki_northwind",
      organization_id: NORTHWIND,
      key: ORGANIZATION_WIKI,
      name: "Northwind wiki",
      is_default: true,
      home_page_id: sowWikiPage(service, "wiki_northwind", HOME),
      maintainer_id: sowAgent(service, "maintainer", "wikimaintainer", true),
      researcher_id: sowAgent(service, "researcher", "wikiresearcher", true),
      sections: [
        { entity_type: "Customers", icon: "IconPeopleGroup2", placement: "main" },
        { entity_type: "Product", icon: "IconCube", placement: "main" },
        { entity_type: "Decisions", icon: "IconScales", placement: "main" },
        { entity_type: "Words", icon: "IconBooks", placement: "side" },
      ],
    });
    for (const page of PAGES) sowWikiPage(service, "wiki_northwind", page);
    // Their canvases come from elsewhere, so only the record that places them in this wiki is
    // written.
    for (const [id, entity_type] of [
      [WIKI_PAGE, "Product"],
      [WIKI_OF_CUSTOMERS, "Customers"],
    ] as const) {
      // People may have deleted it in a data folder from before.
      if (!canvases(store).get(id)) continue;
      wikiPages(store).put({ id, canvas_id: id, wiki_id: "wiki_northwind", entity_type });
    }
    // The first page doubles as the home page, and its id must be known before the wiki below is
    // stored.
    const [salesHome] = SALES_PAGES.map((page) => sowWikiPage(service, "wiki_sales", page));
    wikis(store).put({
      id: "wiki_sales",
      organization_id: NORTHWIND,
      key: "sales",
      name: "Sales",
      is_default: false,
      home_page_id: salesHome ?? null,
      maintainer_id: sowAgent(service, "maintainer", "wikisalesmaintainer", false),
      researcher_id: null,
      sections: [{ entity_type: "Talks", icon: "IconBubbleText", placement: "main" }],
    });
  });
}

/**
 * Sows the canvas of an agent and the automation that runs it daily, and returns the canvas id for
 * the wiki's record. All ids derive from the handle, so the two maintainers share a role but need
 * different handles.
 */
function sowAgent(
  { store }: ServiceContext,
  role: keyof typeof AGENTS,
  handle: string,
  enabled: boolean,
): string {
  const { title, icon, content, hour } = AGENTS[role];
  const id = canvasId(handle);
  const updated_at = "2026-11-20T08:00:00.000Z";
  sowCanvas(store, {
    id,
    title: enabled ? title : `${title} · Sales`,
    content,
    type: "agent",
    creator_id: "user_ingrid",
    updated_at,
    grants: [{ ...EVERYONE, permission_level: "viewer" }],
  });
  canvases(store).patch(id, { icon });
  // The first start is 20 November 2026 at the hour of the role, in UTC.
  automations(store).put({
    id: `blueprint_${handle}`,
    canvas_id: id,
    enabled,
    run_as_user_id: "user_bot_korvel",
    triggers: [
      {
        id: `trigger_${handle}`,
        type: "rrule",
        rrule_expression: "FREQ=DAILY",
        timezone: "UTC",
        start_at: new Date(Date.UTC(2026, 10, 20, hour)).toISOString(),
        next_run_at: null,
      },
    ],
  });
  return id;
}
