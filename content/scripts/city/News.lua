-- What captains have done falls in from above, one after the other, while nobody is fighting, reading a page or being talked to.
News = {}

local band, showing
local onScreen = 9
local function talking()
  local talk = UIDialogController.Instance
  return UIManager.Instance.IsDoingDialog or talk and not talk.IsDialogEnd
end
local function idle() return GameMgr.Instance.IsInMainCity and UIManager.Instance.CurrentOpenPageId == 0 and not talking() end

function News.Next()
  if Runs(showing) then return end
  showing = Run(function()
    local all = BroadMessageMgr.Instance
    while all:GetMsgCount() > 0 do
      Until(function() return band and idle() and not all.mStopFlag end, math.huge)
      all:CleanExpiredMsg()
      local text = all:GetHeadMessage()
      if text then
        band.Active = true
        band:Find("Band/LblContent"):Get("Label").Text = text
        band:Find("Band"):Get("Animator"):Trigger("play")
        Until(function() return not idle() end, onScreen)
        band.Active = false
      end
    end
  end)
end

function News.Forget()
  if band then band.Active = false end
  BroadMessageMgr.Instance:ClearList()
end

function News.Start()
  ResMgr.Instance:LoadGameObjectAsset("ui/notice", "BroadcastUIPart", function(made) band = made if made then made:SetParent(UIManager.Instance.UIRoot, false) end end)
  EventMgr.Instance:AddListener(GameEventIDs.EID_MAIN_BROADMSG, {}, function(_, e) if e.Text ~= "" then News.Next() end end)
end

-- What is shouted over the bosses of the Far Islands: one's own words, and those of patrons.
DanmuColors = { MyColor = Colour(0.66, 0.93, 0.22, 1) }
function DanmuColors.GetVipColor(level) return level >= 8 and Colour(0.98, 0.64, 0.04, 1) or level >= 4 and Colour(0.78, 0.55, 0.9, 1) or level >= 1 and Colour(0.47, 0.8, 0.98, 1) or Colour(1, 0.98, 0.82, 1) end
