-- Where the game hands over to the scripts.
require "base/Page"
require "data/Features"
require "data/SkillMgr"
require "data/AllianceTableMgr"
require "base/Loading"
require "base/Stage"
require "login/Login"
require "login/Captain"
require "story/Comic"
require "login/Operators"
require "city/MainCity"
require "city/News"
require "city/SecondDay"
require "city/Chalkboard"
require "city/Seas"
require "city/GuildBadge"
require "wmap/WorldMap"
require "battle/BattleStartEndMgr"
require "battle/FaceOff"

function Main()
  local game = GameMgr.Instance
  game:InitCacheResPoolMgr()
  game:InitChatMgr()
  game:BindLua()
  ResMgr.Instance:LoadGameObjectAsset("ui/commprefab", "TouchMarks", function(marks) if marks then marks:SetParent(UIManager.Instance.UIRoot, false) end end)
  -- What is free once a day hears of the new one from here.
  EventMgr.Instance:AddListener(GameEventIDs.EID_SERVER_TIME_NOTIFY, {}, function() EventMgr.Instance:DispatchEvent(CoreEvent(GameEventIDs.EID_00_00_TIME_NOTIFY, 0)) end)
  News.Start()
  Login.Start()
end

function Update(seconds, real) StepRoutines(seconds) end
function FixedUpdate(seconds) end
function OnLevelWasLoaded(scene) end

-- The session has ended. The login screen opens once the old one is forgotten.
function LuaOnReLogin()
  -- Nobody arrives in the city who is on his way now.
  StopAll()
  News.Forget()
  MainCity.Leave()
  BattleStartEndMgr:Initialize()
  EventMgr.Instance:DispatchEvent(CoreEvent(GameEventIDs.EID_RELOGIN_OK, 0))
  Login.Open()
end
