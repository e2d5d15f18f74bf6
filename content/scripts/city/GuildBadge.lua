-- A guild's badge, or the colour of its flag, to choose from. Whoever has opened the page hears what was chosen.
GuildBadge = Page.New()
GuildBadge:Register(LuaPageIDs.GUILD_BADGE, "ui/union:GuildBadgeUIPage")

local kinds = {
  { title = "GUILD_BADGE_TITLE", event = GameEventIDs.EID_CHANGE_LOGO },
  { title = "GUILD_COLOUR_TITLE", event = GameEventIDs.EID_CHANGE_FRAME },
}

function GuildBadge:Init()
  self.choices = self:List("ImgFrame/Mask", function(cell, shown) self:Choice(cell, shown) end)
  self:OnClick("ImgFrame/BtnClose", function() self:Close() end)
end

function GuildBadge:Fill()
  local asked = self.page.OpenPara
  self.kind = asked and kinds[asked.type] or kinds[1]
  self:Text("ImgFrame/Title/Text", T(self.kind.title))
  local shown, colours = {}, self.kind == kinds[2]
  for _, one in ipairs(colours and Player().GuildMgr.ColorIdList or PortraitData.Instance.GuildIcons) do
    shown[#shown + 1] = colours and { id = one } or { id = one.ID, icon = one }
  end
  self.choices(shown)
end

function GuildBadge:Choice(cell, shown)
  local picture, dye = cell:Find("ImgLogo"), cell:Find("ImgDye")
  picture.Active, dye.Active = shown.icon ~= nil, shown.icon == nil
  if shown.icon then UIUtility.FillGuildIcon(shown.icon, picture:Get("Picture"))
  else UIUtility.FillGuildFlag(nil, dye:Get("Picture"), Player().GuildMgr.CurGuildItem.IconId, shown.id) end
  local open = not shown.icon or shown.icon:IsUnLocked()
  picture:Get("Picture").Grey = not open
  cell:Find("LblNeeds").Active = not open
  if not open then self.page:FillText(cell, "LblNeeds", shown.icon.UnLockDes) end
  self.page:SetButtonEventListener(cell:Get("Button"), function()
    if not open then UIManager.Instance:MessagePopUp(shown.icon.UnLockDes) return end
    EventMgr.Instance:DispatchEvent(CoreEvent(self.kind.event, shown.id))
    self:Close()
  end)
end
