-- What is to be seen in Candlehythe besides its houses: { ship, x, y, z, turn, size } and { hero, x, y, z, turn }.
return {
  ships = {
    -- The captain's own ship lies here as soon as there is one.
    { "kettle", -4.2, -1.1, -9, -62, 1 },
    { "heron", 1.5, -1.1, -50, 90, 1 },
    { "choir", -16, -1.1, -60, -90, 1 },
  },
  -- How large they lie there: the town stays in sight, and flags fly below the buttons.
  sizes = { kettle = 1, coat = 0.79, heron = 0.76, aunt = 0.74, ink = 0.79, argument = 0.63, choir = 0.76, moon = 0.86, glass = 0.8, bell = 0.66 },
  -- What leads through the same door when it is touched itself; see packages/harbour/Houses.xml.
  houses = { "GuildHall", "Smithy", "Arena", "Tavern", "Market", "Shipyard", "Beacon", "Trade" },
  -- Where the captain waits while the player is behind a door: at the houses (1) or at his ship (2), else at the stairs.
  parts = { GuildHall = 1, Smithy = 1, Arena = 1, Tavern = 1, Market = 1, BackRoom = 1, PatternRoom = 1, Shipyard = 2, Beacon = 2, Quay = 2, Trade = 0 },
  -- What they do now and then, and how many seconds they rest between; "aboard" for who isn't here before he has joined.
  people = {
    { 9002, 4.5, 0, 2.2, 12, "Showidle", 11 },
    { 9001, -4.7, 0, 2.2, 10, "Showidle", 7 },
    { 9005, -2.2, 0, 2.2, 0, "Showidle", 9, "aboard" },
    { 9003, -6.0, 0, 2.2, -15, "Victory", 16, "aboard" },
    { 9004, -7.0, 0, 2.3, 15, "Showidle", 8, "aboard" },
  },
}
