using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public class ScriptTests
{
    // What a script says, and what its results look like as JSON.
    [Theory]
    [InlineData("return Hero.Captain:Add(2, 3), Hero.Twice(4), Hero.MaxLevel, Quality.High", "5 8 99 2")]
    [InlineData("local h = Hero('Mo') return h.Name, h.Level, Hero('Bo', 7).Level, tostring(h)", "Mo 5 7 hero Mo")]
    [InlineData("local h = Hero() return h:Show(3), h:Show(3000000000), h:Show('x'), h:Show('x', 2), h:Show('x', 2, false), h:Show(h), h:Show({}, print)", "int 3 long 3000000000 text x x 2 True x 2 False hero Lin listener")]
    [InlineData("return Hero().Id, Hero().Id == 9007199254740993, Hero():Add(10 / 2, 7 / 2)", "9007199254740993 True 8")]
    [InlineData("return Hero.Recruit().Rage, Hero.Recruit():Add(1, 1), Tools.Names.Short('海的')", "7 2 海")]
    [InlineData("local h = Hero() h.Level, h.Name, h.Quality, h.Id = 8, '海', Quality.Low, 1 return h.Level, h.Name, h.Quality, #h.Name, h.Id", "8 海 1 3 1")]
    [InlineData("local h = Hero() h.Place = Vector3(1, 2, 3) + Vector3(1, 1, 1) * 2 local p = h.Place p.X = 9 return p.X, h.Place.X, h.Place == Vector3(3, 4, 5)", "9 3 True")]
    [InlineData("return Hero():Find('a')", "True 3 a!")]
    [InlineData("local h = Hero() return h:Join('-', 1, 'b', 2.5), h:Join('-'), h:Sum({1, 2, 3}), h:Bytes('\\0\\255'):byte(1, 2)", "1-b-2.5  6 255 0")]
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
    public void ScriptsAndProgramTalk(string text, string results)
    {
        using var lua = new Lua(path => path == "ui/Login.lua" ? "runs = (runs or 0) + 1 return { title = 'login' }" : null);
        Assert.Equal(results, string.Join(' ', lua.Run(text).Select(value => value ?? "null")));
    }
}
