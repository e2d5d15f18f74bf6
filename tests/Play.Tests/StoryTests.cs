using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class StoryTests : Playing
{
    [Fact]
    public void EverybodyIsHeardOnceAndTheFightGoesOn()
    {
        BeginAs("Bess");
        DialogManager.Silent = false;
        const int first = 10001011;
        var ended = 0;
        UIManager.Instance.PerformLuaDialog(first, null, (_, id) => ended = id);
        UIManager.Instance.PerformDialog(10001013);
        // One line after the other; a touch shows the whole text, the next one goes on.
        Play(Hand.See("UIDialogNew/BtnNext"), Until(() => Hand.Find("UIDialogNew/Story/Content")?.Get<Label>() is { Text.Length: > 5 }), Hand.Tap("UIDialogNew/BtnNext"), Hand.Tap("UIDialogNew/BtnNext"));
        Play(Hand.See("UIDialogNew/Left/9001talk"), Hand.Tap("UIDialogNew/BtnSkip"), Until(() => ended == first));
        Play(Until(() => UIManager.Instance.IsDoingDialog && Hand.Find("UIDialogNew/BtnSkip") is not null), Hand.Tap("UIDialogNew/BtnSkip"), Until(() => !UIManager.Instance.IsDoingDialog));
        // A dialogue that nobody has written holds nobody up.
        UIManager.Instance.PerformDialog(77);
        Play(Until(() => !UIManager.Instance.IsDoingDialog));
        // What was said stays said.
        StoryTeller.Instance.Keep(first);
        Assert.True(StoryTeller.Instance.HasSaid(first));
        Assert.Empty(Failures);
    }
}
