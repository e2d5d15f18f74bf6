-- The worlds beyond the harbour. The expedition's map is the page on which its ships lie, and the freight world is the sea of all captains; both lie over the city.
MainScreen = { Instance = {} }
local screen = MainScreen.Instance

-- The sea is told by its place, from 0 on; the player may have looked at another one meanwhile.
function screen:SwitchExpMap(from, sea)
  local expedition = Player().ExpeditionMgr
  expedition.CurrentBattleField = expedition.Battlefields[sea + 1] or expedition.CurrentBattleField
  UIManager.Instance:OpenPage(UIPageIDs.PAGE_ID_EXPEDITION_CHOOSE_SHIP, nil)
end

-- sails is 1 for somebody who sends a ship, 0 for somebody who lies in wait.
function screen:SwitchFreightMap(from, sails) UIManager.Instance:OpenPage(UIPageIDs.PAGE_ID_CROSS_SERVICE_RESOURCE_SEA, { isAtPort = sails == 1 }) end

LuaConstants = { STATE_MAINCITY = 99, STATE_ALLIANCEWORLDMAP = 97 }
-- The guild's way leads down into its hall; the harbour was there all the time.
function screen:SwitchScene(to, from)
  if to == LuaConstants.STATE_ALLIANCEWORLDMAP then GuildData.VisitHall() end
end

-- From outside the city the same worlds are asked for by other names.
function screen:GoFreightWorld(from, sails) self:SwitchFreightMap(from, sails) end
ExpWorldMgr, FreightWorldMgr = {}, {}
function ExpWorldMgr.GetInstance() return screen end
function FreightWorldMgr.GetInstance() return screen end
