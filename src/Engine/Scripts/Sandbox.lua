-- Runs first in every runtime: takes away what leads out of it, and builds what scripts see of the program.
local FAILED, source, class, member, item, assign, count, keys, same, describe, guard, valid, document, tell, forget = ...
local error, load, next, pairs, rawget, rawset, setmetatable, tostring, type = error, load, next, pairs, rawget, rawset, setmetatable, tostring, type
local traceback, metatable, collect, resume, create = debug.traceback, debug.getmetatable, collectgarbage, coroutine.resume, coroutine.create

-- A C# function never raises an error, for that would jump over C# frames. It answers FAILED and a message, raised here.
local function pass(first, ...)
  if first == FAILED then error((...), 2) end
  return first, ...
end

-- The common numbers of arguments go without the cost of a variable list.
local function wrap(raw, arguments)
  if arguments == 0 then
    return function() local r, e = raw() if r == FAILED then error(e, 2) end return r end
  elseif arguments == 1 then
    return function(a) local r, e = raw(a) if r == FAILED then error(e, 2) end return r end
  elseif arguments == 2 then
    return function(a, b) local r, e = raw(a, b) if r == FAILED then error(e, 2) end return r end
  elseif arguments == 3 then
    return function(a, b, c) local r, e = raw(a, b, c) if r == FAILED then error(e, 2) end return r end
  elseif arguments == 4 then
    return function(a, b, c, d) local r, e = raw(a, b, c, d) if r == FAILED then error(e, 2) end return r end
  end
  return function(...) return pass(raw(...)) end
end

-- Members are asked for when a script first names them, and kept.
local function members(number, static)
  local constants, getters, setters = {}, {}, {}
  local function learn(key)
    local kind, first, second = member(number, static, key)
    if kind == FAILED then error(first, 3) end
    if kind == "method" then constants[key] = wrap(first, second)
    elseif kind == "constant" then constants[key] = first
    else getters[key], setters[key] = first, second end
  end
  local function get(object, key)
    local constant = constants[key]
    if constant ~= nil then return constant end
    local getter = getters[key]
    if getter then
      local result, problem = getter(object)
      if result == FAILED then error(problem, 2) end
      return result
    end
    learn(key)
    return get(object, key)
  end
  local function set(object, key, value)
    local setter = setters[key]
    if not setter then learn(key) setter = setters[key] end
    if not setter then error(("%s cannot be set"):format(key), 2) end
    local result, problem = setter(object, value)
    if result == FAILED then error(problem, 2) end
  end
  return get, set
end

source, class, item, assign, count, keys = wrap(source, 1), wrap(class, 1), wrap(item, 2), wrap(assign, 3), wrap(count, 1), wrap(keys, 1)
same, describe, guard, tell = wrap(same, 2), wrap(describe, 1), wrap(guard, 1), wrap(tell, 1)

local function each(collection)
  local all, at = keys(collection), 0
  return function()
    at = at + 1
    local key = all[at]
    if key ~= nil then return key, item(collection, key) end
  end
end

local operators = { __add = "op_Addition", __sub = "op_Subtraction", __mul = "op_Multiply", __div = "op_Division", __unm = "op_UnaryNegation" }

local function makeObject(number, name, collection, struct)
  local get, set = members(number, false)
  local made = { __index = get, __newindex = set, __gc = forget, __tostring = describe, __name = name, __metatable = false }
  if collection then made.__index, made.__newindex, made.__len, made.__pairs = item, assign, count, each end
  if struct then
    local static = members(number, true)
    made.__eq = same
    for event, operator in pairs(operators) do
      made[event] = function(a, b) return static(nil, operator)(a, b) end
    end
  end
  return made
end

local function makeType(number, name)
  local get, set = members(number, true)
  return setmetatable({}, { __index = get, __newindex = set, __name = name, __metatable = false,
    __call = function(type, ...) return get(type, "new")(type, ...) end })
end

-- Types are found by name when a script first needs them.
local function scope(prefix)
  return function(table, name)
    if type(name) ~= "string" then return nil end
    local found = class(prefix .. name)
    if found == true then found = setmetatable({}, { __index = scope(prefix .. name .. ".") }) end
    if found ~= nil then rawset(table, name, found) end
    return found
  end
end

-- Scripts by path.
local loaded = {}
local function run(path)
  local name = path:gsub("%.lua$", "")
  local text = source(name .. ".lua")
  if text == nil then error(("there is no script %s.lua"):format(name), 3) end
  local chunk, problem = load(text, "@" .. name .. ".lua", "t")
  if not chunk then error(problem, 0) end
  local result = chunk()
  loaded[name] = result == nil and true or result
  return result
end

local function explain(problem)
  return traceback(tostring(problem), 2)
end

-- Out goes all that is not named here.
local kept = {}
for name in ("_G _VERSION assert error getmetatable ipairs next pairs pcall print rawequal rawget rawlen rawset select tonumber tostring type xpcall coroutine math string table utf8"):gmatch("%S+") do
  kept[name] = _G[name]
end
for name in next, _G do _G[name] = kept[name] end
string.dump = nil

function require(path)
  local name = path:gsub("%.lua$", "")
  if loaded[name] == FAILED then error(("%s requires itself"):format(name), 2) end
  if loaded[name] == nil then
    loaded[name] = FAILED
    local _ <close> = setmetatable({}, { __close = function(_, problem) if problem then loaded[name] = nil end end })
    run(name)
  end
  return loaded[name]
end

-- Bytecode could do anything.
function _G.load(chunk, name, _, ...) return load(chunk, name, "t", ...) end

function collectgarbage(what)
  if what ~= nil and what ~= "collect" and what ~= "count" then error("only \"collect\" and \"count\" are allowed", 2) end
  return collect(what)
end

-- Lua calls finalizers at any time, where nothing could stop them.
function _G.setmetatable(table, behaviour)
  if type(behaviour) == "table" and rawget(behaviour, "__gc") ~= nil then error("__gc is not allowed", 2) end
  return setmetatable(table, behaviour)
end

function coroutine.create(body)
  local made = create(body)
  guard(made)
  return made
end

function coroutine.wrap(body)
  local made = coroutine.create(body)
  local function answer(fine, ...)
    if not fine then error((...), 0) end
    return ...
  end
  return function(...) return answer(resume(made, ...)) end
end

-- A loop in C cannot be stopped, so it must not be endless.
local move = table.move
function table.move(from, first, last, ...)
  if last - first > 10000000 then error("too many elements to move", 2) end
  return move(from, first, last, ...)
end

local rep = string.rep
function string.rep(text, times, between)
  if text == "" and (between == nil or between == "") then return "" end
  return rep(text, times, between)
end

function print(...)
  local parts = table.pack(...)
  for i = 1, parts.n do parts[i] = tostring(parts[i]) end
  tell(table.concat(parts, "\t"))
end

IsValid = wrap(valid, 1)
JsonValue = wrap(document, 1)

-- A table with all that a list, dictionary or document of the program holds.
function ToTable(collection)
  local made = {}
  for key, value in each(collection) do
    local kind = type(value) == "userdata" and metatable(value)
    made[key] = kind and kind.__pairs and ToTable(value) or value
  end
  return made
end

getmetatable("").__metatable = false
setmetatable(_G, { __index = scope(""), __metatable = false })

return explain, function(table, key) return table[key] end, function(table, key, value) table[key] = value end, run, makeType, makeObject, setmetatable({}, { __mode = "v" })
