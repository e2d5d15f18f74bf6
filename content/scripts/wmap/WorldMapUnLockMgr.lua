-- Which kind of chapters the map shows: 1 common, 2 storm.
WorldMapUnLockMgr = { SceneType = 1 }
