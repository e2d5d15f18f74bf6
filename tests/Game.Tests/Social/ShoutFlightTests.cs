using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class ShoutFlightTests : TestGame
{
    /// <summary>Not even in the first frame of the second one.</summary>
    [Fact]
    public void TwoShoutsOfATrackNeverMeet()
    {
        var track = new Node("pos1");
        track.NeedBox().PlaceAt(0, 0, 1280, 40);
        var item = new Node("item", track);
        item.NeedBox().PlaceAt(0, 0, 560, 40);
        var flight = item.Add<RuntimeMoveUIElement>();
        (flight.start, flight.end, flight.time) = (new(1580, 0, 0), new(-400, 0, 0), 11);
        var text = new Node("text", item).Add<Label>();
        item.Active = false;

        const string shout = "That is no mountain, that is somebody's hat!";
        var wait = 0f;
        using var player = World.On(Phase.Frame, () =>
        {
            if ((wait -= World.Clock.Delta) <= 0) wait = DanmuPlayer.PlayDanmu(new("Pip", 9001, Colour.White, shout), track);
        });
        while (World.Clock.Now < 30)
        {
            Frames();
            var places = track.Children.Where(line => line.Name == "playing_item").Select(line => line.NeedBox().Place.X).Order().ToArray();
            foreach (var (before, after) in places.Zip(places.Skip(1)))
                Assert.True(after - before > text.Measure(shout), $"after {World.Clock.Now} s: {string.Join(", ", places)}");
        }
        Assert.True(track.Children.Count(line => line.Name == "playing_item") > 2);
    }
}
