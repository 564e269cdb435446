/** Random numbers that are the same on every start, so that the starting data is, too. */
export class Dice {
  constructor(private seed: number) {}

  /** From 0 up to, but not including, 1. */
  roll() {
    this.seed = (this.seed + 0x6D2B79F5) | 0
    let mixed = Math.imul(this.seed ^ (this.seed >>> 15), this.seed | 1)
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61)
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }

  between(least: number, most: number) {
    return least + Math.floor(this.roll() * (most - least + 1))
  }

  pick<T>(choices: readonly T[]): T {
    return choices[Math.floor(this.roll() * choices.length)]!
  }

  chance(probability: number) {
    return this.roll() < probability
  }
}
