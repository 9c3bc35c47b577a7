/**
 * How an app in a preview frame reaches its data. Its document posts a `ConnectMessage` to the window, with one message
 * port beside it; the window answers on that port with a `ReadyMessage`, and from then on with one `ReplyMessage` to
 * each `RequestMessage`.
 */
export const CONNECT_SOURCE = "korvel-data-store-connect";
export const READY_SOURCE = "korvel-data-store-ready";
export const REPLY_SOURCE = "korvel-data-store-reply";
export const DATA_PROTOCOL_VERSION = 1;

export const DATA_OPERATIONS = [
  "store",
  "me",
  "access",
  "list",
  "get",
  "create",
  "save",
  "update",
  "remove",
] as const;

export type DataOperation = (typeof DATA_OPERATIONS)[number];

export interface ConnectMessage {
  readonly source: typeof CONNECT_SOURCE;
  /** The secret that came with the address of the app's preview. */
  readonly nonce: string;
  readonly version: number;
}

export type ReadyMessage =
  | {
      readonly source: typeof READY_SOURCE;
      readonly version: typeof DATA_PROTOCOL_VERSION;
      readonly operations: readonly DataOperation[];
      readonly ok: true;
    }
  | {
      readonly source: typeof READY_SOURCE;
      readonly version: typeof DATA_PROTOCOL_VERSION;
      readonly ok: false;
    };

/** Which fields of the payload an operation reads. */
export interface RequestPayload {
  /** The table's name. */
  readonly table?: string;
  readonly rowId?: string;
  readonly cursor?: string;
  readonly limit?: number;
  readonly mine?: boolean;
  readonly data?: Record<string, unknown>;
  /** The version of the row that the app has read: a change made since then is refused. */
  readonly version?: number;
  readonly idempotencyKey?: string;
}

export interface RequestMessage {
  readonly requestId: string;
  readonly op: DataOperation;
  readonly payload?: RequestPayload;
}

export type ReplyMessage =
  | {
      readonly source: typeof REPLY_SOURCE;
      readonly requestId: string;
      readonly ok: true;
      readonly data: unknown;
    }
  | {
      readonly source: typeof REPLY_SOURCE;
      readonly requestId: string;
      readonly ok: false;
      readonly error: string;
      readonly code: string | null;
      readonly pointer?: string | null;
    };

/** A person as apps see one: what isn't known is null. */
export interface DataStoreUser {
  readonly id: string | null;
  readonly first_name: string | null;
  readonly last_name: string | null;
  readonly full_name: string | null;
  readonly profile_picture_url: string | null;
}

/** A row as apps see it. Its `version` goes back with each change of it. */
export interface DataStoreRow {
  readonly id: string;
  readonly data: Record<string, unknown>;
  readonly version: number;
  /** The person to whom the row belongs. */
  readonly user: DataStoreUser | null;
  /** The person who changed the row last. */
  readonly editor: DataStoreUser | null;
  readonly schema_version?: number;
  readonly created_at?: string;
  readonly updated_at?: string;
}
