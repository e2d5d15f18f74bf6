-- The login screen: an account, a harbour, and off. Who has played before and stays signed in sails at once.
Login = Page.New()
Login:Register(LuaPageIDs.LOGIN_SCREEN, "ui/login:LoginUIScreen", true)

local rows, patience = 6, 12
local straight = true
-- The operators are asked once in a run.
local asked = false

function Login.Start()
  Player():Load()
  Login.Open()
end

function Login.Open() UIManager.Instance:OpenScreen(LuaPageIDs.LOGIN_SCREEN, nil) end

function Login:Init()
  -- The key of the game server lies with the pictures of this page.
  GameMgr.Instance:InitSR()
  GameMgr.Instance.IsShowedLogin = true
  self:Text("LblVersion", T("LOGIN_VERSION", Constants.GetFullVersion()))
  self:Get("GrpAccount/InpName", "Field").Text = Player().Name
  self:Get("GrpStay/TogStay", "Toggle").IsOn = Player().StaysSignedIn
  self:OnClick("GrpAccount/BtnLogin", function() self:Enter(false) end)
  for _, field in ipairs { "InpName", "InpPassword" } do
    self:Get("GrpAccount/" .. field, "Field").Entered:Add(function() self:Enter(false) end)
  end
  self:OnClick("GrpAccount/BtnCreate", function() self:Enter(true) end)
  self:OnClick("GrpAccount/BtnGuest", function() self:Busy(true) Player():RegisterFromPlatform("") end)
  self:OnClick("GrpAccount/BtnAgreement", function() UIManager.Instance:OpenPage(UIPageIDs.PAGE_ID_AGREEMENT, nil) end)
  self:OnClick("GrpHarbour/BtnAccount", function() self:ShowAccount() end)
  -- Whoever only looks at the others has still chosen this one.
  self:OnClick("GrpHarbour/BtnMore", function() self:Keep() UIManager.Instance:OpenPage(UIPageIDs.PAGE_ID_SERVER_LIST, nil) end)
  self:OnClick("GrpHarbour/BtnBefore", function() self:Turn(-1) end)
  self:OnClick("GrpHarbour/BtnAfter", function() self:Turn(1) end)
  self:OnClick("BtnSail", function() self:Sail() end)
  for tab, kind in pairs { TabAll = "all", TabMine = "mine", TabNew = "new" } do
    self:OnToggle("GrpHarbour/GrpTab/" .. tab, function(on) if on then self.kind, self.first = kind, 0 self:List() end end)
  end
  for row = 0, rows - 1 do
    self:OnClick("GrpHarbour/List/Harbour" .. row, function() self:Choose(self.shown[row + 1]) end)
  end

  self:On(GameEventIDs.EID_REGISTER, function() Player():LoginFromPlatform(Player().Name, Player().Password, "") end)
  self:On(GameEventIDs.EID_ACCOUNT_LOGIN, function(e) self:LoggedIn(e.Code, e.Text) end)
  self:On(GameEventIDs.EID_GOT_SERVERLIST, function(e) self.listed = e.Code if self.harbour then self:Choose(self.harbour) end end)
  self:On(GameEventIDs.EID_GOT_USERSERVERLIST, function(e) self.known = e.Code end)
  self:On(GameEventIDs.EID_GET_SERVER_NOTICE, function(e) self.told = true Operators.Tell(e.Data) end)
  self:On(GameEventIDs.EID_CHANGE_SERVER, function() if Player().CurServer then self:Choose(Player().CurServer) end end)
  self:On(GameEventIDs.EID_GAMESERVER_LOGIN, function() self.entered = true end)
  -- Whoever does not want to wait chooses another harbour.
  self:On(GameEventIDs.EID_ACCOUNT_LINEUP, function(e) self.queued = true Toast("LOGIN_QUEUE", e.Code) self:Busy(false) end)
  -- The game itself says what was wrong with the connection.
  self:On(GameEventIDs.EID_CONNECTION_EVENT, function(e) if e.Code ~= 0 and self.sailing then self.sailing = false self:Busy(false) end end)
end

-- After a loss, whoever is in the game may come back to it.
function Login.Playing(on) GameMgr.Instance.LoginServer, GameMgr.Instance.GamePlaying = on, on end

function Login:Fill()
  Login.Playing(false)
  MusicMgr.Instance:PlayBGMusic("Music_Login")
  -- Otherwise the first press of all would be heard late.
  pcall(function() MusicMgr.Instance:PreloadUISound({ "click" }) end)
  Stage.Open("login", { { "argument", 8.4, -1, -20, -64, 0.86, { 3.3, 9 } } }, function()
    if IsValid(self.root) then self:Show("Chart", false) end
  end)
  self.kind, self.first, self.shown = "all", 0, {}
  local player = Player()
  if player.Name == "" or player.Password == "" then straight = false self:ShowAccount() return end
  self:Busy(true)
  player:LoginFromPlatform(player.Name, player.Password, "")
end

-- Either a panel is shown, or that something is under way.
function Login:Busy(on)
  -- After the account its harbours are still on their way.
  on = on or self.account and not self.harbour or false
  self.busy = on
  self:Show("LblBusy", on)
  self:Show("GrpAccount", not on and not self.account)
  for _, part in ipairs { "GrpHarbour", "BtnSail", "GrpStay" } do self:Show(part, not on and self.account) end
end

function Login:ShowAccount(problem)
  self.account, self.mayBeAnother = false, true
  self:Text("GrpAccount/LblProblem", problem or "")
  self:Busy(false)
end

function Login:Enter(create)
  local player = Player()
  local name, password = self:Get("GrpAccount/InpName", "Field").Text, self:Get("GrpAccount/InpPassword", "Field").Text
  -- What was copied often brings a blank with it, which nobody sees.
  name = name:match("^%s*(.-)%s*$")
  -- Where the harbour didn't answer, the one who is known here tries again without writing anything.
  if not create and password == "" and name == player.Name then password = player.Password end
  if not name:match("^%w+$") then self:ShowAccount(T("LOGIN_NAME_UNFIT")) return end
  if #password < 4 then self:ShowAccount(T("LOGIN_PASSWORD_SHORT")) return end
  self:Busy(true)
  if not create then player:LoginFromPlatform(name, password, "") return end
  player.Name, player.Password = name, password
  GameMgr.Instance:Run(player:RegisterRequestToOSS(""))
end

-- Why there is no new account comes as a text.
local problems = { [2] = "LOGIN_NO_SERVICE", ["-6"] = "LOGIN_NAME_TAKEN", ["-8"] = "LOGIN_NOT_SAVED", [-5] = "LOGIN_WRONG_PASSWORD" }

function Login:Refused(code, text)
  straight = false
  local problem = problems[code] or problems[text] or "LOGIN_REFUSED"
  self:ShowAccount(T(problem, code))
  if problem == "LOGIN_WRONG_PASSWORD" and Player().IsGuest then self:OfferNewGuest() end
end

-- The device keeps one guest, and nobody else knows his password.
function Login:OfferNewGuest()
  self:Get("GrpAccount/InpName", "Field").Text = Player().Name
  local question = T("LOGIN_GUEST_REFUSED", Player().Name)
  UIManager.Instance:MessageDialog(question, T("LOGIN_GUEST_NEW"), T("BTN_CANCEL"), self, function(_, button)
    if button ~= 1 or not IsValid(self.root) then return end
    self:Busy(true)
    -- Older programs keep one guest for ever.
    if not pcall(function() Player():RegisterNewGuest() end) then self:Busy(false) end
  end)
end

function Login:LoggedIn(code, text)
  if code ~= 0 then self:Refused(code, text) return end
  self.account, self.harbour, self.listed, self.known = true, nil, nil, nil
  -- Nobody sails before his harbours are there again.
  self:Busy(true)
  Player():CleanServersData()
  self.told = asked or not Player().ShowNoticeToday
  asked = true
  Player():NewGetServerUserNoticeInfo()
  Run(function()
    Until(function() return self.listed and (self.listed ~= 0 or self.known) end, patience)
    if not IsValid(self.root) then return end
    if self.listed == 0 then self:FindLast() self:Harbours() end
    if not self.harbour then self:ShowAccount(T("LOGIN_NO_SERVICE")) return end
    -- A notice that was put away for the day isn't told. Then the service's day is all that comes.
    Until(function() return self.told or GameMgr.Instance.OssNoticeServerTime ~= "" end, patience)
    Until(function() return not Operators.Waits() end, math.huge)
    if not IsValid(self.root) then return end
    if straight and self.levels[self.harbour.ServerID] then self:Sail() else self:Busy(false) end
    straight = false
  end)
end

-- There may be more harbours than are asked for at first, and he comes from one of them.
function Login:FindLast()
  local player, page = Player(), 1
  local last = player.CurServer
  while last and not player:GetServerById(last.ServerID) and page * Constants.SERVER_ROWS_PER_PAGE < player.ServerCount do
    page, self.listed = page + 1, nil
    player:NewGetServerList(page)
    Until(function() return self.listed end, patience)
    if self.listed ~= 0 then return end
  end
end

function Login:Harbours()
  local player = Player()
  self.levels = {}
  for _, role in ipairs(player.AllUserInfo) do self.levels[role.SvrInfo.ServerID] = role end
  self:Text("GrpHarbour/LblAccount", player.Name)
  local last = player.CurServer
  -- The address may have changed since the last time.
  local known = last and player:GetServerById(last.ServerID)
  -- Where his own harbour is gone, nobody sails to another one unasked.
  if last and not known then straight = false end
  -- The last one may have been the choice of another account.
  local own = player.AllUserInfo[1]
  if self.mayBeAnother and own and not (known and self.levels[known.ServerID]) then known = own.SvrInfo end
  self:Choose(known or player:GetServer(1, 0))
end

-- What is chosen is in sight.
function Login:Choose(harbour)
  self.harbour = harbour
  for place, other in ipairs(self:All()) do
    if other.ServerID == harbour.ServerID then self.first = (place - 1) // rows * rows end
  end
  self:List()
end

function Login:Turn(by) self.first = self.first + by * rows self:List() end

function Login:All()
  local all, player = {}, Player()
  -- He may come from further on than anybody has looked.
  if self.kind == "all" and not player:GetServerById(self.harbour.ServerID) then all[1] = self.harbour end
  for _, page in pairs(player.AllServerList) do
    for _, harbour in ipairs(page) do
      if self.kind == "all" or self.kind == "new" and harbour.ServerNew or self.kind == "mine" and self.levels[harbour.ServerID] then all[#all + 1] = harbour end
    end
  end
  return all
end

function Login:List()
  if not self.harbour then return end
  local all = self:All()
  self:Show("GrpHarbour/LblNone", #all == 0)
  self:Show("GrpHarbour/BtnBefore", self.first > 0)
  self:Show("GrpHarbour/BtnAfter", self.first + rows < #all)
  self.shown = {}
  for row = 0, rows - 1 do
    local harbour = all[self.first + row + 1]
    local path = "GrpHarbour/List/Harbour" .. row
    self:Show(path, harbour ~= nil)
    if harbour then
      self.shown[row + 1] = harbour
      local role = self.levels[harbour.ServerID]
      self:Show(path .. "/ImgChosen", harbour.ServerID == self.harbour.ServerID)
      self:Text(path .. "/LblName", harbour.ServerName)
      self:Text(path .. "/LblNote", harbour.ServerMemo)
      self:Text(path .. "/LblLevel", role and T("LOGIN_LEVEL", role.TeamLevel) or harbour.ServerNew and T("LOGIN_NEW") or "")
      self.page:FillImage(self:Get(path .. "/ImgState", "Picture"), "res/atlas_login", "server_" .. (harbour.ServerMaintain and 0 or harbour.ServerState))
      self:Show(path .. "/Avatar", role ~= nil)
      if role then UIUtility.SyncSetImage(self:Get(path .. "/Avatar/ImgIcon", "Picture"), "ui/comm/herolib", "picon-" .. role.IconID) end
    end
  end
end

-- What holds aboard is agreed to once.
function Login:AskToAgree()
  self:Busy(false)
  if self.asking then return end
  self.asking = true
  UIManager.Instance:OpenPage(UIPageIDs.PAGE_ID_AGREEMENT, { asks = true })
  Run(function()
    Until(function() return not UIManager.Instance:FindPage(UIPageIDs.PAGE_ID_AGREEMENT) end, math.huge)
    self.asking = false
    if IsValid(self.root) and GameMgr.Instance.AgreeProtocal then self:Sail() end
  end)
end

function Login:Keep()
  local player = Player()
  player.StaysSignedIn = self:Get("GrpStay/TogStay", "Toggle").IsOn
  player:SetCurServer(self.harbour)
end

function Login:Sail()
  local player, harbour = Player(), self.harbour
  if not harbour then return end
  if not GameMgr.Instance.AgreeProtocal then self:AskToAgree() return end
  local earlier, voyage = self.sailing, {}
  self.sailing, self.entered = voyage, false
  self:Busy(true)
  self:Keep()
  Run(function()
    Until(function() return DataMgr.Instance.LoadedLocalCfg end)
    if earlier then GameMgr.Instance:CancelLineUP() end
    GameMgr.Instance:ConnectGateway(harbour.ServerDomain, harbour.ServerIP, tonumber(harbour.ServerPort))
    local function over() return self.entered or self.sailing ~= voyage or not IsValid(self.root) end
    repeat
      self.queued = false
      GameMgr.Instance:Login()
      -- Every end is told.
      Until(function() return self.queued or over() end, math.huge)
      -- A full harbour is asked again after a while.
      if self.queued then Until(over, 5) end
    until over()
    if self.sailing and self.sailing ~= voyage or not IsValid(self.root) then return end
    self.sailing = false
    if not self.entered then self:Busy(false) return end
    Login.Playing(true)
    -- The new keys are taken over in this frame.
    Wait()
    if player.NickName ~= "" then MainCity.Enter() return end
    self:Show("LblBusy", false)
    Captain.Begin()
  end)
end
