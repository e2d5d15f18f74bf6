-- Whoever leads has gathered all the courage he needs.
require "battle/Lesson"

Guide_Ultimate = Lesson({ { hero = 0, skill = 5, says = "GUIDE_ULTIMATE", patience = 120 } })
