/** An input method has taken the key, as the Enter that confirms pinyin. For Safari composing has ended by then: only 229 tells. */
export const isTaken = ({ isComposing, keyCode }: KeyboardEvent): boolean => isComposing || keyCode === 229
