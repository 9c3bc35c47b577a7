/** Under which the use of the Marketplace's templates is counted. */
export const TEMPLATES_CATEGORY = "agent-templates";
