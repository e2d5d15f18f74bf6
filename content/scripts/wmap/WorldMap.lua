-- The sailing map. Until its sea is charted, every way there ends in the harbour.
require "wmap/WorldMapUnLockMgr"

WorldMap = { Instance = {} }

function WorldMap.Instance:Open() MainCity.Enter() end
function WorldMap.Instance:Clean() end

-- To the chapter at which the captain stands.
function Sail()
  if WorldMap.sailing then return end
  WorldMap.sailing = true
  Run(function()
    local scenes = Player().SceneMgr
    for kind = 1, 2 do
      Until(function()
        if not scenes:IsGotSceneList(kind) and not scenes.IsRequesting then scenes:RequestSceneList(kind) end
        return scenes:IsGotSceneList(kind)
      end, 10)
    end
    WorldMap.sailing = false
    UIManager.Instance:OpenPage(UIPageIDs.PAGE_ID_DUNGEON_SCENE, { sceneId = scenes:GetLastSceneID(), sceneType = 1 })
  end)
end
