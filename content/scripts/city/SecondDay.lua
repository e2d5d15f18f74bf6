-- Whoever comes back on a second day finds somebody on the quay who would like to sail with him.
SecondDay = Page.New()
SecondDay:Register(LuaPageIDs.SECOND_DAY, "ui/city:SecondDayUIPage")

-- She calls once; later on the harbour's advice leads to her.
function SecondDay.Waits()
  local player = Player()
  return not player.GotVorn and player.PlayerRegisterTime > 0 and player.VornBackTime <= 0 and not player:HasOpenVornPage()
end
function SecondDay.Greet() return SecondDay.Waits() and UIManager.Instance:OpenPageWithRet(LuaPageIDs.SECOND_DAY, nil) ~= nil end

function SecondDay:Init()
  self:OnClick("Panel/BtnGet", function()
    self:Get("Panel/BtnGet", "Button").Enabled = false
    self:Ask(function() Player():RequestGetVorn() end)
  end)
  self:On(GameEventIDs.EID_VORNBACK_GOTHERO, function() self:Close() end)
end

function SecondDay:Fill()
  self:Text("Panel/LblSays", T("VORN_SAYS"))
  Player():SetOpenVornPage()
end
