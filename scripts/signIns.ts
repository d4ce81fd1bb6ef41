/** Who can be tried out, as `npm start` prints it. */
export const SIGN_INS = `
  "Je travaille dans un espace"   space pharmacie-du-lac, password demo-tembra
                                  gerant (may do everything) or caissier (sells, takes payments)
  "… mon compte Mirovia"          proprietaire, support or admin: a click, no password
`;
