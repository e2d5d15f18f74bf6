-- Lessons in a fight, each learnt by doing. One step after the other makes somebody's skill ready, points at it and waits for the touch:
--   FirstBattle_Guide01 = Lesson({ { after = 2, hero = 9002, skill = 4, says = "GUIDE_FOCUS_HOB" } }, prepare, finish)
-- hero 0 is whoever leads; skill 4 the one that focus feeds, 5 the ultimate. A skill that can't be used yet is passed over.
-- "strikes" is called as the skill begins. With "blow" the foe of that number winds up first, and the skill, ready at once, stops him.
local full, patience = 100000, 12

function Lesson(steps, prepare, finish)
  local lesson, ready, touched, road = {}, {}, false, nil

  local function over() return not BattleShareData.IsFighting end
  local function leader()
    for _, actor in ipairs(BattleShareData.LeftActors) do if ready[actor.ID * 10 + 6] then return actor.ID end end
    return 0
  end
  local function panel(step) return ready[(step.hero ~= 0 and step.hero or leader()) * 10 + step.skill + 1] end

  -- Nobody does anything about the blow before the player has seen it.
  local function windUp(foe)
    local function lifts() return BattleShareData.IsFighterDoingSkill(1, foe, 4) end
    BattleShareData.SetFighterMana(1, foe, full)
    if not Until(function() return lifts() or over() end, patience) or over() then return false end
    BattleShareData.SetGlobalAiEnable(false)
    Wait(1)
    BattleShareData.SetFighterRage(0, BattleShareData.LeftCaptain.ID, full)
    return lifts()
  end

  local function teach(step)
    Wait(step.after or 0)
    if step.blow and not windUp(step.blow) then
      BattleShareData.SetGlobalAiEnable(true)
      return
    end
    if step.hero ~= 0 then
      if step.skill == 4 then BattleShareData.SetFighterMana(0, step.hero, full) else BattleShareData.SetFighterRage(0, step.hero, full) end
    end
    local shown = Until(function() return panel(step) or over() end, step.patience or patience) and not over()
    if step.blow then BattleShareData.SetGlobalAiEnable(true) end
    if not shown then return end
    local hero = step.hero ~= 0 and step.hero or leader()
    touched = false
    BattleShareData.PauseBattle(true)
    MusicMgr.Instance:PlaySound("res/herovoice", step.says)
    BattleLead.Instance:ShowClickGuideFollow("", T(step.says), "", panel(step))
    Until(function() return touched or not BattleShareData.IsInBattle end, math.huge)
    lesson.Leave()
    if step.strikes then step.strikes() end
    BattleShareData.ForceFighterCastSkill(0, hero, step.skill)
  end

  function lesson.Leave()
    if BattleLead.Instance then BattleLead.Instance:Hide() end
    BattleShareData.PauseBattle(false)
  end

  -- A lesson ends with its fight, or it would go on in the next one.
  local function watch(own)
    Until(function() return not Runs(own) or not BattleShareData.IsInBattle end, math.huge)
    Stop(own)
  end

  function lesson.Initialize()
    ready = {}
    if road then Stop(road) end
    road = Run(function()
      Until(function() return BattleShareData.IsFighting end, 60)
      if prepare then prepare() end
      for _, step in ipairs(steps) do if not over() then teach(step) end end
      if finish then finish() end
    end)
    Run(function() watch(road) end)
  end

  function lesson.OnSkillEnable(skill, panel) ready[skill] = panel end
  function lesson.OnSkillDisable(skill) ready[skill] = nil end
  function lesson.OnClickCircle() touched = true end

  -- Whoever knows all this goes on at once.
  function lesson.DoBattleEnd()
    if road then Stop(road) end
    lesson.Leave()
    for place = BattleShareData.RightFighterCount - 1, 0, -1 do
      BattleShareData.SetFighterUndeadByIdx(1, place, false)
      BattleShareData.SetFighterLifeByIdx(1, place, 0)
    end
  end

  return lesson
end
