using System.Reflection;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>Hears everything, and ends the battle in the middle of it.</summary>
public class Spoiler : DispatchProxy
{
    public int Left;
    public LogicBattle? Battle;

    protected override object? Invoke(MethodInfo? method, object?[]? args)
    {
        if (method!.Name != nameof(IBattleListener.KeepState) && --Left == 0) Battle!.Clear();
        if (method.Name is nameof(IBattleListener.IsLoaded) or nameof(IBattleListener.IsVisible) or "get_IsBattleUIShow") return true;
        return method.ReturnType is { IsValueType: true } type && type != typeof(void) ? Activator.CreateInstance(type) : null;
    }
}

public sealed class InterruptionTests : TestGame
{
    /// <summary>Scripts hear what happens while it happens, and may leave the battle there and then.</summary>
    [Fact]
    public void ABattleMayEndAtAnyMoment()
    {
        RandomBattles.Prepare();
        var chance = new BattleRandom(5);
        var cut = 0;
        for (var number = 1; number <= 200; number++)
        {
            var listener = DispatchProxy.Create<IBattleListener, Spoiler>();
            var battle = new LogicBattle(RandomBattles.Make(number), listener);
            ((Spoiler)(object)listener).Battle = battle;
            // Most of them fall into the fight.
            ((Spoiler)(object)listener).Left = chance.NextInt(1, 1500);
            battle.Start(number);
            for (var step = 0; step < 1500 && !battle.IsDisposed; step++) battle.Update(LogicBattle.fixed_delta_time);
            if (battle.IsDisposed) cut++;
        }
        Assert.InRange(cut, 100, 200);
    }
}
