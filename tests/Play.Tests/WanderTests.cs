using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>
/// Somebody who reads nothing and presses everything: <c>VELMORA_PRESSES=3000 ./test Wander</c>, with VELMORA_SEED for another one, and
/// with VELMORA_LEVEL as another captain. No two walks are alike, for answers come when they come; so nobody else waits for him.
/// </summary>
public sealed partial class WanderTests() : Playing(level: Chosen("VELMORA_LEVEL", 60))
{
    // They end the game, or lead to another account.
    static readonly string[] left = ["BtnLeave", "BtnExit", "BtnAccount", "BtnLogout"];
    const int frames = 12, tiresAfter = 40;
    /// <summary>Megabytes by which the second half of a walk may add to what is held.</summary>
    const long level = 50;

    static int Chosen(string name, int or) => int.TryParse(Environment.GetEnvironmentVariable(name), out var number) ? number : or;
    /// <summary>What lies below the uppermost page can't be reached.</summary>
    static Node Top => UIManager.Instance.CurrentPage?.Node.IfAlive() ?? UIManager.Instance.UIRoot;

    void Look(int count)
    {
        for (; count > 0; count--) Frame();
    }

    [Fact]
    public void WhoeverPressesAtRandomCanAlwaysGoOn()
    {
        var presses = Chosen("VELMORA_PRESSES", 0);
        Assert.SkipWhen(presses == 0, "Set VELMORA_PRESSES to let him walk");
        // What is held is measured here.
        MemoryUtil.Compacts = true;
        BeginAs("Rando");
        var (random, pressed) = (new Random(Chosen("VELMORA_SEED", 1)), new List<string>());
        var held = 0L;
        for (var i = presses; i > 0; i--)
        {
            if (i == presses / 2) held = Held();
            Press(random, pressed);
            Look(frames);
            if (i % tiresAfter == 0) GoHome(random, pressed);
            if (Failures.Count > 0) break;
        }
        Assert.True(Failures.Count == 0, $"{string.Join('\n', Failures.Take(3))}\nafter\n{string.Join('\n', pressed.TakeLast(8))}");
        // The first half brings the code of all pages into memory.
        Assert.InRange(Held() - held, long.MinValue, level);
    }

    /// <summary>Megabytes that are left when everything unused has gone.</summary>
    long Held()
    {
        for (var i = 0; i < 3; i++)
        {
            ResMgr.Instance.UnloadUnusedAssets();
            Look(frames);
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        NativeHeap.GiveBack();
        return Environment.WorkingSet >> 20;
    }

    static void Press(Random random, List<string> pressed)
    {
        var all = Top.Tree(inactive: false).Where(node => node.IsActive && Array.IndexOf(left, node.Name) < 0)
            .Select(node => node.Get<Control>()).Where(control => control is Button or Toggle && control.Usable).ToArray();
        if (all.Length == 0) return;
        var control = all[random.Next(all.Length)]!;
        pressed.Add(control.Node.Path);
        // A cannon fires as the finger goes down, and a duel may wait for its first shot.
        var finger = control.Node.Get<PointerListener>();
        finger?.Pressed.Raise(new());
        if (control is Button button) button.Click(); else ((Toggle)control).Click();
        finger?.Released.Raise(new());
    }

    /// <summary>The way back is always open, also out of a fight.</summary>
    void GoHome(Random random, List<string> pressed)
    {
        // A fight has to be fought to its end. Frames tell no time: they are short while something is waited for.
        const double patience = 600;
        var began = World.Clock.Real;
        for (var frame = 0; World.Clock.Real - began < patience; frame++)
        {
            if (GameMgr.Instance is not { } game) break;
            if (game.IsInMainCity && UIManager.Instance.CurrentPage is null && Hand.Find("MainCityUIScreen/Dock") is not null) return;
            // A fight is fought on, and a question that comes with each way back wants another answer for once.
            if (frame % 20 == 0 && (frame % 100 == 0 || !UIManager.Instance.ExistPage || !UIManager.Instance.GoBack()))
                Press(random, pressed);
            Look(1);
        }
        Assert.Fail($"Nobody gets home from {UIManager.Instance.CurrentPage} over {UIManager.Instance.CurrentScreen} after\n"
            + $"{string.Join('\n', pressed.TakeLast(12))}");
    }
}
