using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class BatchTests : TestGame
{
    const int answer = 538;
    readonly List<string> sent = [], undone = [];
    int result;
    readonly Batch<string> skills;

    public BatchTests() => skills = Make(prompt: false);

    Batch<string> Make(bool prompt) => new(2, (hero, counts) =>
    {
        if (result == 0) sent.Add($"{hero} {string.Join(' ', counts)}");
        return result;
    }, answer, (hero, counts) => undone.Add($"{hero} {string.Join(' ', counts)}")) { Quiet = 1, Most = 5, Prompt = prompt };

    static void Answer(int code) => EventMgr.Raise(answer, new object[] { code, 0 });

    [Fact]
    public void UsesGoTogetherAndWithTheirHero()
    {
        skills.Add("Fenna", 0);
        Frames(20);
        skills.Add("Fenna", 1);
        Frames(20);
        Assert.Empty(sent);
        Frames(15);
        Assert.Equal(["Fenna 1 1"], sent);
        // The next ones wait for the answer, and another hero's do not mix with them.
        skills.Add("Fenna", 0, 2);
        skills.Add("Bo", 1);
        skills.Flush();
        Assert.Single(sent);
        Answer(22);
        Assert.Equal(("Fenna 1 1", "Fenna 2 0"), (Assert.Single(undone), sent[^1]));
        Answer(0);
        Assert.Equal("Bo 0 1", sent[^1]);
        Answer(0);
        Assert.False(skills.Busy);
    }

    /// <summary>Whoever presses on and on sees something come of it all the time.</summary>
    [Fact]
    public void TheFirstUseGoesAtOnceAndOthersEverySoOften()
    {
        var lessons = Make(prompt: true);
        for (var tap = 0; tap < 5; tap++)
        {
            lessons.Add("Fenna");
            Frames(1);
            if (lessons.Sending) Answer(0);
            Frames(17);
        }
        Assert.Equal(["Fenna 1 0", "Fenna 1 0", "Fenna 2 0"], sent);
    }

    [Fact]
    public void WhatMustWaitIsKeptAndWhatIsRefusedIsTakenBack()
    {
        result = 3;
        skills.Add("Fenna", 0, 5);
        Frames(3);
        result = 0;
        Frames(1);
        Assert.Equal(["Fenna 5 0"], sent);
        Answer(0);
        result = 2;
        skills.Add("Fenna");
        skills.Flush();
        Assert.Equal(["Fenna 1 0"], undone);
        Assert.False(skills.Busy);
    }
}
