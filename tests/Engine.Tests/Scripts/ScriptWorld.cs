using System.Numerics;
using Velmora.Engine;

namespace Velmora.Tests;

[Scripted]
public enum Quality { Low = 1, High }

[Scripted]
public class Hero(string name = "Lin", int level = 5) : IMortal
{
    public const int MaxLevel = 99;
    public static Hero Captain { get; set; } = new("Captain");
    public static Hero Recruit() => new Sailor();
    public static int Twice(int value) => value * 2;

    public string Name { get; set; } = name;
    public int Level { get; set; } = level;
    public long Id = 9007199254740993;
    public Quality Quality { get; set; } = Quality.High;
    public int Rank { get; private set; } = 3;
    public string Motto { get; init; } = "on";
    public Vector3 Place { get; set; }
    public List<int> Skills { get; } = [3, 4];
    public Dictionary<string, Hero> Friends { get; } = [];
    public JsonValue Data { get; set; } = JsonText.Read("""{"id":7,"list":[1,null,"x"],"deep":{"flag":true}}""");
    public object? Anything { get; set; }
    public LuaFunction? Hook { get; set; }
    public event Action<int>? Changed;
    public Random Luck { get; } = new(1);
    public bool IsAlive { get; private set; } = true;

    public int Add(int a, int b) => a + b;
    public string Show(int value) => "int " + value;
    public string Show(long value) => "long " + value;
    public string Show(string text) => "text " + text;
    public string Show(string text, int count, bool loud = true) => $"{text} {count} {loud}";
    public string Show(Hero hero) => "hero " + hero.Name;
    public string Show(LuaTable table, Action call) => "listener";
    public string Join(string with, params object?[] parts) => string.Join(with, parts);
    public int Sum(int[] values) => values.Sum();
    public bool Find(string text, out int place, out string rest) { place = 3; rest = text + "!"; return true; }
    public string Kind(object? value) => value?.GetType().Name ?? "null";
    public void Fail(string why) => throw new InvalidOperationException(why);
    public void Die() => IsAlive = false;
    public void Raise(int value) => Changed?.Invoke(value);
    public int Apply(Func<int, int> change, int value) => change(value) + 1;
    public string Each(Func<LuaTable, string, double, string> call, LuaTable self) => call(self, "海", 0.5);
    public byte[] Bytes(byte[] bytes) => [.. bytes.Reverse()];
    public override string ToString() => "hero " + Name;
}

/// <summary>Adds nothing for scripts but one member.</summary>
public class Sailor : Hero
{
    [Scripted] internal int Rage => 7;
    public int Secret => 8;
}

[Scripted("Tools.Names")]
public static class NameTools
{
    [Scripted("Short")] public static string Shorten(string name) => name[..1];
}
