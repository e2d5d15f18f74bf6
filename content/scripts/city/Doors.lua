-- Where each button of the main city leads, the mark that it may bear, and the function that opens it.
-- Friends may have an older program. What it doesn't know yet is 0 there: a page that is still being built, a mark that is never lit.
local sent = ResMgr.Instance:GetAssetLocation("luaasset") > 0
local function known(names)
  return setmetatable({}, { __index = function(_, name)
    local there, number = pcall(function() return names[name] end)
    -- In the program to which these scripts belong it is a slip.
    if not there and not sent then error(number, 0) end
    return there and number or 0
  end })
end
local page, mark, opens = known(UIPageIDs), known(ERedPointIDs), known(FunctionID)
local sortingTable = 5011

-- A room is there only while it is open.
local function backRoom() return Player().ActivityLottery:CanShow() end
local function patternRoom() return Player().EquipLottery:CanShow() end
-- Newcomers have other things to look at, and one new thing at a time.
local function patrons() return UIManager.Instance:CheckFunction(opens.EquipRefine) end
local function cards() return patrons() and GameMgr.Instance.IsShowMonthCard end
local function packs() return patrons() and GameMgr.Instance.IsShowXiaoWo end
-- Where the page of the patrons sells them.
local glints = { VIPPart = 1, RechargePage = 1 }

return {
  -- Over the roofs.
  ["GrpBuilding/BtnGuildHall"] = { page.PAGE_ID_GUILD, mark.ERD_MAIN_CITY_BUILDING_GUILD, opens.Guild },
  ["GrpBuilding/BtnSmithy"] = { page.PID_EQUIP_DETAIL, mark.ERD_EQUIP_TOP, opens.EquipUp },
  ["GrpBuilding/BtnArena"] = { page.PAGE_ID_ARENA_MAIN, mark.ERD_MAIN_CITY_BUILDING_ARENA, opens.Arena },
  ["GrpBuilding/BtnTavern"] = { page.PAGE_ID_DRAW_CARD, mark.ERD_MAIN_CITY_BUILDING_PUB, opens.Tavern },
  ["GrpBuilding/BtnMarket"] = { page.PAGE_ID_SHOP, nil, opens.Shop },
  ["GrpBuilding/BtnShipyard"] = { page.PID_SHIP_DETAIL, mark.ERD_MAIN_CITY_BUILDING_SHIPYARD, opens.Ship },
  ["GrpBuilding/BtnBeacon"] = { page.PID_TOWER_LEVEL_PAGE, nil, opens.Tower },
  ["GrpBuilding/BtnTrade"] = { page.PID_SHIP_TRADE, nil, opens.ShipPlay },
  ["GrpBuilding/BtnQuay"] = { page.PAGE_ID_TEMP_INVENTORY, nil, nil, function() return Player().TempInventory.IsShowTempInventory end },
  -- On the dock. What has a house as well is marked there.
  ["Dock/GrpButton/BtnHeroes"] = { page.PAGE_ID_FELLOW, { mark.ERD_FELLOW_TOP, mark.ERD_SHOP_GEM_BOX } },
  ["Dock/GrpButton/BtnTeam"] = { page.PAGE_ID_DUNGEON_SELECT_TEAM, mark.ERD_TEAM_TOP },
  ["Dock/GrpButton/BtnBag"] = { page.PAGE_ID_INVENTORY, mark.ERD_INVENTORY_TOP, opens.Bag },
  ["Dock/GrpButton/BtnShip"] = { page.PID_SHIP_DETAIL, nil, opens.Ship },
  ["Dock/GrpButton/BtnQuests"] = { LuaPageIDs.TASKS, mark.ERD_TASK_TOP, opens.Task },
  ["Dock/GrpButton/BtnGuild"] = { page.PAGE_ID_GUILD, nil, opens.Guild },
  ["Dock/GrpButton/BtnShop"] = { page.PAGE_ID_SHOP, nil, opens.Shop },
  ["Dock/BtnChat"] = { page.PAGE_ID_PUBLIC_CHAT, mark.EID_CHAT_TOP },
  ["BtnSail"] = { page.PAGE_ID_DUNGEON_SCENE, mark.ERD_WORLD_CHAPTER_BOX, opens.CommonDungeon },
  -- Along the upper edge.
  ["GrpEvent/BtnToday"] = { page.PAGE_ID_DAILY_ACTIVITY, { mark.EID_ADVENTURE, mark.ERD_TREASURE_TOP }, opens.CoinResourceDungeon },
  ["GrpEvent/BtnEvents"] = { sortingTable, mark.ERD_ACTIVITY_TOP, opens.SortingTable },
  ["GrpEvent/BtnRanks"] = { page.PAGE_ID_RANK, nil, opens.Arena },
  ["GrpEvent/BtnSignIn"] = { page.PAGE_ID_SIGN_IN, mark.ERD_SIGN_IN, opens.FirstGifts },
  ["GrpEvent/BtnFriends"] = { page.PAGE_ID_FRIEND_LIST, mark.ERD_FRIEND_TOP, nil, patrons },
  ["GrpEvent/BtnMail"] = { page.PAGE_ID_MAIL, mark.ERD_EMAIL_TOP },
  ["GrpBuilding/BtnBackRoom"] = { page.PID_ACTIVITY_LOTTERY_PAGE, mark.EID_MAINSCREEN_MYSTERYPUB, opens.Tavern, backRoom },
  ["GrpBuilding/BtnPatternRoom"] = { page.PAGE_ID_EQUIP_LOTTERY_PAGE, mark.EID_MAINSCREEN_EQUIPPUB, opens.Tavern, patternRoom },
  -- Beside the captain: what he gives to the Wick, and gets from it.
  ["GrpPatron/BtnPatrons"] = { page.PAGE_ID_VIP_RECHARGE, mark.ERD_FIRST_PAY_TOP, nil, patrons, glints },
  ["GrpPatron/BtnCards"] = { page.PAGE_ID_MONTH_CARD, mark.ERD_MONTH_CARD_TOP, nil, cards },
  ["GrpPatron/BtnPacks"] = { page.PAGE_ID_XIAO_WO, mark.ERD_XIAO_WO_TOP, nil, packs },
  ["GrpPlayer"] = { page.PAGE_ID_PLAYER_INFOR },
  ["GrpCurrency/Wind/BtnAdd"] = { page.PAGE_ID_BUY_STAMINA },
  ["GrpCurrency/Gulls/BtnAdd"] = { page.PAGE_ID_BUY_GOLD },
  ["GrpCurrency/Glints/BtnAdd"] = { page.PAGE_ID_VIP_RECHARGE, nil, nil, nil, glints },
}
