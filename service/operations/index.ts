import { features } from "./features";
import { files } from "./files";
import type { OperationHandlers } from "./operations";
import { people } from "./people";
import { signIn } from "./sign-in";

/** Every operation that is built, one line an area. */
export const handlers: OperationHandlers = {
  ...features,
  ...files,
  ...people,
  ...signIn,
};
