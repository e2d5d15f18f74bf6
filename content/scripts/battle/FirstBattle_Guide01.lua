-- The first fight. The Lightfinger doesn't fall before the player has seen what his crew can do.
require "battle/Lesson"

local function hold(on) BattleShareData.SetFighterUndeadByIdx(1, 0, on) end

FirstBattle_Guide01 = Lesson({
  { after = 2, hero = 9002, skill = 4, says = "GUIDE_FOCUS_HOB" },
  { after = 3, hero = 9001, skill = 4, says = "GUIDE_FOCUS_FENNA" },
  { after = 3, hero = 9001, skill = 5, says = "GUIDE_ULTIMATE", patience = 1 },
}, function() hold(true) end, function() hold(false) end)
