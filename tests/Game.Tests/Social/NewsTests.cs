using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public sealed class NewsTests : TestGame
{
    public NewsTests() => RealTables.Load();

    [Theory]
    [InlineData("""[2, [1, "Pip", 9021, 5]]""",
        "<color=#fbdb54>[Pip]</color> has met <a href=9021><color=#fba309>[*]</color></a> at the Dry Anchor.")]
    [InlineData("""[9, [1, "<b>Pip", 3]]""", "<color=#fbdb54>[＜b＞Pip]</color> has climbed to place 3 in the Net Loft.")]
    [InlineData("""[10, [1, "Pip", 3]]""", "<color=#fbdb54>[Pip]</color> has climbed to place 3 in the Great Net Loft.")]
    [InlineData("""[7, [0, 5]]""", "The harbour closes in 5 minutes.")]
    [InlineData("""[8, [0, ["Eels"], ["Otters", "Whelks"]]]""",
        "At the Regatta, <color=#fbdb54>[Eels]</color> came home before <color=#fbdb54>[Otters]</color> <color=#fbdb54>[Whelks]</color>.")]
    [InlineData("""[2, [1, "Pip", 999999, 5]]""", null)]
    public void DeedsAreToldInTheWordsOfTheirTable(string entry, string? told)
    {
        var (type, of) = (JsonText.Read(entry).Int(0), JsonText.Read(entry)[1]);
        var text = News.Tell(type, of);
        if (told?.Split('*') is [var begin, var end])
            Assert.True(text!.StartsWith(begin, StringComparison.Ordinal) && text.EndsWith(end, StringComparison.Ordinal), text);
        else Assert.Equal(told, text);
    }

    [Fact]
    public void ABatchThatCannotBeToldLosesNoneOfTheOthers()
    {
        var news = BroadMessageMgr.Instance;
        news.StartNotice(JsonText.Read("""[[9, [1, "Pip"]], "nonsense", [9, [1, "Pip", 2]], [0, [1]]]"""));
        Assert.EndsWith("place 2 in the Net Loft.", news.GetHeadMessage());
        Assert.Null(news.GetHeadMessage());
        news.StartGMNotice(JsonText.Read("""[["high"], "nonsense", [1, "Fog.", 10]]"""));
        Assert.Equal(("Fog.", 10f), (news.GetHeadGMNotice(out var seconds), seconds));
    }

    [Fact]
    public void TheMostUrgentNoticeOfTheOperatorsRunsFirst()
    {
        var news = BroadMessageMgr.Instance;
        news.StartGMNotice(JsonText.Read("""[[2, "Fog.", 10], [3, "Fire!", 10], [1, "Fresh buns.", 10]]"""));
        Assert.Equal(["Fire!", "Fog.", "Fresh buns."], Enumerable.Range(0, 3).Select(_ => news.GetHeadGMNotice(out float _)));
    }
}
