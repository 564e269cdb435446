import { onFirstTap } from './firstTap'

interface Player { audio: HTMLAudioElement, end?: ReturnType<typeof setTimeout> }

const PLAYING_MS = 5000

/** One player for each sound that may overlap with others. On iPhones, a player stays silent until a tap has loaded it. */
const players: Player[] = Array.from({ length: 3 }, () => ({ audio: new Audio() }))
let turn = 0

onFirstTap(() => players.forEach(({ audio }) => audio.load()))

/** Plays one of the app's short sounds, also while others are playing. */
export function playSound(name: string, ending: string) {
  const player = players[turn++ % players.length]!
  const { audio } = player
  audio.src = `${import.meta.env.BASE_URL}static/music/${name}.${ending}`
  // A browser refuses sounds until the page was tapped for the first time.
  audio.play().catch((error: unknown) => console.warn(`sound ${name} did not play`, error))
  clearTimeout(player.end)
  player.end = setTimeout(() => {
    audio.pause()
    audio.removeAttribute('src')
    audio.load()
  }, PLAYING_MS)
}
