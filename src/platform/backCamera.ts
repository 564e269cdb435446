/** The camera can't be used. The message tells the operator why. */
export class CameraTrouble extends Error {
  constructor(message: string, /** Trying again may help. */ readonly passing = true) {
    super(message)
  }
}

const reasons: Record<string, string> = {
  NotAllowedError: '没有相机权限，请在浏览器的网站设置中允许使用相机',
  NotFoundError: '此设备没有相机',
}

/** Whether the operator has allowed the camera before. False in browsers that don't tell. */
export async function isCameraAllowed(): Promise<boolean> {
  try {
    return (await navigator.permissions.query({ name: 'camera' as PermissionName })).state === 'granted'
  }
  catch {
    return false
  }
}

/** The camera that looks away from the operator, in a picture sharp enough for small print. */
export async function openBackCamera(): Promise<MediaStream> {
  if (!window.isSecureContext) throw new CameraTrouble('当前网址不安全（不是 https），浏览器不允许使用相机', false)
  if (!navigator.mediaDevices) throw new CameraTrouble('此浏览器不能使用相机', false)
  try {
    return await navigator.mediaDevices.getUserMedia({
      video: { facingMode: 'environment', width: { ideal: 1920 }, height: { ideal: 1080 } },
    })
  }
  catch (error) {
    throw new CameraTrouble(reasons[(error as Error).name] ?? '相机打不开，可能正被其他应用使用')
  }
}
