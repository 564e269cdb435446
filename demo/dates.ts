// The service writes days as "yyyy-MM-dd" and times as "yyyy-MM-dd HH:mm:ss", in local time.

const two = (part: number) => String(part).padStart(2, '0')

export const dayText = (date: Date) =>
  `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`

export const timeText = (date: Date) =>
  `${dayText(date)} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`

/** The day that is `days` after another, both as texts. */
export const dayAfter = (day: string, days: number) => dayText(dayFrom(new Date(`${day.slice(0, 10)}T00:00`), days))

/** The start of the day that is `days` after a date. */
export const dayFrom = (date: Date, days: number) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + days)
