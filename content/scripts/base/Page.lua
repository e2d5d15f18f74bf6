-- Pages of the scripts. A page is a table with the functions Init (once), Fill (at each opening, and when it is seen again unless
-- "once" is set), OnShow, OnHide and OnEnd, all optional.
-- Its widgets are named from its template on: self:Text("LblName", "Pip"), self:OnClick("BtnSail", function() ... end).
Page = {}
Page.__index = Page

function Page.New()
  local made = setmetatable({}, Page)
  made.__index = made
  return made
end

-- Registers a page under its id. A screen fills the window below all pages.
function Page:Register(id, template, screen)
  UIManager.Instance:RegisterPage(id, function()
    local page = screen and UIBaseScreen() or UIBasePage()
    local self = setmetatable({ page = page, events = {}, name = template:match(":(.+)") }, self)
    page.StrAssetBundle = { template }
    page.LuaPage = self
    page.FillsOnce = self.once == true
    page.LuaInitPage = function() if self.Init then self:Init() end end
    page.LuaFillContent = function()
      if self.Fill then self:Fill() end
      self.page:Show()
    end
    page.LuaOnShow = function() if self.OnShow then self:OnShow() end end
    page.LuaOnHide = function() if self.OnHide then self:OnHide() end end
    page.LuaDispose = function()
      for ref, id in pairs(self.events) do EventMgr.Instance:RemoveListener(id, ref) end
      self.events = {}
      if self.OnEnd then self:OnEnd() end
    end
    return page
  end)
end

function Page:Root()
  self.root = self.root or self.page:FindElementGo(self.name)
  return self.root
end

-- The node at a path of the template.
function Page:Node(path) return self:Root():Find(path) end

function Page:Get(path, kind)
  local node = self:Node(path)
  return node and node:Get(kind)
end

function Page:Text(path, text) self.page:FillText(self:Get(path, "Label"), text) end
function Page:Show(path, on) local node = self:Node(path) if node then node.Active = on ~= false end end
function Page:OnClick(path, call) self.page:SetButtonEventListener(self:Get(path, "Button"), function() call() end) end
function Page:OnToggle(path, call) self.page:SetToggleEventListener(self:Get(path, "Toggle"), function(_, on) call(on) end) end

-- Does what asks the server: a spinner turns until the answer, and a refusal is told.
function Page:Ask(call) self.page:Ask(call) end

-- A list of the template. Gives the function that shows things in it; fill gets the cell and the thing.
function Page:List(path, fill)
  local list, shown = self:Get(path, "CellList"), {}
  list.Fill = function(cell, place)
    cell.Name = "Item" .. place
    if shown[place + 1] then fill(cell, shown[place + 1]) end
  end
  return function(things)
    shown, list.Count = things, #things
    list:Refresh()
  end
end

-- Hears an event for as long as the page lives.
function Page:On(event, call)
  self.events[EventMgr.Instance:AddListener(event, self, function(_, e) call(e) end)] = event
end

function Page:Close() self.page:Close(nil) end
