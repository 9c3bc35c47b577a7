/*
 * Lets admins list the catalogue's connectors together with what their organisation has decided
 * about them, and change those decisions. Listing builds an answer for each connector that matches
 * by name and category, out of the stored setting and the accounts connected there, and then
 * filters again on that answer. An update checks the request against the catalogue, merges it with
 * the stored setting, writes the result and leaves an audit event. Both operations begin with the
 * admin check.
 */
import type { OrgConnectorSetting } from "@/api/types";
import { type Connector, connectors, findConnector } from "../connections/catalogue";
import { logosOf } from "../connections/connection-answers";
import type { ServiceContext } from "../context";
import { notFound, ServiceError } from "../contract/service-error";
import { recordAuditEvent } from "../records/audit-events";
import { accountsAt } from "../records/connection-accounts";
import { connectorSetting, storeConnectorSetting } from "../records/connector-settings";
import { type Person, userOf } from "../records/people";
import { hasWords, searchWords } from "../records/search";
import { checkIsAdmin } from "../rights/admins";
import { operations } from "./operations";
import { page } from "./page";

/** Every connector is set up by people themselves, and decided on for all of them. */
const SCOPE = "organization";

/** What an organisation's admins decide about connectors. */
export const connectorSettings = operations({
  listOrgConnectorSettings({ user, query, service }) {
    checkIsAdmin(user, "manage the organization's connections");
    const words = searchWords(query.query);
    // A filter left out of the query lets everything pass, while false is a real choice:
    // enabled=false keeps just the connectors that are turned off.
    const isAsAsked = (value: boolean, asked: boolean | undefined) => asked === undefined || value === asked;
    // Names and categories are filtered first because the catalogue alone can tell them, whereas
    // each answer takes lookups in the store.
    const found = connectors
      .filter(
        ({ name, categories }) =>
          hasWords(name, words) &&
          (!query.categories?.length || categories.some((id) => query.categories?.includes(id))),
      )
      .map((connector) => ({ id: connector.key, answer: settingAnswer(service, user, connector) }))
      .filter(
        ({ answer }) =>
          isAsAsked(answer.is_enabled, query.enabled) &&
          isAsAsked(answer.is_recommended, query.recommended) &&
          isAsAsked(answer.connected_user_ids?.length !== 0, query.connected),
      );
    return page(found, { size: query.first, after: query.after }, ({ answer }) => answer);
  },

  updateOrgConnectorSetting({ user, body, store, service }) {
    checkIsAdmin(user, "manage the organization's connections");
    const connector = findConnector(body.key);
    // The type has to be the one the listing gives out for this connector; a mismatch is answered
    // as if the connector didn't exist.
    if (!connector || body.scope !== SCOPE || body.type !== typeOf(connector)) throw notFound("Connector");
    const known = connectorSetting(store, user.organization_id, connector.key);
    // Fields left out keep their stored value. An explicit false is kept, as defaults apply to
    // undefined alone.
    const { is_enabled = known.is_enabled, is_recommended = known.is_recommended } = body;
    // Just the step from not recommended to recommended is checked. If the connector is stored as
    // disabled, is_recommended: true on its own gets a 422, while is_enabled: true sent along with
    // it passes, provided canRecommend agrees.
    if (is_recommended && !known.is_recommended && !(is_enabled && canRecommend(connector))) {
      throw new ServiceError(422, `${connector.name} can't be recommended`);
    }
    // Enabling clears the reason for being disabled; a connector that is or stays disabled keeps
    // the reason it had.
    storeConnectorSetting(store, user.organization_id, connector.key, {
      is_enabled,
      is_recommended,
      disabled_reason: is_enabled ? null : (known.disabled_reason ?? null),
      configured_by: user.id,
    });
    recordAuditEvent(service, "connector_changed", user, {
      connector: connector.key,
      connector_name: connector.name,
      is_enabled,
      is_recommended,
    });
    return { data: null };
  },
});

/**
 * One person may have several accounts at a connector, so ids pass through a Set: accounts of a, a
 * and b give the connected users a and b.
 */
function settingAnswer(service: ServiceContext, user: Person, connector: Connector): OrgConnectorSetting {
  const { store } = service;
  const setting = connectorSetting(store, user.organization_id, connector.key);
  const users = accountsAt(store, user.organization_id, connector.key).map(({ user_id }) => user_id);
  return {
    scope: SCOPE,
    type: typeOf(connector),
    key: connector.key,
    name: connector.name,
    description: connector.description,
    ...logosOf(service, connector),
    connected_user_ids: [...new Set(users)],
    creator: userOf(service, setting.configured_by),
    can_recommend: canRecommend(connector),
    is_enabled: setting.is_enabled,
    is_recommended: setting.is_recommended,
  };
}

/**
 * Clients get this value in the listing and have to send it back with an update, so both sides
 * depend on it staying the same.
 */
function typeOf({ setup }: Connector): string {
  return setup.kind === "sign_in" ? setup.data : setup.kind;
}

/** What takes a server of one's own is nothing for everybody. */
function canRecommend({ setup }: Connector): boolean {
  return setup.kind !== "form" || setup.server.url !== undefined;
}
