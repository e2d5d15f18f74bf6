-- A new captain takes a name.
Captain = Page.New()
Captain:Register(LuaPageIDs.CAPTAIN, "ui/login:CaptainNameUIPage")

local longest = 7

function Captain:Init()
  self:OnClick("GrpFrame/BtnDice", function() self:Suggest() end)
  self:OnClick("GrpFrame/BtnOK", function() self:Take() end)
  self:On(GameEventIDs.EID_PLAYER_INFOR_CHANGE_MESSAGEBACK, function(e)
    if e.Code == 0 then
      Player().NickName = self.wish
      -- The first voyage leads past the lighthouse that went out.
      Comic.Play(function()
        if DialogManager.Silent then MainCity.Enter() return end
        UIManager.Instance:OpenScreen(UIPageIDs.PAGE_ID_STORY_LOADING_SCREEN, { to = 1, loading_text = T("COMIC_AFTER") })
      end)
    else
      local row = DataTableMgr.Instance:GetErrorTable(e.Code)
      self:Refuse(row and row.Description or T("CAPTAIN_REFUSED"))
    end
  end)
end

function Captain:Fill() self:Suggest() end

function Captain:Suggest()
  self:Refuse("")
  self:Get("GrpFrame/InpName", "Field").Text = RandNameData.GetRandName()
end

function Captain:Refuse(problem) self:Text("GrpFrame/LblProblem", problem) end

function Captain:Take()
  local name = self:Get("GrpFrame/InpName", "Field").Text
  if name == "" or utf8.len(name) > longest or name:match("[^%a.\128-\255]") then self:Refuse(T("CAPTAIN_UNFIT")) return end
  self.wish = name
  Player():RequestCreateNickName(name)
end
