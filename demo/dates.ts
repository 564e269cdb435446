/** Days and times as the service writes them: "yyyy-MM-dd" and "yyyy-MM-dd HH:mm:ss", local. */
const two = (part: number) => String(part).padStart(2, '0')

export const dayText = (date: Date) =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`

export const timeText = (date: Date) =>
  `${dayText(date)} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`

/** The day so many days after this one, both as texts. */
export const dayAfter = (day: string, days: number) => dayText(dayFrom(new Date(`${day.slice(0, 10)}T00:00`), days))

/** Midnight of the day so many days away. */
export const dayFrom = (date: Date, days: number) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days)
