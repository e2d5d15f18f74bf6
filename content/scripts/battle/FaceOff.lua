-- Before a fight between two captains their names meet. The fight opens and closes this page.
FaceOff = Page.New()
FaceOff:Register(LuaPageIDs.PID_ARENA_START_FIGHT_PAGE, "ui/battle:ArenaFightUIPage")

function FaceOff:Fill()
  local function side(path, leader, name)
    if not leader then return end
    UIUtility.SyncSetImage(self:Get(path .. "GrpHead/ImgHead", "Picture"), "ui/comm/herolib", leader.IconName)
    self:Text(path .. "LblName", name or leader.Name)
  end
  local own, rival = BattleShareData.LeftPlayerName, BattleShareData.RightPlayerName
  side("Left/GrpOwn/", BattleShareData.LeftCaptain, own)
  -- Of some rivals only the crew is known.
  side("Right/GrpRival/", BattleShareData.RightCaptain, rival ~= own and rival or nil)
end
