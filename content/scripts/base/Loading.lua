-- The screen between two places, opened with the name of the next one.
Loading = Page.New()
Loading:Register(LuaPageIDs.LOADING_SCREEN, "ui/loading:LoadingUIScreen", true)

local roads = {}
local tips = 12

-- The steps to a place; they call loading:Progress(share) on their way.
function Loading.Road(to, steps) roads[to] = steps end
function Loading.Open(to) UIManager.Instance:OpenScreen(LuaPageIDs.LOADING_SCREEN, { to = to }) end

function Loading:Fill()
  self:Text("Lbl_Tips", T("LOADING_TIP_" .. math.random(tips)))
  self.goal, self.shown = 0, 0
  -- The bar follows the work without jumping.
  self.bar = Run(function()
    while true do
      self.shown = math.min(self.goal, self.shown + 0.25)
      self:Get("ProgressBar", "Slider").Value = self.shown
      self:Text("Lbl_Writtenwords", math.floor(self.shown * 100) .. "%")
      Wait()
    end
  end)
  Run(function() roads[self.page.OpenPara.to](self) end)
end

function Loading:Progress(share) self.goal = share end
function Loading:OnEnd() Stop(self.bar) end
