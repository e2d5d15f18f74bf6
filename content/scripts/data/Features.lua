-- What features of the scripts remember of the session. The game empties them when it ends.
local function feature(clean)
  local data = { values = {} }
  function data.GetInstance() return data end
  data[clean] = function(self) self.values = {} end
  return data
end

ArenaData = feature "CleanAreanData"
ActivityData = feature "CleanData"
StoryHistory = feature "CleanData"
