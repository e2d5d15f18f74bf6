-- How the pieces of a landing are called in the scene "wick", and where they stand.
-- One of the first three is shown, and something behind it: Bg1 to Bg3 in turn, BgTop at the very top.
LuaTowerName_1 = {
  Normal = "Landing", Broken = "Bridge", Top = "Lantern",
  Bg1 = "Pennants", Bg2 = "Boat", Bg3 = "Clouds", BgTop = "Feast",
}

local here = Vector3(0, 0, 0)
LuaTowerPos_1 = { Normal = here, Broken = here, Top = here, Bg1 = here, Bg2 = here, Bg3 = here, BgTop = here }
