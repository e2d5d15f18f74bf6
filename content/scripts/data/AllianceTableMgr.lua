-- What helps in the Sunken Hall: those who come first, then those who sit there.
AllianceTableMgr = {}

local firstScene, depths, firstBuff = 80001, 3, 180031

function AllianceTableMgr.GetSceneAllianceBuffList(scene, stage)
  return { { firstBuff + (scene - firstScene) // depths }, {} }
end
