using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public class ScriptTests
{
    // What a script says, and what its results look like as JSON.
    [Theory]
    [InlineData("Hero.Captain = Hero() return Hero.Captain:Add(2, 3), Hero.Twice(4), Hero.MaxLevel, Quality.High", "5 8 99 2")]
    [InlineData("local h = Hero('Mo') return h.Name, h.Level, Hero('Bo', 7).Level, tostring(h)", "Mo 5 7 hero Mo")]
    [InlineData("local h = Hero() return h:Show(3), h:Show(3000000000), h:Show('x'), h:Show('x', 2), h:Show('x', 2, false), h:Show(h), h:Show({}, print)", "int 3 long 3000000000 text x x 2 True x 2 False hero Lin listener")]
    [InlineData("return Hero().Id, Hero().Id == 9007199254740993, Hero():Add(10 / 2, 7 / 2)", "9007199254740993 True 8")]
    [InlineData("return Hero.Recruit().Rage, Hero.Recruit():Add(1, 1), Tools.Names.Short('海的')", "7 2 海")]
    [InlineData("local h = Hero() h.Level, h.Name, h.Quality, h.Id = 8, '海', Quality.Low, 1 return h.Level, h.Name, h.Quality, #h.Name, h.Id", "8 海 1 3 1")]
    [InlineData("local h = Hero() h.Place = Vector3(1, 2, 3) + Vector3(1, 1, 1) * 2 local p = h.Place p.X = 9 return p.X, h.Place.X, h.Place == Vector3(3, 4, 5)", "9 3 True")]
    [InlineData("return Hero():Find('a')", "True 3 a!")]
    [InlineData("local h = Hero() return h:Join('-', 1, 'b', 2.5), h:Join('-'), h:Sum({1, 2, 3}), h:Bytes('\\0\\255'):byte(1, 2)",
        "1-b-2.5  6 255 0")]
    [InlineData("local h = Hero() return h:Kind(1), h:Kind(2^40 // 1 | 0), h:Kind(0.5), h:Kind('a'), h:Kind(true), h:Kind(nil), h:Kind({}), h:Kind(print), h:Kind(h)", "Int32 Int64 Double String Boolean null LuaTable LuaFunction Hero")]
    [InlineData("local s = Hero().Skills table.insert(s, 5) s[1] = 9 local n = 0 for i, v in ipairs(s) do n = n + i * v end return n, #s, table.concat(s, ','), table.remove(s), #s, s[7]", "32 3 9,4,5 5 2 null")]
    [InlineData("local h = Hero() h.Friends.mo = Hero('Mo') h.Friends.x = h h.Friends.x = nil local n = '' for k, v in pairs(h.Friends) do n = n .. k .. v.Name end return n, #h.Friends", "moMo 1")]
    [InlineData("local d = Hero().Data d.new = { a = { 1, nil, 3 }, [5] = true } d.id = nil return d.deep.flag, d.list[3], #d.list, d.missing, tostring(d)", "True x 3 null {\"list\":[1,null,\"x\"],\"deep\":{\"flag\":true},\"new\":{\"5\":true,\"a\":[1,null,3]}}")]
    [InlineData("local h = Hero() h.Data = { 5, 'x' } h.Data[1] = 6 return h.Data[1], #h.Data, ToTable(JsonValue({ a = { 7 } })).a[1], tostring(JsonValue())", "6 2 7 {}")]
    [InlineData("local h, n = Hero(), 0 local function f(v) n = n + v end h:add_Changed(f) h:Raise(2) h:remove_Changed(f) h:Raise(3) return n", "2")]
    [InlineData("return Hero():Apply(function(x) return x * 2 end, 5), Hero():Each(function(self, text, half) return self.name .. text .. half end, { name = 'a' })", "11 a海0.5")]
    [InlineData("local h = Hero('Mo') Hero.Captain = h local same = Hero.Captain == h h:Die() return same, IsValid(h), Hero.Captain, IsValid(nil), IsValid(Hero()), select(2, pcall(h.Add, h, 1, 2))", "True False null False True hero Mo no longer exists")]
    [InlineData("local co = coroutine.wrap(function(a) for i = 1, 3 do a = coroutine.yield(Hero():Add(a, i)) end end) return co(1), co(2), co(3)", "2 4 6")]
    [InlineData("return require('ui/Login').title, require('ui/Login.lua') == require('ui/Login'), runs", "login True 1")]
    [InlineData("return #(''):rep(1 << 62), ('a'):rep(2, '-')", "0 a-a")]
    public void ScriptsAndProgramTalk(string text, string results)
    {
        using var lua = new Lua(path => path == "ui/Login.lua" ? "runs = (runs or 0) + 1 return { title = 'login' }" : null);
        Assert.Equal(results, string.Join(' ', lua.Run(text).Select(value => value ?? "null")));
    }

    [Fact]
    public void ProgramUsesTablesAndFunctions()
    {
        using var lua = new Lua(path => path == "wmap/Unlock.lua" ? "Unlock = { SceneType = 1 }" : null);
        lua.Run("""
            local Base = { greeting = 'ahoy' }
            City = { Instance = setmetatable({ isMainCity = true, ids = { 1, 2, 3 } }, { __index = Base }) }
            function Base:Greet(name) return self.greeting .. name, #self.ids end
            Tips = { ['a.b'] = 'dotted' }
            function Bad() error({}) end
            """);
        Assert.True(lua.Get<bool>("City.Instance.isMainCity"));
        Assert.Equal("ahoy", lua.Get<string>("City.Instance.greeting"));
        Assert.Equal([1, 2, 3], lua.Get<int[]>("City.Instance.ids")!);
        Assert.Null(lua.Get<LuaTable>("Nowhere.Instance"));
        Assert.Equal("City.Instance should be a text and is a table",
            Assert.Throws<ScriptException>(() => lua.Get<string>("City.Instance")).Message);
        Assert.Equal("{\"ids\":[1,2,3],\"isMainCity\":true}", lua.Get<JsonValue>("City.Instance")!.ToString());

        var city = lua.Get<LuaTable>("City.Instance")!;
        Assert.Equal(["ahoy Mo", 3], city.Call("Greet", " Mo"));
        Assert.Equal(["ahoy!", 3], lua.Call("City.Instance.Greet", city, "!"));
        Assert.Equal("dotted", lua.Get<LuaTable>("Tips")!["a.b"]);
        city["hero"] = new Hero("Bo");
        Assert.Equal("Bo", lua.Get<string>("City.Instance.hero.Name"));
        Assert.Equal(lua.Get<LuaTable>("City.Instance"), city);
        Assert.Equal((0, 0), (lua.Call("Bad").Length, lua.Call("Missing.Function").Length));

        lua.RunFile("wmap/Unlock");
        lua.Set("Unlock.SceneType", 2);
        Assert.Equal(2, lua.Get<int>("Unlock.SceneType"));

        city.Dispose();
        Assert.Throws<ScriptException>(() => city["hero"]);
    }

    [Fact]
    public void FailuresShowBothSides()
    {
        using var lua = new Lua(path => path == "ui/Page.lua" ? "function Open(hero)\n  hero:Fail('no wind')\nend" : null);
        lua.RunFile("ui/Page.lua");
        var open = lua.Get<LuaFunction>("Open")!.As<Action<Hero>>();
        var problem = Assert.Throws<ScriptException>(() => open(new Hero()));
        Assert.Equal("ui/Page.lua:2: Hero.Fail: InvalidOperationException: no wind", problem.Message);
        Assert.Contains("ui/Page.lua:2: in", problem.StackTrace);
        Assert.Contains("Hero.Fail(String why)", problem.StackTrace);

        foreach (var (text, message) in new[]
        {
            ("Hero():Add(1, {})", "text:1: argument 2 of Hero.Add should be a number and is a table"),
            ("Hero():Add(1, 2^40)", "text:1: argument 2 of Hero.Add should be a number that fits Int32 and is a number"),
            ("Hero().Add(1, 2)", "text:1: A Hero is needed before the ':' and there is a number"),
            ("Hero():Show(true)", "text:1: No form of Hero.Show takes (true or false)"),
            ("Hero().Naem = 1", "text:1: Hero has nothing named Naem that scripts may use"),
            ("Hero().Rank = 1", "text:1: Rank cannot be set"),
            ("require 'nothing'", "text:1: there is no script nothing.lua"),
            ("local x = = 1", "text:1: unexpected symbol near '='"),
            ("coroutine.wrap(function() error('deep') end)()", "text:1: deep"),
            ("error({ code = 5 })", "table: "),
        }) Assert.StartsWith(message, Assert.Throws<ScriptException>(() => lua.Run(text)).Message);
    }

    // Everything must still work after a million calls each way, with failures and collections in between.
    [Fact]
    public void MillionsOfCallsLeaveNothing()
    {
        using var lua = new Lua { MostSeconds = 100 };
        lua.Run("""
            function Work(hero, count)
              local sum = 0
              local function same(x) return x + 1 end
              for i = 1, count do
                sum = sum + hero:Apply(i % 10 == 0 and function(x) return x + i // i end or same, 1)
                if i % 100 == 0 and not pcall(hero.Fail, hero, 'again') then sum = sum + 1 end
              end
              return sum
            end
            """);
        var work = lua.Get<LuaFunction>("Work")!.As<Func<Hero, int, int>>();
        var over = false;
        var collector = new Thread(() => { while (!over) { GC.Collect(); Thread.Sleep(1); } });
        collector.Start();
        try
        {
            long Settled()
            {
                GC.Collect();
                GC.WaitForPendingFinalizers();
                lua.Run("local _ = Hero():Apply(function() return 1 end, 1)");
                lua.Collect();
                return lua.Memory;
            }
            work(new(), 10_000);
            var before = Settled();
            Assert.Equal(3_010_000, work(new(), 1_000_000));
            // Less than half a byte for each call: what the collector is just giving back.
            Assert.InRange(Settled(), 0, before + 400_000);
            Assert.InRange(lua.Held, 0, 10);
        }
        finally
        {
            over = true;
            collector.Join();
        }
    }

    [Theory]
    [InlineData("while true do end")]
    [InlineData("while true do pcall(function() while true do end end) end")]
    [InlineData("coroutine.wrap(function() while true do end end)()")]
    [InlineData("while true do pcall(coroutine.wrap(function() while true do end end)) end")]
    [InlineData("coroutine.wrap(function() while true do pcall(coroutine.wrap(function() while true do end end)) end end)()")]
    [InlineData("while true do pcall(function() Hero():Apply(function() while true do end end, 1) end) end")]
    [InlineData("local function f() return f() end f()")]
    public void EndlessScriptIsStopped(string text)
    {
        using var lua = new Lua { MostSeconds = 0.2 };
        Assert.Contains("stopped after 0.2 seconds", Assert.Throws<ScriptException>(() => lua.Run(text)).Message);
        // On a busy machine even a short one may take as long.
        lua.MostSeconds = 60;
        Assert.Equal([500], lua.Run("local n = 0 for i = 1, 500 do n = coroutine.wrap(function() return i end)() end return n"));
    }

    // Each of these must fail, or give nothing that leads out.
    [Theory]
    [InlineData("return io or os or debug or package or dofile or loadfile or string.dump or warn")]
    [InlineData("return load('\\27Lua') or load(function() return nil end, 'x', 'b')()")]
    [InlineData("return require '../../secret' or 1")]
    [InlineData("return require '/etc/passwd' or 1")]
    [InlineData("return getmetatable(Hero()) or getmetatable('') or getmetatable(Hero) or getmetatable(_G) or nil")]
    [InlineData("return Hero():GetType()")]
    [InlineData("return Hero.Assembly")]
    [InlineData("return Hero.Recruit().Secret")]
    [InlineData("return Hero().Luck:Next()")]
    [InlineData("return System or Type or File or Process or Assembly")]
    [InlineData("return Hero().Add(Vector3(1, 2, 3), 1, 2)")]
    [InlineData("return Vector3(1, 2, 3).Length(Hero())")]
    [InlineData("return Hero().Add()")]
    [InlineData("return Hero():Apply(Hero(), 1)")]
    [InlineData("return rawset(Hero(), 'x', 1)")]
    [InlineData("return setmetatable(Hero(), {})")]
    [InlineData("return setmetatable({}, { __gc = function() end })")]
    [InlineData("return collectgarbage('stop')")]
    [InlineData("local t = {} for i = 1, 1e9 do t[i] = ('x'):rep(1000) .. i end return t")]
    [InlineData("return ('x'):rep(1 << 40)")]
    [InlineData("return table.move({}, 1, 1 << 50, 2)")]
    [InlineData("local function f(g) return g(g) + 1 end return f(f)")]
    [InlineData("local h = Hero() local function f(x) return h:Apply(f, x) end return f(1)")]
    [InlineData("local t = {} t.t = t return JsonValue(t)")]
    [InlineData("return Hero():Apply(coroutine.yield, 1)")]
    [InlineData("error(setmetatable({}, { __tostring = function() error('again') end }))")]
    public void ScriptCannotGetOut(string text)
    {
        using var lua =
            new Lua(path => path.Contains("secret") || path.StartsWith('/') ? "return 'secret'" : null) { MostMemory = 20 << 20 };
        try { Assert.All(lua.Run(text), value => Assert.Contains(value, new object?[] { null, false })); }
        catch (ScriptException) { }
        Assert.Equal([3], lua.Run("return Hero():Add(1, 2)"));
    }

    [Fact]
    public void RuntimeEndsAfterTheScriptThatEndsIt()
    {
        var lua = new Lua();
        var hero = new Hero { Anything = null };
        hero.Changed += _ => lua.Dispose();
        lua.Set("hero", hero);
        Assert.Equal([false, 3], lua.Run("hero:Raise(1) collectgarbage() return IsValid(nil), hero:Add(1, 2)"));
        Assert.False(lua.IsAlive);
        Assert.Equal("The scripts have ended", Assert.Throws<ScriptException>(() => lua.Run("return 1")).Message);
    }
}
