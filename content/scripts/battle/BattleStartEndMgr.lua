-- Begins battles with the server and ends them. What is particular to a kind of stage stands in its mode:
--   BattleStartEndMgr.Mode(sceneType, {
--     begin = function(stage) end,                      -- asks the server to begin; raises the event "begun" with its answer
--     fight = function(stage) end,                      -- leads into the battle
--     finish = function(stage, won, stars, scale) end,  -- tells the server how it went; raises the event "ended"
--     back = function(stage, won, left) end,            -- the player is in the city again; left: he gave up
--     begun = ..., ended = ..., home = 0,               -- home: where the way out leads
--     pays = false,                                     -- the beginning takes wind, oil or a try
--     victory = ..., defeat = ..., tells = ...,         -- the pages at the end (0: straight back), and what they are opened with, or a function of won
--   })
-- Whatever a mode leaves out is done as in the chapters.
BattleStartEndMgr = {}
-- The client writes here when a fight is cut short.
StoryPara = {}
local manager = BattleStartEndMgr

-- The latest of the pages that wait for their turn.
local showing

-- Whoever comes back sees the loading picture until the last of his pages is there. Those below it would flash up.
-- Servers also send these scripts to older programs, which cover nothing.
local function coverUntil(page) pcall(function() UIManager.Instance:CoverUntil(page) end) end

-- A page must not be lost because another one is just opening. Without it a battle would have no end.
local function show(page, para)
  local pages = UIManager.Instance
  if not pages:IsRegistered(page) then return end
  coverUntil(page)
  showing = Run(function()
    if not Until(function() return pages:OpenPageWithRet(page, para) end, 60) then BattleShareData.QuitBattle(0) end
  end)
end

-- Pages that are reached from Today, and the tab there: whoever comes back to one of them finds Today below it.
local today = {
  [UIPageIDs.PAGE_ID_SNATCH_FRAGMENT] = 0, [UIPageIDs.PAGE_ID_TREASURE_PLAY_CHOOSE_DUNGEON] = 0,
  [UIPageIDs.PAGE_ID_WORLD_EXPLORE] = 0, [UIPageIDs.PAGE_ID_SEA_BATTLE_ACTIVITY] = 0,
  [UIPageIDs.PAGE_ID_EXPEDITION_CHOOSE_BATTLEFIELD] = 1, [UIPageIDs.PAGE_ID_EXPEDITION_CHOOSE_SHIP] = 1,
  [UIPageIDs.PAGE_ID_EXPEDITION_END_SCENE] = 1,
  [UIPageIDs.PAGE_ID_CROSS_SERVICE_RESOURCE_CHOOSE_DIFFICULTY] = 1, [UIPageIDs.PAGE_ID_CROSS_SERVICE_RESOURCE_SEA] = 1,
}
local function comeBackTo(page, para)
  local tab = today[page]
  -- The player's own loft stands in the harbour.
  if page == UIPageIDs.PAGE_ID_ARENA_MAIN and Player().IsInGreatLoft then tab = 1 end
  if tab then show(UIPageIDs.PAGE_ID_DAILY_ACTIVITY, { tabIndex = tab }) end
  show(page, para)
end

-- What comes later than the end of the battle is not watched by the client. If it fails, the player goes home all the same.
local function orHome(steps)
  return function(...)
    local fine, problem = pcall(steps, ...)
    if fine then return end
    BattleShareData.SimpleQuitBattle()
    error(problem, 0)
  end
end

local firstStage = 1000101
-- The stage that is fought, if it had been won before: whoever repeats it finds it chosen when he comes back.
local repeated

local chapters = {
  begun = GameEventIDs.EID_BATTLE_START_DUNGEON,
  ended = GameEventIDs.EID_BATTLE_END_DUNGEON,
  begin = function(stage)
    -- One that was never ended does not count any more.
    Player().SceneMgr.StartedBattle = false
    stage:RequestStartDungeon()
  end,
  fight = function(stage)
    -- Whoever has learnt to fight with another captain may leave the first battle. A newcomer would take it for the way on.
    BattleShareData.ForceSkipFirstBattle = stage.Id == firstStage and stage.HasPassed == 0
      and GameMgr.Instance:CheckGameNoticeReadState("knows_fights")
    repeated = stage.HasPassed > 0 and stage.Id or nil
    BattleShareData.LoadAndStart()
  end,
  finish = function(stage, won, stars, scale)
    -- A stage asks one thing at a time, and an end must not be lost.
    Run(orHome(function()
      Until(function() return not stage.IsRequesting end)
      local result = won and 1 or 0
      if SceneData.IsActive(stage.Type) then stage:RequestEndResourceDungeon(stars, result, scale) else stage:RequestEndDungeon(stars, result) end
    end))
  end,
  back = function(stage, won, left)
    show(UIPageIDs.PAGE_ID_DUNGEON_SCENE, { showState = true, fromBattle = 1, battleresult = won and 1 or 0, left = left and 1 or 0,
      dungeonID = stage.Id, curDungeon = repeated })
  end,
  victory = UIPageIDs.PAGE_ID_BATTLEVICTORYPAGE,
  defeat = UIPageIDs.PAGE_ID_BATTLELOSTPAGE,
  home = 0,
}
chapters.__index = chapters
local modes = {}

function manager.Mode(sceneType, mode) modes[sceneType] = setmetatable(mode, chapters) end

-- The day's short fights: a boss for some seconds. Today leads back to their page.
for sceneType, name in pairs({ [3] = "GoldResourceScene", [11] = "ExpResourceScene", [20] = "MagicClashScene", [21] = "GoldClashScene" }) do
  local function mode() return Player().SceneMgr[name] end
  manager.Mode(sceneType, {
    begin = function() mode():RequestEnterBattle() end,
    finish = function(_, won) mode():RequestEndDungeon(won) end,
    back = function() show(UIPageIDs.PAGE_ID_DAILY_ACTIVITY, { fromBattle = 1 }) end,
    victory = UIPageIDs.PAGE_ID_RESOURCE_DUNGEON_VICTORY,
    tells = { sceneType = sceneType },
  })
end

-- The lofts begin their fights themselves, while two captains face each other.
manager.Mode(9, {
  finish = function(_, won) Player().LoftMgr:RequestEnd(won) end,
  back = function() comeBackTo(UIPageIDs.PAGE_ID_ARENA_MAIN, { fromBattle = 1 }) end,
})

-- A room behind one of the four doors; it begins and ends as a chapter does. The door opens on the stairs.
manager.Mode(5, { back = function(stage)
  show(UIPageIDs.PID_TOWER_LEVEL_PAGE)
  show(UIPageIDs.PAGE_ID_CHALLENGE, { floor = stage.ScreenId % 100 - 1 })
end })

-- The Far Islands.
manager.Mode(15, {
  begun = GameEventIDs.EID_THE_WORLD_OF_ADVENTURE_START_DUNGEON,
  begin = function() GameMgr.Instance:RequestStartDungeon(15) end,
  finish = function(_, won) GameMgr.Instance:RequestEndDungeon(15, won and 1 or 0) end,
  back = function() show(UIPageIDs.PAGE_ID_DAILY_ACTIVITY, { fromBattle = 1 }) end,
  victory = UIPageIDs.PAGE_ID_ADVENTURE_VICTORY,
  tells = { sceneType = 15 },
})

-- A landing of the Thousand Steps.
manager.Mode(6, {
  begun = GameEventIDs.EID_BATTLE_START_TOWER,
  ended = GameEventIDs.EID_BATTLE_END_TOWER,
  pays = true,
  begin = function() Player().TowerMgr:RequestStartTower() end,
  finish = function(_, won, stars) Player().TowerMgr:RequestEndTower(stars, won and 1 or 0) end,
  back = function() show(UIPageIDs.PID_TOWER_LEVEL_PAGE) end,
})

-- A fight for a part of a gem. Its scene is one of the tower's kind.
local snatch = setmetatable({
  begun = GameEventIDs.EID_GEM_START_SNATCH,
  ended = GameEventIDs.EID_GEM_END_SNATCH,
  begin = function() Player().SnatchMgr:RequestStartSnatch() end,
  finish = function(_, won) Player().SnatchMgr:RequestEndSnatch(won and 1 or 0) end,
  back = function() comeBackTo(UIPageIDs.PAGE_ID_SNATCH_FRAGMENT, { framementId = Player().SnatchMgr.CurFragment, frombattle = 1 }) end,
  victory = UIPageIDs.PAGE_ID_SEARCH_REWARD,
}, chapters)
local snatchScene = 60004

-- The expedition: its fights begin with the lives that are left. A skipped one is over at once, and nobody has gone anywhere.
local function sea() return Player().ExpeditionMgr.CurrentBattleField end
manager.Mode(18, {
  begun = GameEventIDs.EID_EXPEDITION_START_DUNGEON, ended = GameEventIDs.EID_EXPEDITION_END_DUNGEON,
  begin = function() sea().CurrentDungeonItem:RequestEnterBattle() end,
  fight = function() if not Player().ExpeditionMgr:EnterFight() then manager:Initialize() end end,
  finish = function(_, won) Player().ExpeditionMgr:EndFight(won) end,
  back = function()
    local page = sea().IsWon and UIPageIDs.PAGE_ID_EXPEDITION_END_SCENE or UIPageIDs.PAGE_ID_EXPEDITION_CHOOSE_SHIP
    -- Where a sea is chosen, one that has closed meanwhile would give way to another. Older programs can't tell.
    local fine, open = pcall(function() return sea().IsOpen end)
    if not fine or not open then comeBackTo(page) return end
    comeBackTo(UIPageIDs.PAGE_ID_EXPEDITION_CHOOSE_BATTLEFIELD)
    show(page)
  end,
  victory = UIPageIDs.PAGE_ID_SAILING_BATTLE_END, defeat = UIPageIDs.PAGE_ID_SAILING_BATTLE_END,
  tells = function(won) return { isWin = won and 1 or 0 } end,
})

-- Ships of the Great Freight: the fight is decided when both crews meet, and shown to whoever wants to see it.
local function freight() return Player().CrossServiceResourceMgr end
manager.Mode(19, {
  pays = true,
  begin = function() freight():RequestEnterBattle() end,
  fight = function() if not freight():EnterFight() then manager:Initialize() end end,
  finish = function(_, won) freight():RequestEndBattle(won and 1 or 0, nil) end,
  back = function()
    -- Whoever has a ship out has no crate to choose.
    local fine, sails = pcall(function() return freight().IsSailing end)
    if not fine or sails then comeBackTo(UIPageIDs.PAGE_ID_CROSS_SERVICE_RESOURCE_SEA) return end
    comeBackTo(UIPageIDs.PAGE_ID_CROSS_SERVICE_RESOURCE_CHOOSE_DIFFICULTY)
    show(UIPageIDs.PAGE_ID_CROSS_SERVICE_RESOURCE_SEA)
  end,
})

-- A sail on the board of sea cards, which lies on the Blank Chart. Fights on the chart itself begin and end without the scripts.
local function cards() return Player().Explore end
manager.Mode(7, {
  begin = function() cards():RequestStartFight() end,
  fight = function() cards():EnterFight() end,
  finish = function(_, won) cards():RequestEndFight(won and 1 or 0) end,
  back = function()
    comeBackTo(UIPageIDs.PAGE_ID_WORLD_EXPLORE)
    show(UIPageIDs.PAGE_ID_EXPLORE)
  end,
})

-- The Sunken Hall: whoever sits there belongs to the whole guild. At any moment the player may lose his chair; the harbour tells him.
local function guild() return Player().GuildMgr.CurGuildItem end
local function answer(event, code) EventMgr.Instance:DispatchEvent(CoreEvent(event, code)) end
local noGuild = 185
manager.Mode(16, {
  begun = GameEventIDs.EID_GUILD_DUNGEON_START, ended = GameEventIDs.EID_GUILD_DUNGEON_END,
  pays = true,
  begin = function() if guild() then guild():RequestStartGuildDungeon() else answer(GameEventIDs.EID_GUILD_DUNGEON_START, noGuild) end end,
  fight = function() if guild() then guild():EnterHall() else manager:Initialize() end end,
  finish = function(_, won)
    if guild() then guild():RequestEndGuildDungeon(won and 1 or 0) else answer(GameEventIDs.EID_GUILD_DUNGEON_END, 0) end
  end,
  back = function()
    if not guild() then return end
    show(UIPageIDs.PAGE_ID_GUILD_INSTANCE_GO, { ID = guild().CurrentSceneID, Type = guild().CurrentSceneType, fromBattle = 1 })
  end,
  victory = 0, defeat = 0,
})

-- A cave of the Dark Isles, or the odd door behind them.
local function isles() return Player().SceneMgr.TreasurePlaySceneMgr end
manager.Mode(12, {
  pays = true,
  begin = function() isles():RequestTreasurePlayEnterBattle() end,
  finish = function(_, won) isles():RequestTreasurePlayEndDungeon(won and 1 or 0) end,
  back = function() comeBackTo(UIPageIDs.PAGE_ID_TREASURE_PLAY_CHOOSE_DUNGEON, { open_from_battle = true }) end,
})

-- Two boats of the Regatta.
manager.Mode(8, {
  ended = GameEventIDs.EID_GUILD_BATTLE_END,
  fight = function() Player().GuildBattleData:MeetRivals() end,
  finish = function(_, won) Player().GuildBattleData:RequestEndBattle(won and 1 or 0) end,
  back = function() show(UIPageIDs.PAGE_GUILD_BATTLE_FIGHT, nil) end,
  victory = UIPageIDs.PAGE_ID_GUILDBATTLE_RESULT, defeat = UIPageIDs.PAGE_ID_GUILDBATTLE_RESULT,
  tells = function(won) return { result = won and 1 or 0 } end,
})

-- The stage at which the player stands, and its mode.
local function current()
  local scene = Player().SceneMgr.CurSceneItem
  if scene and scene.Id == snatchScene then return scene.CurrentDungeon, snatch end
  return scene and scene.CurrentDungeon, scene and modes[scene.Type] or chapters
end

-- Hears an event once, and gives what calls it off.
local function once(event, call)
  local ref
  local function stop()
    if ref then EventMgr.Instance:RemoveListener(event, ref) end
    ref = nil
  end
  ref = EventMgr.Instance:AddListener(event, {}, function(_, e)
    stop()
    call(e.Code)
  end)
  return stop
end

-- A start is forgotten when the connection changes. An end is not, nor a start that was paid: it comes when the line is back.
local forget, paid
function manager:ResetBattleStartState()
  if forget and not paid then forget() end
end

-- What is fought, or was a moment ago: { mode, stage, won, stopWaiting }.
local fight

function manager:Initialize()
  if forget then forget() end
  fight = nil
end

-- A trial: it is fought where the player stands, and only he learns how it went. Whoever asks for it names the page behind it.
local trial = setmetatable({ fight = function() Player().BattleStartEndMgr:EnterTrial() end }, chapters)
local trying = false
function manager:RequestStartArenaTest() trying = true end

local function enter(stage, mode)
  if trying then mode, trying = trial, false end
  fight = { mode = mode, stage = stage, won = false }
  mode.fight(stage)
end

function manager:StartBattle()
  local stage, mode = current()
  if not stage then return end
  if forget then forget() end
  local scene, pages = Player().SceneMgr.CurSceneItem, UIManager.Instance
  local page = pages.CurrentPage and pages.CurrentPage.PageID
  paid = mode.pays
  forget = once(mode.begun, function(code)
    if code ~= 0 then UIManager.Instance:DealServerErrorMessage(code)
    -- Whoever has gone back meanwhile isn't called away from something else, unless he has paid.
    elseif paid or not page or pages:FindPage(page) then
      -- He meets those whom he has chosen, whatever he has looked at since.
      Player().SceneMgr.CurSceneItem, scene.CurrentDungeon = scene, stage
      enter(stage, mode)
    end
  end)
  mode.begin(stage)
end

function manager:EnterBattleField() enter(current()) end

function manager.LeaveBattleField(self, won, stars, scale)
  if not fight then
    local stage, mode = current()
    fight = { mode = mode, stage = stage, won = false }
  end
  local ended = fight
  if ended.mode == trial then show(UIPageIDs.PAGE_ID_SIMPLE_BATTLE_END, { result = won }) return end
  -- The heroes cheer until the answer is there, however late it is.
  local pages = UIManager.Instance
  local spinner = pages:PopupAnimLoading()
  local stop = once(ended.mode.ended, orHome(function(code)
    ended.stopWaiting()
    if code ~= 0 then UIManager.Instance:DealServerErrorMessage(code) end
    -- What the server does not accept is no victory. It is no defeat either: the player has read why, and goes back.
    ended.won = won and code == 0
    local page = ended.won and ended.mode.victory or won and 0 or ended.mode.defeat
    -- Some modes tell the end on their own page.
    local tells = ended.mode.tells
    if type(tells) == "function" then tells = tells(ended.won) end
    if page == 0 then manager:Quit() else show(page, tells) end
  end))
  function ended.stopWaiting()
    stop()
    pages:CleanAnimLoading(spinner)
  end
  ended.mode.finish(ended.stage, won, stars, scale)
end

-- The player does not stay for the end.
function manager:TellEnd(won)
  if fight and fight.mode ~= trial then fight.mode.finish(fight.stage, won, 0, 0) end
end

-- The player gives up.
function manager:AbortBattle()
  if fight then fight.left = true end
  self:TellEnd(false)
  self:Quit()
end

function manager:Quit()
  BattleShareData.QuitBattle(fight and fight.mode.home or 0)
  Run(function()
    Until(function() return not BattleShareData.IsInBattle end, 60)
    EventMgr.Instance:DispatchEvent(CoreEvent(GameEventIDs.EID_EXIT_BATTLE_OK, 0))
  end)
end

-- Whoever has watched a skipped fight again comes back to the sea on which it was.
local seas = { [4] = 18, [5] = 19 }

-- What a player has chosen after a defeat lies over the page from which he went to fight. Some of these pages open it themselves.
local function openChosen(page)
  coverUntil(page)
  Run(function()
    Until(function() return UIManager.Instance.ExistPage end, 10)
    Wait(1)
    if Player().EndBattlePopPage ~= page then return end
    Player().EndBattlePopPage = 0
    show(page)
  end)
end

-- Broadside begins and ends its duels and boardings without the scripts.
local broadside = { [SceneTypes.SCENE_TYPE_SEA_BATTLE] = true, [SceneTypes.SCENE_TYPE_SEA_BATTLE_COMBAT] = true }
local letters = UIPageIDs.PAGE_ID_SEA_BATTLE_ACTIVITY

-- The player is in the city; he has come by this way, out of a scene of this type.
function manager:Arrive(way, from)
  local last, chosen = fight, Player().EndBattlePopPage
  fight = nil
  -- An end that was never sent must not take the answer to the next one for its own.
  if last and last.stopWaiting then last.stopWaiting() end
  if last and last.mode ~= trial then
    last.mode.back(last.stage, last.won, last.left)
    if chosen > 0 then openChosen(chosen) end
  elseif broadside[from] and chosen > 0 and chosen ~= letters then
    comeBackTo(letters)
    openChosen(chosen)
  else
    Player().EndBattlePopPage = 0
    if chosen > 0 then comeBackTo(chosen) elseif seas[way] and not last then modes[seas[way]].back() end
  end
  -- A new level lies on top of the pages to which he comes back.
  Run(function()
    Until(function() return not Runs(showing) end, 60)
    Player():TellLevelUp()
  end)
end

function manager:QuitToMainScene(place)
  if BattleShareData.IsInBattle then BattleShareData.QuitBattle(place or 1) else Loading.Open(place or 1) end
end

-- Into the battle. It opens its own screen as soon as everybody is dressed.
Loading.Road(10, function(loading)
  local way, stage = loading.page.OpenPara, current()
  if way.loading_text then
    loading:Show("Lbl_Loading")
    loading:Text("Lbl_Loading", T(way.loading_text))
  end
  loading:Place(way.loading_img, stage and stage.Name or "")
  loading:Progress(0.4)
  Stage.Leave()
  local there = false
  ResMgr.Instance:LoadLevelAsync(BattleShareData.battle_scene_entry, Loading, function() there = true end)
  Until(function() return there end)
  loading:Progress(0.9)
end)

-- Two ships meet on open water. Who fights whom is settled already; the duel opens its own screen.
Loading.Road(3, function(loading)
  loading:Progress(0.3)
  loading:Place("seabattle", T("PLACE_OPEN_SEA"))
  Stage.Leave()
  local there = false
  ResMgr.Instance:LoadLevelAsync("map_scene/" .. BattleShareData.sea_battle_scene_entry, BattleShareData.sea_battle_scene_entry, Loading, function() there = true end)
  Until(function() return there end)
  loading:Progress(0.8)
  if not SeaBattleCtrl.Begin() then Loading.Open(1) end
end)
