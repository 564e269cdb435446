/*
 * Finds buttons by name and enters figures by tapping the app's own keyboard, one key per
 * character.
 */
import type { Page } from '@playwright/test'

/**
 * Without `exact`, longer names that contain this one would match too.
 */
export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** Types a figure on the app's numeric keyboard. */
export async function type(page: Page, figure: string, end = '完成') {
  const keyboard = page.getByRole('group', { name: '数字键盘' })
  for (const digit of figure) await keyboard.locator('button', { hasText: digit }).tap()
  if (end) await keyboard.getByRole('button', { name: end, exact: true }).tap()
}
