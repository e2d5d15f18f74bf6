-- What features of the scripts remember of the session. The game empties them when it ends.
local function feature(clean)
  local data = { values = {} }
  function data.GetInstance() return data end
  data[clean] = function(self) self.values = {} end
  return data
end

ArenaData = feature "CleanAreanData"
ActivityData = feature "CleanData"
-- Whether something waits behind the doors to events: behind the harbour's, and behind the festival's stall. Their tabs are asked by number.
function ActivityData.GetRedPointState() return UrsinaCard.Instance.Waits end
function ActivityData.GetTabRedPointState(self) return self:GetRedPointState() end
function ActivityData.GetEmbedRedPointState() return FestivalNews.Any() end
function ActivityData.GetEmbedTabRedPointState(_, place) return FestivalNews.Of(place) end
StoryHistory = feature "CleanData"
