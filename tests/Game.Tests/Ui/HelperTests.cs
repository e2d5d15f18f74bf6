using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

public class PageHelperTests : TestGame
{
    readonly Node page;
    public PageHelperTests() => page = new("page");
    Node Child(string name, Node? under = null) => new(name, under ?? page);

    [Fact]
    public void CopiesAreNamedByTheirNumber()
    {
        var item = Child("Item");
        item.Active = false;
        Assert.Equal(["Item0", "Item1", "Item2"], UIUtility.InstantiateGameObject(item, 3, true).Select(copy => copy.Name));
        Assert.Same(item, page.Find("Item0"));
        Assert.True(item.Active);
        Assert.Empty(UIUtility.InstantiateGameObject(item, 0, true));
        Assert.Equal("Item0", item.Name);
    }

    [Fact]
    public void SwitchesFollowWhatIsSeen()
    {
        var button = Child("Btn", Child("Grp"));
        UIUtility.SetVisible(page, "Grp", false);
        UIUtility.SetChildActive(page, "Grp/Btn", false);
        Assert.True(button.Active);
        UIUtility.SetVisible(page, "", false);
        Assert.False(page.Active);
        Assert.Null(UIUtility.SetVisible(page, "Grp/Nothing", true));
        page.Destroy(); Frames();
        Assert.Null(UIUtility.FillText(page, "Grp", "late"));
    }

    [Fact]
    public void AButtonHidesItsHoldAndKeepsItsFace()
    {
        var held = Child("Btn").Add(new LongPressButton { pressTime = 0.1f });
        var (presses, ends) = (0, 0);
        held.onLongPress.Add(() => presses++);
        held.onLongPressEnd.Add(() => ends++);
        ((IPressed)held).Down(new());
        held.Node.Active = false; held.Node.Active = true;
        Frames(10);
        Assert.Equal((0, 0), (presses, ends));
    }

    [Theory]
    [InlineData("#F74737FF", 247, 71, 55, 255), InlineData("#f43e35", 244, 62, 53, 255), InlineData("red", 255, 255, 255, 255), InlineData("#1234567", 255, 255, 255, 255), InlineData(null, 255, 255, 255, 255)]
    public void ColoursAreReadOrWhite(string? text, int r, int g, int b, int a)
    {
        var colour = UIUtility.StringToColor(text);
        Assert.Equal((r, g, b, a), ((int)(colour.R * 255 + 0.5f), (int)(colour.G * 255 + 0.5f), (int)(colour.B * 255 + 0.5f), (int)(colour.A * 255 + 0.5f)));
    }

    // What players may write to each other must neither break a page nor reach beyond its line.
    [Theory]
    [InlineData("<color=#ff0000>"), InlineData("</color></color></a>"), InlineData("<a href=x>"), InlineData("<quad name=face1 size=9999 width=1 />"), InlineData("<quad name=face1 size=5% width=1 />")]
    [InlineData("{0} {1:X} {"), InlineData("\ud83d"), InlineData("\udc00\ud83d x"), InlineData("%s %n \\q"), InlineData("[1DF427]x[-]"), InlineData("\r\n\t\0")]
    public void PlayersTextsBreakNothing(string text)
    {
        foreach (var written in new[] { text, PlayerText.Defuse(text), string.Concat(Enumerable.Repeat(text, 10_000 / text.Length)) })
        {
            var label = Child("Lbl").Add(new Label { Wrap = true });
            label.Box.Size = new(300, 40);
            var chat = label.Node.Add<UITextHref>();
            chat.SetText(written);
            Assert.True(float.IsFinite(chat.CalcWidth(written)) && float.IsFinite(label.WantedHeight()));
            Assert.True(chat.CalcWidth("<quad name=face1 size=9999 width=1 />") < 100);
        }
        Assert.DoesNotContain('<', PlayerText.Defuse(text));
        Assert.Contains(text, "{0}".Fill(text));
    }
}
