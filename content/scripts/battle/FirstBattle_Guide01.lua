-- The first fight. The Lightfinger doesn't fall before the player has seen what his crew can do, and then their captain ends it.
require "battle/Lesson"

-- What her ultimate takes for certain.
local little = 100

local function hold(on) BattleShareData.SetFighterUndeadByIdx(1, 0, on) end
local function falls()
  hold(false)
  if BattleShareData.GetFighterLifeByIdx(1, 0) > little then BattleShareData.SetFighterLifeByIdx(1, 0, little) end
end

FirstBattle_Guide01 = Lesson({
  { after = 2, hero = 9002, skill = 4, says = "GUIDE_FOCUS_HOB" },
  { after = 3, hero = 9001, skill = 4, says = "GUIDE_FOCUS_FENNA" },
  { after = 3, hero = 9001, skill = 5, says = "GUIDE_ULTIMATE", patience = 1, strikes = falls },
}, function() hold(true) end, function()
  hold(false)
  GameMgr.Instance:SetGameNoticeReadState("knows_fights", "1")
end)
