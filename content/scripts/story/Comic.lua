-- How it all began, in six pictures, for whoever has just taken a name. They follow each other, sooner with a touch; after the last the
-- story goes on.
Comic = Page.New()
Comic.once = true
Comic:Register(LuaPageIDs.COMIC, "ui/dialog:ComicUIPage")

local pictures, longest = 6, 5
-- Seconds for a picture, and for the last one, with the whole page.
local each, last = 2.6, 4
-- Whoever touches just as a picture comes meant to hurry the one before.
local seen = 0.4
local ended

function Comic.Play(after)
  if DialogManager.Silent then after() return end
  ended = after
  Run(function()
    if not Until(function() return UIManager.Instance:OpenPageWithRet(LuaPageIDs.COMIC, nil) end) then Comic.Leave() end
  end)
end

-- Whatever happens to the comic, the captain arrives.
function Comic.Leave()
  local after = ended
  ended = nil
  if after then after() end
end

function Comic:Init()
  self:OnClick("BtnSkip", Comic.Leave)
  self:OnClick("Paper", function() self.touched = true end)
  self:On(GameEventIDs.EID_MODLE_CLICK, function() self.touched = true end)
end

function Comic:Fill()
  for i = 0, pictures - 1 do
    self:Show("Panel" .. i, false)
    self:Text("Panel" .. i .. "/Words/LblContent", T("COMIC_1_" .. i + 1))
  end
  -- The boat bears the name that he has just taken.
  local name = Player().NickName .. "."
  local painted = utf8.offset(name, 3) or #name + 1
  self:Text("Panel4/Picture/Letters", name:sub(1, painted - 1))
  local stern = self:Get("Panel5/Picture/LblName", "Label")
  stern.Text = name
  local size = math.min(1, longest / utf8.len(name))
  stern.Node.LocalScale = Vector3(size, size, 1)
  Run(function() self:Tell() end)
end

function Comic:Tell()
  for picture = 0, pictures - 1 do
    self:Show("Panel" .. picture)
    Wait(seen)
    self.touched = false
    local left = math.max(picture < pictures - 1 and each or last, ReadingTime(T("COMIC_1_" .. picture + 1))) - seen
    while left > 0 and ended and not self.touched do
      local passed, here = Wait(), true
      -- It waits for whoever looks at another window, where the program is new enough to know.
      pcall(function() here = GameMgr.Instance.HasFocus end)
      if here then left = left - passed end
    end
    if not ended then return end
  end
  Comic.Leave()
end

function Comic:OnEnd() Comic.Leave() end
