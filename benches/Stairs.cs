using Velmora.Game;
using Velmora.Tables;
using Velmora.Tests;

namespace Velmora.Bench;

/// <summary>How far up the Thousand Steps a captain's usual crew comes: fights won before each landing of a boss, and there.</summary>
static class Stairs
{
    const int scene = 60001, tries = 6;

    [Bench("stairs", "how far up the Thousand Steps a usual crew gets")]
    internal static void Run()
    {
        using var setting = new RealFights();
        var views = new SceneItem(scene).DungeonItems;
        int Won(int captain, int landing) => Enumerable.Range(1, tries).Count(seed => Fought.Live(
            new(scene, views[Steps.View(landing)].Id, GrownCaptain.Crew(captain),
                new TowerItem(new(1), landing).Enemies, offline: true), seed).Score > 0);

        foreach (var captain in new[] { 20, 25, 30, 38, 45, 53, 60, 70 })
            Console.WriteLine($"  captain {captain}, of {tries}:  " + string.Join("  ", Enumerable.Range(1, Steps.Landings / Steps.Boss)
                .Select(part => part * Steps.Boss).Select(boss => $"{boss}: {Won(captain, boss - 1)}, {Won(captain, boss)}")));
    }
}
