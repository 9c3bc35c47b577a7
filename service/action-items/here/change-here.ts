import type { z } from "zod";
import type { ActionItemAction } from "@/api/types";
import type { ServiceContext } from "../../context";
import { ServiceError } from "../../contract/service-error";
import type { Person } from "../../records/people";

/** Whoever decides on a change makes it, with their own rights. */
export interface Work {
  readonly service: ServiceContext;
  readonly person: Person;
}

export interface Made<Memory> {
  /** Where people find what was made or changed. */
  readonly path: string | null;
  /** What taking it back needs to know. Stored as JSON. */
  readonly memory: Memory;
}

type Result<Value> = Value | Promise<Value>;

/** How a kind of change of the workspace itself is carried out. */
export interface ChangeHere {
  make(work: Work, action: ActionItemAction): Promise<Made<unknown>>;
  takeBack(work: Work, memory: unknown): Promise<void>;
}

interface Definition<Fields extends z.ZodType, Memory> {
  readonly make: (work: Work, fields: z.output<Fields>) => Result<Made<Memory>>;
  readonly takeBack?: (work: Work, memory: Memory) => Result<unknown>;
}

/** What a change says comes from models and from people's cards: only what fits is carried out. */
export function defineChange<Fields extends z.ZodType, Memory>(
  fields: Fields,
  { make, takeBack }: Definition<Fields, Memory>,
): ChangeHere {
  return {
    async make(work, action) {
      const checked = fields.safeParse(action);
      if (!checked.success) {
        const reasons = checked.error.issues.map(({ path, message }) => `${path.join(".")}: ${message}`);
        throw new ServiceError(422, ["This change can't be made as it stands.", ...reasons].join("\n"));
      }
      return make(work, checked.data);
    },
    async takeBack(work, memory) {
      if (!takeBack) throw new ServiceError(422, "This change can't be undone");
      await takeBack(work, memory as Memory);
    },
  };
}

/** Taking a change back would take with it what people did since. */
export function changedSince(what: string): ServiceError {
  return new ServiceError(409, `Somebody has changed ${what} since. Nothing was undone.`);
}
