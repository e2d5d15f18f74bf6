-- Whoever winds up can be stopped until his blow falls.
require "battle/Lesson"

Guide_Stop = Lesson({ { after = 2, blow = true, hero = 0, skill = 5, says = "GUIDE_STOP", patience = 1 } })
