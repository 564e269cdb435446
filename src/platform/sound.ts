const PLAYER_LIFE = 5000

/** Plays one of the app's short sounds, over others if need be. */
export function playSound(name: string, ending: string) {
  const player = new Audio(`${import.meta.env.BASE_URL}static/music/${name}.${ending}`)
  // A browser refuses sounds until the page was tapped for the first time.
  player.play().catch((error: unknown) => console.warn(`sound ${name} did not play`, error))
  setTimeout(() => {
    player.pause()
    player.removeAttribute('src')
    player.load()
  }, PLAYER_LIFE)
}
