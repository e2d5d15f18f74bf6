-- The sailing map. Until its sea is charted, every way there ends in the harbour.
require "wmap/WorldMapUnLockMgr"

WorldMap = { Instance = {} }

function WorldMap.Instance:Open() MainCity.Enter() end
function WorldMap.Instance:Clean() end
