/** Moves the times in plain data that lie after `from`, in milliseconds, back by so much. */
export function moveTimes(data: object, from: number, by: number): void {
  for (const [key, value] of Object.entries(data)) {
    // No other number in the game is as large as a time.
    if (typeof value === 'number' && value > from) (data as Record<string, number>)[key] = value - by;
    else if (typeof value === 'object' && value !== null) moveTimes(value as object, from, by);
  }
}
