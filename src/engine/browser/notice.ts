/** A sentence over the whole page, or with "heard" only for screen readers, which say it at once. */
export function notice(text: string, more = ''): HTMLElement {
  const notice = document.createElement('div');
  Object.assign(notice, { className: `notice ${more}`, textContent: text });
  notice.setAttribute('role', 'alert');
  document.body.append(notice);
  return notice;
}
