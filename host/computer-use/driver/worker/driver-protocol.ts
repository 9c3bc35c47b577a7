import { z } from "zod";

/** What client and driver write to each other, each as one line of JSON. Every request but "cancel" has an answer. */
export type DriverRequest =
  | {
      readonly method: "start";
      readonly id: number;
      readonly hostApplication: string;
      readonly permissionMode: string;
      readonly sessionLimitMs: number;
      readonly idleLimitMs: number;
    }
  | { readonly method: "metadata" | "catalogue" | "shutdown"; readonly id: number }
  | { readonly method: "call"; readonly id: number; readonly name: string; readonly argumentsJson: string }
  /** Ends the call of this id as soon as it can be ended. Its answer tells how far it came. */
  | { readonly method: "cancel"; readonly id: number };

export const driverReply = z.object({
  id: z.number(),
  result: z.unknown(),
  failure: z
    .object({
      message: z.string(),
      /** Of an action that was interrupted. */
      completion: z.string().optional(),
    })
    .optional(),
});

export type DriverReply = z.infer<typeof driverReply>;

export const startResult = z.object({ executionMode: z.string() });

export const workerMetadata = z.object({
  isEmbedded: z.boolean(),
  processId: z.number(),
  driverVersion: z.string(),
});

export const driverAnswer = z.object({
  text: z.string(),
  images: z.array(z.object({ mimeType: z.string(), dataBase64: z.string() })),
  structuredJson: z.string().optional(),
  isError: z.boolean(),
  errorCode: z.string().optional(),
  degraded: z.boolean(),
});
