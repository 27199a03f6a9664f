/** Moves the chosen times in plain data back by so many milliseconds. */
export function moveTimes(data: object, isChosen: (time: number) => boolean, by: number): void {
  for (const [key, value] of Object.entries(data)) {
    // No other number in the game is as large as a time.
    if (typeof value === 'number' && isChosen(value)) (data as Record<string, number>)[key] = value - by;
    else if (typeof value === 'object' && value !== null) moveTimes(value as object, isChosen, by);
  }
}
