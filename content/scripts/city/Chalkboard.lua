-- The Chalkboard: what there is to do today, and in the story.
Chalkboard = Page.New()
for _, id in ipairs { UIPageIDs.PAGE_ID_TASK, LuaPageIDs.TASKS } do Chalkboard:Register(id, "ui/taskpage:ChalkboardUIPage") end

local series, daily = 1, 2
local emptied, ready = 2, 1
local page, mark, event = UIPageIDs, ERedPointIDs, GameEventIDs

-- A stage of the story is won where the captain stands.
local stage = 18
local function lead(task)
  if task.Type == stage then Sail() else TaskWays.Go(task.Type, task.Condition) end
end

function Chalkboard:Init()
  self.rows = self:List("AnimeMidRect/Panel/MaskTask", function(row, shown) self:Row(row, shown.task) end)
  for tab, kind in pairs { TabDaily = daily, TabStory = series } do
    self:OnToggle("AnimeMidRect/GrpTab/" .. tab, function(on) if on and self.kind ~= kind then self:Turn(kind) end end)
  end
  self:OnClick("AnimeMidRect/BtnAll", function() self:Ask(function() TaskMgr.Instance:RequestGetAllTaskReward(self.kind) end) end)
  for _, id in ipairs { event.EID_TASK_LIST_INFO, event.EID_TASK_REWARDED, event.EID_TASK_SCORE_GET_STATE } do
    self:On(id, function() self:Refresh() end)
  end
  -- What has just been won is known once the list is there.
  self:On(event.EID_TASK_LIST_INFO, function()
    if not self.led then self.led = true self:Lead() end
  end)
  -- Another task has moved into the row, and a second press doesn't mean that one. Older programs know no rest.
  self:On(event.EID_TASK_REWARDED, function() pcall(function() self:Get("AnimeMidRect/Panel/MaskTask", "Group"):Rest(0.4) end) end)
end

local function waits(kind) return RedPointMgr.Instance:CheckRedPointStatus(mark.ERD_TASK_TYPE, kind) end

-- Whoever has been sent to claim something sees it, also when it waits in the story.
function Chalkboard:Lead()
  if self.kind == daily and waits(series) and not waits(daily) then self:Get("AnimeMidRect/GrpTab/TabStory", "Toggle").IsOn = true end
end

function Chalkboard:Fill()
  if not self.kind then self.kind = daily self:Lead() end
  self:Turn(self.kind)
end

-- Also when the player comes back from where a task has led.
function Chalkboard:OnShow()
  local tasks = TaskMgr.Instance
  self:Ask(function()
    if not tasks.IsRequesting then tasks:RequestTaskList() end
    tasks:RequestGetTaskScoreState()
  end)
end

function Chalkboard:Turn(kind)
  self.kind = kind
  self:Refresh()
end

-- What can be claimed comes first, what has been claimed last.
local function rank(task) return task.IsGetReward and 2 or task.IsDone and 0 or 1 end

function Chalkboard:Refresh()
  local tasks, all, open = TaskMgr.Instance, {}, 0
  for _, task in ipairs(tasks:GetTaskList(self.kind)) do
    all[#all + 1] = { task = task, rank = rank(task), id = task.ID }
    if rank(task) == 0 then open = open + 1 end
  end
  table.sort(all, function(one, other) return one.rank < other.rank or one.rank == other.rank and one.id < other.id end)
  self.rows(all)
  self:Show("AnimeMidRect/BtnAll", open > 1)
  for tab, kind in pairs { TabDaily = daily, TabStory = series } do
    local node = self:Node("AnimeMidRect/GrpTab/" .. tab)
    RedPointMgr.Instance:AddRedPoint(node, node, mark.ERD_TASK_TYPE, kind)
  end
  local panel = "AnimeMidRect/Panel/"
  self:Show(panel .. "LblNothing", #all == 0 and tasks.IsTaskListGot)
  self:Show(panel .. "GrpPoints", self.kind == daily)
  self:Show(panel .. "GrpStory", self.kind == series)
  self:Points(panel .. "GrpPoints/")
end

-- The chests stand at equal distances, so the bar runs from one to the next.
function Chalkboard:Points(group)
  local tasks = TaskMgr.Instance
  local points, needs = tasks.TaskScore, tasks.TaskBoxScoreList
  self:Text(group .. "LblPoints", points)
  local before, filled = 0, 0
  for place, needed in ipairs(needs) do
    filled = filled + math.max(0, math.min(1, (points - before) / (needed - before)))
    before = needed
    self:Chest(group .. "GrpBox/BtnBox" .. place - 1, needed, tasks.TaskBoxDic[needed])
  end
  self:Get(group .. "BarPoints", "Slider").Value = #needs > 0 and filled / #needs or 0
end

function Chalkboard:Chest(button, needed, chest)
  local node = self:Node(button)
  if not node then return end
  self:Text(button .. "/LblNumber", needed)
  self:Show(button .. "/ImgGlow", chest.State == ready)
  self:Show(button .. "/ImgEmptied", chest.State == emptied)
  self:Get(button .. "/ImgIcon", "Picture").Grey = chest.State == emptied
  RedPointMgr.Instance:AddRedPoint(node, node, mark.ERD_TASK_BOX, needed)
  self:OnClick(button, function()
    if chest.State ~= ready then self:Peep(chest) return end
    self:Ask(function() TaskMgr.Instance:RequestGetTaskScoreBoxReward(needed) end)
  end)
end

-- What is in a chest that is closed or empty.
function Chalkboard:Peep(chest)
  local wish = { overlap = true }
  for place, item in ipairs(chest.BoxContent) do
    wish["boxItemID" .. place - 1], wish["boxItemType" .. place - 1], wish["boxItemNumber" .. place - 1] = item.ID, item.Type, item.Count
  end
  UIManager.Instance:OpenPage(page.PAGE_ID_TASK_POPUPGET, wish)
end

function Chalkboard:Row(row, task)
  local done = task.IsDone
  UIUtility.SyncSetImage(row:Find("ImgIcon"):Get("Picture"), "symbols", task.Icon)
  self.page:FillText(row, "LblName", task.Name)
  self.page:FillText(row, "LblContent", task.Description)
  self.page:FillText(row, "LblCount", (done and task.Target or task.Data) .. "/" .. task.Target)
  row:Find("Bar"):Get("Slider").Value = task.Target > 0 and task.Data / task.Target or 0
  row:Find("GrpReward/BarDone").Active = done
  local reward = task.Reward
  for place = 0, 2 do
    local cell = row:Find("GrpReward/Reward" .. place)
    cell.Active = reward[place + 1] ~= nil
    if reward[place + 1] then ItemCell.Fill(cell, reward[place + 1]) end
  end
  row:Find("GrpReward/ImgPoints").Active = task.TaskScore > 0
  self.page:FillText(row, "GrpReward/ImgPoints/Text", "+" .. task.TaskScore)
  local function button(name, on, call)
    local node = row:Find("GrpReward/" .. name)
    node.Active = on
    self.page:SetButtonEventListener(node:Get("Button"), call)
  end
  button("BtnGet", done and not task.IsGetReward, function()
    self:Ask(function() TaskMgr.Instance:RequestTaskReward(task) end)
  end)
  button("BtnClaimed", task.IsGetReward, function() end)
  button("BtnGo", not done and TaskWays.Leads(task.Type), function() lead(task) end)
end
