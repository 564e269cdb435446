import { useTemplateRef } from 'vue'

interface DropdownActions {
  show(): void
  hidden(): void
  delayHidden(): void
}

/** What pages ask of a search dropdown, passed on to the one that the template marks `ref="name"`. */
export function useDropdownActions(name: string): DropdownActions {
  const list = useTemplateRef<DropdownActions>(name)
  return {
    show: () => list.value?.show(),
    hidden: () => list.value?.hidden(),
    delayHidden: () => list.value?.delayHidden(),
  }
}
