/** Browsers have no protected storage, so nothing was ever kept there. */
export const secureStorage = {
  read: async (_key: string): Promise<string | null> => null,
  remove: async (_key: string): Promise<void> => {},
};
