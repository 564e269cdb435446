import type { Component } from 'vue'

/**
 * Where the files of each page are. A file of its own, fetched once the first page stands: it names
 * hundreds of files, and the first page needs none of them.
 */
export const pageFiles = import.meta.glob<{ default: Component }>(['./pages/**/*.vue', '!./pages/user/login.vue'])
