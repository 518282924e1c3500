import type { PickedFile } from './file-picking';

function picked([file]: Iterable<File>): PickedFile | null {
  if (!file) return null;
  return { size: file.size, bytes: async () => new Uint8Array(await file.arrayBuffer()), release() {} };
}

/** Older browsers never tell that the person cancelled: nothing may wait for the answer. */
export function pickFile(): Promise<PickedFile | null> {
  const input = document.createElement('input');
  input.type = 'file';
  input.hidden = true;
  // Some browsers forget an input that stands nowhere on the page.
  document.body.append(input);
  return new Promise((resolve) => {
    const answer = () => {
      input.remove();
      resolve(picked(input.files ?? []));
    };
    input.addEventListener('change', answer);
    input.addEventListener('cancel', answer);
    input.click();
  });
}
