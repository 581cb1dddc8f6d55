/** Shows a sentence over the whole page; with "heard" only screen readers get it, and read it at once. */
export function notice(text: string, more = ''): HTMLElement {
  const notice = document.createElement('div');
  Object.assign(notice, { className: `notice ${more}`, textContent: text });
  notice.setAttribute('role', 'alert');
  document.body.append(notice);
  return notice;
}
