-- Where the game hands over to the scripts.
require "base/Page"
require "data/Features"
require "data/SkillMgr"
require "base/Loading"
require "base/Stage"
require "login/Login"
require "login/Captain"
require "city/MainCity"
require "city/Chalkboard"
require "wmap/WorldMap"
require "battle/BattleStartEndMgr"

function Main()
  local game = GameMgr.Instance
  game:InitCacheResPoolMgr()
  game:InitChatMgr()
  game:BindLua()
  ResMgr.Instance:LoadGameObjectAsset("ui/commprefab", "TouchMarks", function(marks) if marks then marks:SetParent(UIManager.Instance.UIRoot, false) end end)
  Login.Start()
end

function Update(seconds, real) StepRoutines(seconds) end
function FixedUpdate(seconds) end
function OnLevelWasLoaded(scene) end

-- The session has ended. The login screen opens once the old one is forgotten.
function LuaOnReLogin()
  -- Nobody arrives in the city who is on his way now.
  StopAll()
  MainCity.Leave()
  BattleStartEndMgr:Initialize()
  EventMgr.Instance:DispatchEvent(CoreEvent(GameEventIDs.EID_RELOGIN_OK, 0))
  Login.Open()
end
