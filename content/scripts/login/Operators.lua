-- What the operators of the harbours have to say, until the player has put it away for the day.
Operators = Page.New()
Operators:Register(LuaPageIDs.OPERATORS, "ui/login:OperatorsUIPage")

local notice

function Operators.Tell(answer)
  notice = type(answer) ~= "number" and answer.server_notice[1]
  if not notice or (notice.text or "") == "" then notice = nil return end
  -- The login screen itself may still be on its way.
  Run(function() Until(function() UIManager.Instance:OpenPage(LuaPageIDs.OPERATORS, nil) return UIManager.Instance:FindPage(LuaPageIDs.OPERATORS) end) end)
end

-- Nobody sails before he has read it.
function Operators.Waits() return notice ~= nil end
function Operators:OnEnd() notice = nil end

function Operators:Init()
  self:OnClick("ImgFrame/BtnOK", function()
    Player().ShowNoticeToday = not self:Get("ImgFrame/GrpAway/TogAway", "Toggle").IsOn
    self:Close()
  end)
end

function Operators:Fill()
  self:Text("ImgFrame/Title/Text", notice.title)
  self:Text("ImgFrame/Mask/LblText", notice.text)
end
