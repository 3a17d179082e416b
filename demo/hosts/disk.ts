import { readJson } from '../../src/core/storage';

export interface DiskFile<Content> {
  read(): Content;
  write(content: Content): void;
}

/** What a real host keeps outside the page, and so across its reloads, lies in local storage under "demo.". */
export function diskFile<Content>(name: string, initial: Content): DiskFile<Content> {
  const key = `demo.${name}`;
  return {
    read: () => (readJson(key) as Content | null) ?? initial,
    write: (content) => localStorage.setItem(key, JSON.stringify(content)),
  };
}

export const append = <Entry>(file: DiskFile<Entry[]>, entry: Entry): void => file.write([...file.read(), entry]);
