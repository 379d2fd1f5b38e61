/** "甲、乙、丙等3人": the first four chosen people, the user, and the total number. */
export const discussionName = (chosen: string[], user: string) =>
  `${[...chosen.slice(0, 4), user].join('、')}等${chosen.length + 1}人`
