import { device, stage } from '../engine/index.ts';

const TIMEOUT = 15_000;

type Headers = Readonly<Record<string, string | number>>;

/** JSON requests over HTTP. The event "EventListener_HttpError" reports failures. */
export class HttpManager {
  static readonly REQUEST_INTERCEPTOR = 1;
  static readonly RESPONSE_INTERCEPTOR = 2;

  /** Sent with every request. */
  readonly #common: Record<string, string | number> = {};

  get(url: string, params: Readonly<Record<string, string>> = {}): Promise<unknown> {
    const query = new URLSearchParams(params).toString();
    return this.request('get', query ? `${url}?${query}` : url);
  }

  post(url: string, data: object | string): Promise<unknown> {
    return this.request('post', url, data);
  }

  /** The decoded answer, also if it reports an error. */
  async request(method: 'get' | 'post', url: string, data?: object | string, own?: Headers): Promise<unknown> {
    const headers = this.mergeHeaders(own);
    if (!this.applyInterceptors(HttpManager.REQUEST_INTERCEPTOR, { url, data, headers }))
      throw new Error('Request intercepted');
    const body = typeof data === 'object' ? JSON.stringify(data) : data;
    let answer: unknown;
    try {
      const { status, text } = await device.request({ method, url, headers, body, timeout: TIMEOUT });
      if (status !== 200) throw new Error(`HTTP ${status}`);
      answer = JSON.parse(text);
    } catch (reported) {
      const error = this.normalizeError(reported);
      this.handleError(error);
      throw error;
    }
    if (!this.applyInterceptors(HttpManager.RESPONSE_INTERCEPTOR, answer)) throw new Error('Response intercepted');
    return answer;
  }

  setCommonHeader(name: string, value: string | number): void {
    this.#common[name] = value;
  }

  mergeHeaders(own: Headers = {}): Record<string, string> {
    const all = Object.entries({ ...this.#common, ...own });
    return Object.fromEntries(all.map(([name, value]) => [name, String(value)]));
  }

  /** Every request and every answer passes here; refusing one fails the request. */
  applyInterceptors(_kind: number, _payload: unknown): boolean {
    return true;
  }

  handleError(error: Error): void {
    console.error('[HTTP Error]', error);
    stage.raise('EventListener_HttpError', error);
  }

  normalizeError(reported: unknown): Error {
    if (reported instanceof Error) return reported;
    const { message } = (reported ?? {}) as { message?: string };
    return new Error(message || 'Unknown HTTP error');
  }
}
