/** No line ends within a word of Chinese or Japanese, which a browser and a phone break after any character. */
export const wholeWords = (text: string) => text.replace(/\p{Lo}(?=\p{Lo})/gu, '$&\u2060');
