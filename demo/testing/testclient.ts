// eslint-disable-next-line @typescript-eslint/no-explicit-any -- every method replies with a record of its own
export type Reply = { type: string, msg: string, data: any }

export async function postTo(url: string, method: string, data: object = {}, session = ''): Promise<Reply> {
  const body = new URLSearchParams({ __postdata: JSON.stringify(data) })
  return (await fetch(`${url}/api.qx?___method=${method}${session}`, { method: 'POST', body })).json() as Promise<Reply>
}

/** Signs in as a phone would; `call` sends the session along. */
export async function signInTo(url: string, username: string, pwd: string) {
  const { data } = await postTo(url, 'qx.product.login', { username, pwd })
  const session = `&s=${data.s}&tok=${data.tok}`
  return { data, call: (method: string, payload?: object) => postTo(url, method, payload, session) }
}
