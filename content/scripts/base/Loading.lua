-- The screen between two places, opened with the name of the next one.
Loading = Page.New()
Loading:Register(LuaPageIDs.LOADING_SCREEN, "ui/loading:LoadingUIScreen", true)

local roads = {}
-- Their row in the table "load".
local tips = 1
-- Ways are short: a tip comes back until all of them together have given a slow reader time for it.
local tip, unread = "", 0

-- The steps to a place; they call loading:Progress(share) on their way.
function Loading.Road(to, steps) roads[to] = steps end
function Loading.Open(to) UIManager.Instance:OpenScreen(LuaPageIDs.LOADING_SCREEN, { to = to }) end

-- Who comes from a loading screen goes on from it.
Loading.Road(0, function(loading) loading:Lead(UIPageIDs.PAGE_ID_LOADINGSCREEN) end)

-- A postcard of the place to come, as soon as it has arrived.
function Loading:Place(picture, name)
  if not picture or picture == "" then return end
  Run(function()
    local request = WebImageRequest(picture .. ".webp", Constants.GetVersionNumber())
    Until(function() return not request:MoveNext() end, 5)
    if not request.Texture or not IsValid(self.root) then request:Dispose() return end
    self:Get("GrpPlace/ImgPlace", "Picture").Texture = request.Texture
    self:Text("GrpPlace/LblPlace", name)
    self:Show("GrpPlace")
  end)
end

function Loading:Fill()
  self:Show("GrpPlace", false)
  if unread <= 0 then
    local said = DataTableMgr.Instance:GetLoadTable(tips)
    tip = said and said:GetContent(math.random(said.DataCount)) or ""
    unread = ReadingTime(tip)
  end
  self:Text("Lbl_Tips", tip)
  self.goal, self.shown = 0, 0
  -- The bar follows the work without jumping.
  self.bar = Run(function()
    while true do
      self.shown = math.min(self.goal, self.shown + 0.25)
      self:Get("ProgressBar", "Slider").Value = self.shown
      self:Text("Lbl_Writtenwords", math.floor(self.shown * 100) .. "%")
      unread = unread - Wait()
    end
  end)
  -- Nobody stays here for a place that isn't known.
  Run(function() (roads[self.page.OpenPara.to] or roads.city)(self) end)
end

-- Nothing opens while the player reads of a lost connection, and he must not stay here for ever.
function Loading:Lead(screen)
  while IsValid(self.root) and not UIManager.Instance:OpenScreen(screen, nil) do Wait() end
end

function Loading:Progress(share) self.goal = share end
-- The game may end before there is a bar.
function Loading:OnEnd() if self.bar then Stop(self.bar) end end
