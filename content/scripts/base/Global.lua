-- What all scripts share.
require "texts/en"

-- Pictures of activities by their key: each path of a template with the picture that it shows.
LuaActivityBg = { SEVENDAY_ACTIVITY_ATLAS = "res/atlas_sevenday" }
for week, quay in pairs { SEVENDAY = "quay_1", THIRD_WEEK = "quay_3", FOURTH_WEEK = "quay_4" } do
  LuaActivityBg[week .. "_ACTIVITY_BG_PATH_1"] = "ImgFrame/GrpScene/ImgScene"
  LuaActivityBg[week .. "_ACTIVITY_BG_NAME_1"] = quay
end

-- Pages that the scripts have beside those of the system.
LuaPageIDs = {
  LOGIN_SCREEN = 500, LOADING_SCREEN = 603, TASKS = 616, GUILD_BADGE = 654, COMIC = 5002, OPERATORS = 5004, SECOND_DAY = 5033, PID_ARENA_START_FIGHT_PAGE = 5040,
  PID_GUILD_FIGHT_NEW = UIPageIDs.PAGE_GUILD_BATTLE_FIGHT,
}

-- A text by its key, with {0}, {1} replaced.
function T(key, ...)
  local text = LuaTips[key] or key
  local values = { ... }
  return (text:gsub("{(%d)}", function(place) return tostring(values[place + 1] or "") end))
end

-- Seconds for words that go by themselves: a child that reads slowly manages twelve letters in one.
function ReadingTime(words) return #words / 12 end

function Toast(key, ...) UIManager.Instance:MessagePopUp(T(key, ...)) end

function Player() return GameMgr.Instance.LocalPlayerInfo end

-- Runs steps over several frames; they wait with Wait(seconds) or Until(condition, seconds at most).
local running, stopped = {}, setmetatable({}, { __mode = "k" })

function Run(steps)
  local road = coroutine.create(steps)
  running[#running + 1] = road
  return road
end

function Stop(road)
  stopped[road] = true
  for i = #running, 1, -1 do if running[i] == road then table.remove(running, i) end end
end

-- Whether it is still under way: not when it has come to its end, failed, or ended with the session.
function Runs(road) return road ~= nil and not stopped[road] end

function StopAll() while running[1] do Stop(running[1]) end end

local now = 0

-- Gives the seconds that have passed; without a time it waits one frame.
function Wait(seconds)
  local began = now
  repeat coroutine.yield() until now >= began + (seconds or 0)
  return now - began
end

-- False when it has taken too long.
function Until(condition, most)
  local due = now + (most or 15)
  while not condition() do
    if now >= due then return false end
    coroutine.yield()
  end
  return true
end

function StepRoutines(seconds)
  now = now + seconds
  for _, road in ipairs({ table.unpack(running) }) do
    if not stopped[road] then
      local fine, problem = coroutine.resume(road)
      if not fine then Log.e(tostring(problem)) end
      if coroutine.status(road) == "dead" then Stop(road) end
    end
  end
end
