-- The scene behind the pages, and what moves in it.
Stage = {}

local bobbing
-- The ships of the present scene, each { node, at }.
local moored = {}
-- Counts the scenes: what arrives for an old one goes away again.
local token, brought = 0, 0

local function place(node, at)
  node.LocalPosition = Vector3(at[2], at[3], at[4])
  node.LocalAngles = Vector3(0, at[5], 0)
  node.LocalScale = Vector3(at[6] or 1, at[6] or 1, at[6] or 1)
end

local function launch(node, ship)
  place(node, ship)
  -- Older programs know no wind.
  pcall(function() ShipInWind.Hoist(node) end)
  if ship[7] then FollowFoamTarget.Surround(node, ship[7][1], ship[7][2]) end
end

-- Replaces the scene. Ships are { name, x, y, z, turn, size, foam }, where foam is half the width and half the length of what foams around them; ready is called when they lie there.
function Stage.Open(scene, ships, ready)
  token = token + 1
  local mine, afloat = token, {}
  moored = afloat
  if bobbing then Stop(bobbing) end
  local missing = #ships
  ResMgr.Instance:LoadLevelAsync("map_scene/" .. scene, scene, Stage, function()
    if mine ~= token then return end
    for _, ship in ipairs(ships) do
      ResMgr.Instance:LoadGameObjectAsset("ships", ship[1] .. "_lit", Stage, function(_, node)
        if node then
          launch(node, ship)
          afloat[#afloat + 1] = { node = node, at = ship }
        end
        missing = missing - 1
        if missing == 0 and ready then ready() end
      end)
    end
  end)
  bobbing = Run(function()
    local time = 0
    while true do
      for i, ship in ipairs(afloat) do
        if IsValid(ship.node) then
          local at, wave = ship.at, time + i * 2
          ship.node.LocalPosition = Vector3(at[2], at[3] + 0.07 * math.sin(wave), at[4])
          ship.node.LocalAngles = Vector3(0.5 * math.sin(wave * 0.8), at[5], 0.9 * math.sin(wave * 0.6))
        end
      end
      time = time + Wait()
    end
  end)
end

-- Another ship takes the place of one that lies there, as soon as she has come.
function Stage.Moor(at, name, size)
  if at[1] == name then return end
  at[1], at[6] = name, size
  local mine, berth = token, nil
  for _, ship in ipairs(moored) do if ship.at == at then berth = ship end end
  if not berth then return end
  ResMgr.Instance:LoadGameObjectAsset("ships", name .. "_lit", Stage, function(_, node)
    if not node then return end
    if mine ~= token or at[1] ~= name then node:Destroy() return end
    if IsValid(berth.node) then berth.node:Destroy() end
    berth.node = node
    launch(node, at)
  end)
end

-- A fight takes over. This scene goes first, with what pages have left behind: it would lie beside the next one while that loads.
function Stage.Leave()
  token = token + 1
  if bobbing then Stop(bobbing) end
  bobbing, moored = nil, {}
  local gone = false
  ResMgr.Instance:LoadLevelAsync("loading", Stage, function() gone = true end)
  Until(function() return gone end)
  ResMgr.Instance:UnloadUnusedAssets()
end

-- People are { hero, x, y, z, turn, movement, rest }: every so many seconds they make a movement of their own. They take longest to dress, so the scene opens without them; each is introduced when he comes.
function Stage.Bring(people, introduce)
  if brought == token then return end
  brought = token
  local mine = token
  for _, person in ipairs(people) do
    ResMgr.Instance:LoadGameObjectAsset("monster/skin" .. person[1], "heroshow" .. person[1], Stage, function(_, node)
      if node and mine ~= token then return node:Destroy() elseif not node then return end
      place(node, { person[1], person[2], person[3], person[4], person[5] })
      if person[6] then HarbourFolk.Stand(node, person[6], person[7]) end
      introduce(node, person[1])
    end)
  end
end
