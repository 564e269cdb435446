import { Request, type CallOptions } from './request'

/** Calls service methods whose names begin with `name`. */
export function serverArea(name: string) {
  return {
    post: <T = unknown>(verb: string, data: object, options?: CallOptions) => Request.post<T>(name + verb, data, options),
    store: <T = unknown>(verb: string, data: object) => Request.store<T>(name + verb, data),
  }
}
