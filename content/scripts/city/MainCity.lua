-- Candlehythe, the main city: the harbour as a scene, and the buttons over it.
local harbour = require "city/Harbour"
local doors = require "city/Doors"

MainCity = Page.New()
MainCity:Register(UIPageIDs.PAGE_ID_MAINSCREEN, "ui/city:MainCityUIScreen", true)

local patience = 15
local settled

function MainCity.Enter() Loading.Open("city") end

-- The session ends.
function MainCity.Leave() MainCity.Instance, settled = nil, false end

-- What the game has to know of the player, once in each session.
local function settle(loading)
  if settled then return end
  local lists, tables = false, false
  loading:On(GameEventIDs.EID_SYNC_SERVER_DATA_READY, function() lists = true end)
  loading:On(GameEventIDs.EID_Data_AllConfigLoaded, function() tables = true end)
  GameMgr.Instance:Run(DataMgr.Instance:LoadCurrentServerConfig())
  Player():RequestSyncServerData()
  settled = Until(function() return lists and tables end, patience)
end

-- The harbour shows how far he has come.
local function charted()
  local scenes = Player().SceneMgr
  if not scenes:IsGotSceneList(1) then scenes:RequestSceneList(1) end
  return scenes:IsGotSceneList(1)
end

-- The flagship lies at the quay; until there is one, the ship that Greta is mending.
local greta = harbour.ships[1][1]
local function moor()
  local ship = Player().Ship.ActiveShip
  local name = ship and ship.ModelName or greta
  Stage.Moor(harbour.ships[1], name, harbour.sizes[name] or 0.8)
end

local function arrive(loading)
  loading:Place("maincity", T("PLACE_CITY"))
  loading:Progress(0.3)
  settle(loading)
  -- The answer comes while the harbour is built.
  charted()
  loading:Progress(0.6)
  GameMgr.Instance:DoSomethingBeforeToMainScene(false)
  local there = false
  moor()
  Stage.Open("maincity", harbour.ships, function() there = true end)
  Until(function() return there and charted() end, patience)
  GameMgr.Instance:InitMainCity()
  loading:Progress(1)
  Until(function() return loading.shown >= 1 end, 0.3)
  loading:Lead(Workshop.Home)
  BattleStartEndMgr:Arrive(loading.page.OpenPara.to, loading.page.OpenPara.from)
end
Loading.Road("city", arrive)
-- The ways out of battles name the city 1 and the map 2.
Loading.Road(1, arrive)
Loading.Road(2, arrive)

-- The function behind which a page lies, and where the captain waits meanwhile.
local gates, parts = {}, {}
for path, door in pairs(doors) do
  gates[door[1]] = door[3]
  local house = path:match("^GrpBuilding/Btn(.+)$")
  if house then parts[door[1]] = harbour.parts[house] end
end

local function open(page)
  local gate = gates[page]
  return UIManager.Instance:IsRegistered(page) and (not gate or UIManager.Instance:CheckFunction(gate))
end

-- Dots that tell what could be better. Whoever has looked, and leaves it as it is, isn't told again.
local hints = {
  [UIPageIDs.PID_EQUIP_DETAIL] = ERedPointIDs.ERD_EQUIP_TOP, [UIPageIDs.PAGE_ID_DUNGEON_SELECT_TEAM] = ERedPointIDs.ERD_TEAM_TOP,
  [UIPageIDs.PID_SHIP_DETAIL] = ERedPointIDs.ERD_MAIN_CITY_BUILDING_SHIPYARD,
}
local entered

-- The chapters are opened where the captain stands. A closed door says when it opens.
function MainCity.Go(page, with)
  local gate = gates[page]
  if gate and not UIManager.Instance:CheckFunction(gate) then
    UIManager.Instance:MessagePopUp(Player().FunctionOpen:FunctionUnLockDesWithFun(gate))
  elseif page == UIPageIDs.PAGE_ID_DUNGEON_SCENE then Sail()
  -- One door for all that the days aboard bring.
  elseif page == UIPageIDs.PAGE_ID_SIGN_IN then UIManager.Instance:OpenPage(Calendar.Page(), nil)
  elseif not UIManager.Instance:IsRegistered(page) then Toast("CITY_DOOR_SHUT")
  else
    entered = page
    UIManager.Instance:OpenPage(page, with)
    HarbourWalkers.Call(parts[page] or 0)
  end
end

function MainCity:Init()
  -- Pages that hide the scene hide this place too.
  self.place = UIManager.Instance.UIRoot:Find("UIMainScreen")
  -- The mark that each door shows.
  self.news = {}
  self:Root():SetParent(self.place, false)
  for path, door in pairs(doors) do
    self:OnClick(path, function()
      -- The market, say, has two.
      for other, same in pairs(doors) do if same[1] == door[1] then StoryTeller.Instance:Found(self.root, other) end end
      MainCity.Go(door[1], door[5])
    end)
  end
  self:On(GameEventIDs.EID_UI_REFRESH, function() self:Refresh() end)
  self:On(GameEventIDs.EID_BACKTOSCREEN, function()
    self.place.Active = true
    for door, hint in pairs(hints) do RedPointMgr.Instance:See(hint, door == entered) end
    entered = nil
    self:Refresh()
    self:Welcome()
  end)
  for _, news in ipairs { GameEventIDs.EID_BATTLE_SCENE_INFO, GameEventIDs.EID_SERVER_TIME_NOTIFY, GameEventIDs.EID_TASK_LIST_INFO } do
    self:On(news, function() self:Refresh() end)
  end
  self:OnClick("GrpBuilding/BtnFestival", function() FestivalNews.Read(self:Node("GrpBuilding/BtnFestival")) end)
  self:On(GameEventIDs.EID_MAP_ELEMENT_CLICK, function(e)
    local door = doors["GrpBuilding/Btn" .. (harbour.houses[e.Data] or "")]
    if door and not UIManager.Instance.ExistPage then MainCity.Go(door[1]) end
  end)
  self:OnClick("GrpNext", function() if self.step then MainCity.Go(self.step.Page) end end)
  for _, talk in ipairs { GameEventIDs.EID_CHAT_NEW_WORLD_CHAT, GameEventIDs.EID_CHAT_NEW_GUILD_CHAT,
    GameEventIDs.EID_CHAT_REMVOE_PRIVATE_PLAYER, GameEventIDs.EID_CLOSE_GUILD } do self:On(talk, function() self:Hear() end) end
  self:Hear()
end

-- The last that was said aloud stays on the dock, also after a fight.
function MainCity:Hear()
  local said = ChatDataMgr.Overheard
  -- Older programs say nothing while nobody else does.
  if said == "" then said = KeywordsMgr.T("CHAT_HARBOUR_QUIET") end
  self:Get("Dock/BtnChat/LblChat", "UITextHref"):SetText((said:gsub("size=%d+", "size=18")))
end

local function festivity()
  local now = DataTableMgr.Instance:GetCurrentFestivalEntry()
  return now and now.Name
end

-- Of several marks, the first that is lit. Its dot stands where that of the first one does.
local function news(marks)
  if type(marks) ~= "table" then return marks, marks end
  for _, id in ipairs(marks) do if RedPointMgr.Instance:CheckRedPointStatus(id) then return id, marks[1] end end
  return marks[1], marks[1]
end

-- Rooms also close while somebody stands in the harbour, festivals begin, and another mark of a door lights.
local function changed(self)
  if self.festival ~= festivity() then return true end
  for path, door in pairs(doors) do
    local node = door[4] and self:Node(path)
    if node and node.Active ~= door[4]() then return true end
    if self.news[path] and self.news[path] ~= news(door[2]) then return true end
  end
end

function MainCity:Watch()
  self.watch = self.watch or Run(function()
    while true do
      Wait(5)
      if self.place.Active and changed(self) then self:Refresh() end
      if self.place.Active and SecondDay.Waits() then self:Welcome() end
    end
  end)
end

function MainCity:Fill()
  MainCity.Instance = self
  -- One thing is pointed out in each visit.
  self.pointed = false
  self.isMainCity = true
  self.place.Active = true
  HarbourLife.Open()
  -- Whoever lends the captain a face isn't there twice.
  local people, faces = {}, {}
  for _, person in ipairs(harbour.people) do
    local here = person[8] ~= "aboard" or Player().FellowInventory:GetFellow(person[1])
    if here and person[1] ~= Player().PortraitIconID then people[#people + 1], faces[#faces + 1] = person, person[1] end
  end
  self.standing = {}
  Stage.Bring(people, function(person, who)
    if not IsValid(self.root) then return end
    StoryTeller.Instance:Introduce(person, who, self.root)
    self.standing[who] = person
  end)
  HarbourWalkers.Open(self.root, faces)
  LuaMethodTrans.Instance:GetLotteryStatus()
  Player().FellowInventory:RequestSkillPointStatus()
  Player().GemMgr:Learn()
  LuaMethodTrans.Instance:GetActivityLotteryStatus()
  LuaMethodTrans.Instance:GetMonthCardStatus()
  LuaMethodTrans.Instance:GetXiaoWoStatus()
  -- A chest of the day may still be closed since the last visit.
  if not TaskMgr.Instance.TaskBoxDic then TaskMgr.Instance:RequestGetTaskScoreState() end
  MusicMgr.Instance:PlayBGMusic("Music_Maincity")
  self:Refresh()
  self:Watch()
  self:Welcome()
end

-- News that came in a fight or at sea.
local function missed()
  local player = Player()
  -- Whoever has been to the mailbox since knows it.
  if player.HasUnNoticedNewMail and player.Mail.HasNewMail then Toast("MSG_DISPATCH_NEW_MAIL") end
  if player.HasUnNoticedGuildInfo ~= "" then UIManager.Instance:MessagePopUp(player.HasUnNoticedGuildInfo) end
  player.HasUnNoticedNewMail, player.HasUnNoticedGuildInfo = false, ""
end

-- Whoever comes home hears what has opened meanwhile, once nothing else is on its way.
function MainCity:Welcome()
  if Runs(self.welcome) then return end
  self.welcome = Run(function()
    local quiet = 0
    -- Other pages open one after the other.
    while quiet < 0.6 do
      local waited = Wait()
      quiet = (UIManager.Instance.ExistPage or Runs(WorldMap.sailing)) and 0 or quiet + waited
    end
    self.welcome = nil
    if MainCity.Instance ~= self or not self.place.Active then return end
    missed()
    -- What has opened is told when she has been heard.
    if SecondDay.Greet() then return end
    if not Ladder.Announce() and not self.pointed then self.pointed = StoryTeller.Instance:Hint(self.root) end
    Player().CrossServiceResourceMgr:TellNews()
  end)
end

-- Below this level the names of shut houses aren't seen; whoever touches one hears when it opens.
local newcomer = 4

-- A door that is shut stands in grey with a lock; some are there for a few days only.
local function mark(self, path, door)
  local node = self:Node(path)
  if node and door[4] then node.Active = door[4]() end
  local lock = node and node:Find("Lock")
  if lock then
    local shut = not open(door[1])
    lock.Active = shut
    node:Find("ImgIcon"):Get("Picture").Grey = shut
    local name = node:Get("Group")
    if name then name.Alpha = shut and Player().Level < newcomer and 0 or 1 end
    if shut then return end
  end
  if not door[2] then return end
  if hints[door[1]] then RedPointMgr.Instance:AddNews(node, door[2])
  else
    local id, place = news(door[2])
    self.news[path] = id
    RedPointMgr.Instance:AddRedPoint(node, node, id, place, 0)
  end
end

-- What to do now, and what opens next.
function MainCity:Advise()
  self.step = NextStep.Find()
  self:Show("GrpNext", self.step ~= nil)
  if not self.step then return end
  UIUtility.SyncSetImage(self:Get("GrpNext/ImgIcon", "Picture"), "symbols", self.step.Icon)
  self:Text("GrpNext/LblStep", self.step.Text)
  self:Text("GrpNext/LblOpens", Ladder.Next())
end

-- A stall on the quay, as long as a festival lasts. Whoever asks there hears which stages drop more today.
function MainCity:Celebrate()
  local festival = DataTableMgr.Instance:GetCurrentFestivalEntry()
  local shown = festival ~= nil and UIManager.Instance:CheckFunction(FunctionID.EliteDungeon)
  self.festival = festivity()
  -- Servers also send these scripts to older programs, whose harbour isn't decorated anew.
  pcall(function() HarbourLife.Decorate() end)
  self:Show("GrpBuilding/BtnFestival", shown)
  if not shown then return end
  self:Text("GrpBuilding/BtnFestival/Text", festival.Name)
  UIUtility.SyncSetImage(self:Get("GrpBuilding/BtnFestival/ImgIcon", "Picture"), "symbols", festival.EntryIcon)
  RedPointMgr.Instance:AddRedPoint(self:Node("GrpBuilding/BtnFestival"), ERedPointIDs.ERD_EMBED_ACTIVITY_TOP)
end

function MainCity:Refresh()
  local player = Player()
  moor()
  self:Text("GrpPlayer/LblName", player.NickName)
  UIUtility.FillPlayerIcon(player.PortraitIconID, self:Get("GrpPlayer/Head/ImgHead", "Picture"))
  UIUtility.FillPlayerFrame(player.PortraitFrameIconID, self:Get("GrpPlayer/Head/ImgFrame", "Picture"))
  -- Whose face the captain takes while he is here leaves the quay to him.
  local double = self.standing and self.standing[player.PortraitIconID]
  if IsValid(double) then double:Destroy() end
  self:Text("GrpPlayer/LblPower", self.page:GetNumString(player.FightPower))
  self:Text("GrpPlayer/Level/LblLevel", player.Level)
  self:Get("GrpPlayer/BarExp", "Slider").Value = player.MaxExp > 0 and player.CurrentExp / player.MaxExp or 1
  self:Text("GrpCurrency/Wind/LblNumber", player.ShowStamina)
  self:Text("GrpCurrency/Gulls/LblNumber", self.page:GetMoneyText(player.Gold))
  self:Text("GrpCurrency/Glints/LblNumber", self.page:GetMoneyText(player.Credit))
  for path, door in pairs(doors) do mark(self, path, door) end
  self:Celebrate()
  self:Advise()
end

function MainCity:OnEnd()
  if self.welcome then Stop(self.welcome) end
  if self.watch then Stop(self.watch) end
  if IsValid(self.root) then self.root:Destroy() end
  if IsValid(self.place) then self.place.Active = false end
  if MainCity.Instance == self then MainCity.Instance = nil end
end
