using System.Collections;
using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>A game with packages of its own in a folder that goes with the test.</summary>
public abstract class ResourceTest : TestGame
{
    private protected readonly ResMgr manager;
    private protected readonly Packages packages;
    protected readonly List<string> heard = [];

    protected ResourceTest() : base(Fresh()) =>
        (manager, packages) = (new Node("Resources").Add<ResMgr>(), new(World.Platform.Folders.BuiltIn));
    public override void Dispose()
    {
        base.Dispose();
        Directory.Delete(Path.GetDirectoryName(World.Platform.Folders.BuiltIn)!, recursive: true);
    }
    static Platform Fresh()
    {
        var folder = Directory.CreateTempSubdirectory("velmora").FullName;
        return new() { Folders = new(Path.Combine(folder, "saved"), Path.Combine(folder, "built")) };
    }

    protected void Run(IEnumerator steps) { var routine = World.Run(steps); Until(() => routine.Ended); }
    protected void Until(Func<bool> holds)
    {
        for (var i = 0; !holds(); i++)
        {
            Assert.True(i < 60_000, $"never happened; heard: {string.Join(", ", heard)}");
            // No time passes during a load. On a busy machine it takes so long that whatever takes turns would come at once.
            World.Step(Operation.AnyAtWork ? 0 : 1 / 30d);
            Thread.Sleep(1);
        }
    }
    /// <summary>Writes the mapping and reads it.</summary>
    protected void Begin() { packages.Done(); Run(manager.LoadResMapping()); }
}
