-- The sailing map. Until its sea is charted, every way there ends in the harbour.
require "wmap/WorldMapUnLockMgr"

WorldMap = { Instance = {} }

function WorldMap.Instance:Open() MainCity.Enter() end
function WorldMap.Instance:Clean() end

-- To the chapter at which the captain stands: 1 in fair weather, 2 in a storm.
function Sail(kind)
  if Runs(WorldMap.sailing) then return end
  WorldMap.sailing = Run(function()
    local scenes = Player().SceneMgr
    local function idle() return not scenes.IsRequesting end
    for type = 1, 2 do
      Until(function()
        if not scenes:IsGotSceneList(type) and idle() then scenes:RequestSceneList(type) end
        return scenes:IsGotSceneList(type)
      end, 10)
      if scenes:OpenReady(type) then Until(idle, 5) end
    end
    local storm = kind == 2 and scenes:GetSceneCount(2) > 0
    if kind == 2 and not storm then Toast("STORM_FIRST") end
    -- All is won there, and whoever is too young for the next chapter sees no way to it.
    local last = scenes:GetLastSceneID()
    local told, after = scenes:GetSceneItem(1, last), DataTableMgr.Instance:GetSceneSettingTable(last + 1)
    if not storm and told and told.HasPassed and after and after.LowLevel > Player().Level then
      Toast("CITY_NEXT_LEVEL", after.id % 100, after.LowLevel)
    end
    -- Somebody may have begun to talk meanwhile. He points to something here, and his words would go on over the next fight.
    local talk = UIDialogController.Instance
    if talk and not talk.IsDialogEnd then return end
    UIManager.Instance:OpenPage(UIPageIDs.PAGE_ID_DUNGEON_SCENE,
      { sceneId = storm and scenes:GetLastEliteSceneID() or last, sceneType = storm and 2 or 1 })
  end)
end

-- Whoever looks for something in the chapters is led there.
for _, way in ipairs { GameEventIDs.EID_MAP_SWITCH, GameEventIDs.EID_SWITCH_SCENE_TYPE } do
  EventMgr.Instance:AddListener(way, {}, function() Sail(WorldMapUnLockMgr.SceneType) end)
end
