/** Copies a text to the clipboard. Resolves to true if it is there. */
export async function copy(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text);
    return true;
  } catch (error) {
    // Pages without encryption have no clipboard, but the old copy command works there.
    console.warn('Modern clipboard failed:', error);
    return copySelected(text);
  }
}

function copySelected(text: string): boolean {
  const before = document.activeElement as HTMLElement | null;
  const field = document.createElement('textarea');
  field.value = text;
  field.readOnly = true;
  field.style.position = 'fixed';
  field.style.opacity = '0';
  document.body.append(field);
  field.select();
  try {
    return document.execCommand('copy');
  } catch (error) {
    console.warn('Fallback copy failed:', error);
    return false;
  } finally {
    field.remove();
    before?.focus();
  }
}
