using Velmora.Engine;
using Xunit;

namespace Velmora.Tests;

public sealed class FirstLettersTests
{
    [Fact]
    public void ALetterComesOnceItsWriterHasBeenMetAndOnlyOnce()
    {
        const int chapter = 10001, captain = 9001, fromStageFive = 3, fromStageSeven = 2;
        using var harbour = new Harbour(new(), "mira");
        var mira = harbour["mira"];
        int[] Letters() => [.. mira.Call("email_list")[1].Select(letter => letter.Int(3)).Order()];
        void Win(int stage)
        {
            var begun = mira.Call("start_scene", [1, chapter, chapter * 100 + stage, 0, JsonValue.List(captain)]);
            Assert.Equal(0, begun.Int(0));
            harbour.Ahead += TimeSpan.FromMinutes(1);
            Assert.Equal(0, mira.Call("balance_scene", [1, chapter, chapter * 100 + stage, 3, 1, begun[1][0].Text(0)]).Int(0));
        }

        for (var stage = 1; stage < 5; stage++) Win(stage);
        Assert.Equal([1], Letters());
        Win(5);
        Assert.Equal([1, fromStageFive], Letters());

        // Somebody who came when a newcomer got all of them at once.
        harbour.Look(server =>
        {
            var role = server.Store[$"players/{harbour.Ids["mira"]}"];
            var early = role["mails"][0].Copy();
            early[3] = fromStageSeven;
            role["mails"].Add(early);
            return 0;
        });
        for (var stage = 6; stage < 8; stage++) Win(stage);
        Assert.Equal([1, fromStageSeven, fromStageFive], Letters());

        // Nobody hears of tasks before the board for them is open.
        harbour.Ahead += TimeSpan.FromDays(1);
        mira.Call("daily_quest_status");
        Assert.Equal([1, fromStageSeven, fromStageFive], Letters());
    }
}
