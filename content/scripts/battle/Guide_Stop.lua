-- Whoever winds up can be stopped until his blow falls.
require "battle/Lesson"

local barrelBully = 8002

Guide_Stop = Lesson({ { after = 2, blow = barrelBully, hero = 0, skill = 5, says = "GUIDE_STOP", patience = 1 } })
