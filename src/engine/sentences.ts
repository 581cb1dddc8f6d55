/** Puts a space between English sentences. Some voices read "lost.Double tap" as "lost dot Double tap". */
export const partSentences = (text: string): string =>
  text.replace(/[!?](?=[^\s!?,，。：])|[a-z\d]\.(?=[A-Z])/g, '$& ');
