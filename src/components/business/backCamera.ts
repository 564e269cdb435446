import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { CameraTrouble, openBackCamera } from '@/platform/backCamera'

/** Keeps the camera open as long as `wanted` is true and the app is on the screen. */
export function useBackCamera(wanted: () => boolean) {
  const stream = shallowRef<MediaStream>()
  const trouble = shallowRef<CameraTrouble>()
  const attempt = ref(0)

  // While the app is in the background, other apps may use the camera.
  const awake = ref(!document.hidden)
  const onVisibility = () => awake.value = !document.hidden
  document.addEventListener('visibilitychange', onVisibility)
  onScopeDispose(() => document.removeEventListener('visibilitychange', onVisibility))

  watch([() => wanted() && awake.value, attempt], async ([open], _before, onCleanup) => {
    let left = false
    onCleanup(() => {
      left = true
      stop(stream.value)
      stream.value = undefined
    })
    trouble.value = undefined
    if (!open) return
    try {
      const camera = await openBackCamera()
      if (left) return stop(camera)
      stream.value = camera
      camera.getVideoTracks()[0]!.onended = () => {
        if (left) return
        stream.value = undefined
        trouble.value = new CameraTrouble('相机已断开')
      }
    }
    catch (error) {
      if (!left) trouble.value = error as CameraTrouble
    }
  }, { immediate: true })

  return { stream, trouble, retry: () => attempt.value++ }
}

function stop(camera: MediaStream | undefined) {
  camera?.getTracks().forEach(track => track.stop())
}
