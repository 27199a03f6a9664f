/** False for an empty name, for outer blanks, and for control or invisible characters, which let one name pass for another. */
export function isPlainName(name: string): boolean {
  return (
    name !== '' && name === name.trim() && !/[\p{Cc}\p{Cs}\p{Zl}\p{Zp}\p{Default_Ignorable_Code_Point}]/u.test(name)
  );
}
