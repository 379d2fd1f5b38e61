/** "甲、乙、丙等3人": the first four chosen people, the user, and the total number. */
export const createDiscussionName = (chosenNames: string[], userName: string) =>
  `${[...chosenNames.slice(0, 4), userName].join('、')}等${chosenNames.length + 1}人`
