-- The worlds beyond the harbour. The expedition's map is the page on which its ships lie, and the freight world is the sea of all captains; both lie over the city.
MainScreen = { Instance = {} }
local screen = MainScreen.Instance

function screen:SwitchExpMap(from, sea) UIManager.Instance:OpenPage(UIPageIDs.PAGE_ID_EXPEDITION_CHOOSE_SHIP, nil) end

-- sails is 1 for somebody who sends a ship, 0 for somebody who lies in wait.
function screen:SwitchFreightMap(from, sails) UIManager.Instance:OpenPage(UIPageIDs.PAGE_ID_CROSS_SERVICE_RESOURCE_SEA, { isAtPort = sails == 1 }) end
-- Back to the harbour, which was there all the time.
function screen:SwitchScene(from, to) end
