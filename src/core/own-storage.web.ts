/** Of this tab alone: it outlasts a reload, and no other tab finds it. */
export const ownStorage = {
  getItem: async (key: string) => sessionStorage.getItem(key),
  setItem: async (key: string, text: string) => sessionStorage.setItem(key, text),
  removeItem: async (key: string) => sessionStorage.removeItem(key),
};
