-- What is to be seen in Candlehythe besides its houses: { ship, x, y, z, turn, size } and { hero, x, y, z, turn }.
return {
  ships = {
    { "kettle", -5.0, -1.1, -9, -62, 1.15 },
    { "heron", 1.5, -1.1, -50, 90, 1 },
    { "choir", -16, -1.1, -60, -90, 1 },
  },
  people = {
    { 9002, 5.3, 0, 2.2, -8 },
    { 9001, 4.5, 0, 2.2, 12 },
    { 9005, -2.2, 0, 2.2, 0 },
    { 9003, -6.0, 0, 2.2, -15 },
    { 9004, -7.0, 0, 2.3, 15 },
  },
}
