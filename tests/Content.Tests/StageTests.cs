using static Velmora.Tests.Repository;

namespace Velmora.Tests;

public class StageTests
{
    [Fact]
    public void Pages_find_what_they_move_on_the_stage_of_heroes()
    {
        using var world = new World();
        var file = Path.GetTempFileName();
        try
        {
            File.WriteAllBytes(file, Jobs.Single(job => job.Package == "ui/heroshow").Make());
            var package = Package.Open("ui/heroshow", file)!;
            var stage = package.Load<Template>("HeroShow")!.Root;
            None(from path in (string[])["Show/Hero_platform/Hero_platform", "Show/Hero_platform/character_shadow", "Show/BGCamera/Plane", "Show/LowLight"] where stage.Find(path) is null select path);
            // It looks at the platform.
            Assert.True(stage.Find("Show/Camera")!.Get<Camera>()!.ToViewport(new(0, 0.5f, 1.5f)) is { X: > 0.4f and < 0.6f, Y: > 0.1f and < 0.9f, Z: > 1 });
            Assert.NotNull(stage.Find("Show/Light/Directional light for hero")!.Get<Light>());
            Assert.All((string[])["low", "a", "b", "c", "s"], grade => Assert.NotNull(package.Load<Material>("Hero_platform_" + grade)));
            package.Close(withObjects: true);
        }
        finally { File.Delete(file); }
    }
}
