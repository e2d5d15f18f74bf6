using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class WebImageTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("velmora").FullName;
    readonly World world;
    string answer = "";
    readonly Network network;

    public WebImageTests()
    {
        network = new(address => address.StartsWith("http") ? answer : address);
        world = new(new() { Folders = new(Path.Combine(folder, "saved"), folder), Http = network });
    }
    public void Dispose()
    {
        world.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    Texture? Ask(string name, int version)
    {
        var request = new WebImageRequest(name, version);
        for (var i = 0; request.MoveNext(); i++)
        {
            Assert.True(i < 60_000);
            world.Step(0.01);
            Thread.Sleep(1);
        }
        return request.Texture;
    }

    [Fact]
    public void APictureIsFetchedOncePerVersion()
    {
        answer = Path.Combine(folder, "answer");
        File.WriteAllText(answer, "<html>Sorry</html>");
        Assert.Null(Ask("ship.png", 3));
        File.WriteAllBytes(answer, Convert.FromBase64String(
            "iVBORw0KGgoAAAANSUhEUgAAAAIAAAACCAIAAAD91JpzAAAAEElEQVR4nGP4z8AARAwQCgAf7gP9i18U1AAAAABJRU5ErkJggg=="));
        Assert.Equal(2, Ask("ship.png", 3)?.Width);
        Assert.Equal(2, Ask("ship.png", 3)?.Width);
        Assert.Equal(2, network.Asked.Count(address => address.StartsWith("http")));
        Assert.NotNull(Ask("ship.png", 4));
        Assert.Equal(3, network.Asked.Count(address => address.StartsWith("http")));
        // A name is a plain file name, and only a value in the query.
        Assert.Null(Ask("../../outside.png", 1));
        Ask("a&b=c.png", 1);
        Assert.EndsWith("?filename=a%26b%3Dc.png", network.Asked[^1]);
    }
}
