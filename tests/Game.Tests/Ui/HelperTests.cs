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
    [InlineData("<quad name=../../x size=40 width=1 />"), InlineData("<quad name= size=1 width=1 /><"), InlineData("<color=>"), InlineData("<a href=>x</a>"), InlineData("<")]
    [InlineData("{0} {1:X} {"), InlineData("\ud83d"), InlineData("\udc00\ud83d x"), InlineData("\ud83d\udc80"), InlineData("%s %n \\q"), InlineData("[1DF427]x[-]"), InlineData("\r\n\t\0")]
    [InlineData("\u202e\u200f\u0301\u0301\u0301\u0301"), InlineData("船长，你好")]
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
            // It is drawn too, and whatever follows it keeps its own look.
            Gallery.Picture(label.Node);
            var line = Child("Line").Add(new Label { Text = $"{PlayerText.Defuse(written)}|" });
            line.Box.Size = new(1e7f, 20);
            Assert.EndsWith("|", line.Shown);
        }
        Assert.DoesNotContain('<', PlayerText.Defuse(text));
        Assert.Contains(text, "{0}".Fill(text));
    }
}

/// <summary>Pages as the helpers of code and scripts fill them, with the real looks.</summary>
public sealed class PageFillTests : ResourceTest
{
    readonly Node page;
    public PageFillTests()
    {
        Kit.Open(Path.Combine(PageTests.content, "pages/kit"), Path.Combine(PageTests.content, "fonts"));
        packages.Add("ui/comm/framelib", "border_item_1.look", "border_item_5.look").Add("res/atlas_newcommon", "btn_normal.look", "btn_grey.look");
        Begin();
        // In memory, pictures arrive within the call that asks for them.
        var loads = packages.Mapping.Packages.Values.SelectMany(package => package.Assets.Select(name => Load.Picture(package.Name, name).For(null))).ToArray();
        Until(() => loads.All(load => load.Done));
        Assert.All(loads, load => Assert.NotNull(load.Result));
        page = PageReader.Read("dialog.xml", File.ReadAllText(Path.Combine(PageTests.content, "pages/examples/dialog.xml"))).Root;
    }

    static void Fill(Node page)
    {
        UIUtility.FillText(page, "GrpMid/LblContent", "Fill {0}, not <color=Gain>%s</color>", true);
        UIUtility.FillTextGo(page, "GrpMid/Item0/LblNumber", UIUtility.ShowItemCount(15350));
        UIUtility.FillFrameByQuality(5, page.Find<Picture>("GrpMid/Item1/ImgFrame"));
        UIUtility.FillGreyMaterial(page.Find<Picture>("GrpMid/Item0/ImgIcon"));
        UIUtility.SetTextColorWithShadow(page.Find<Label>("GrpMid/LblGain"), UIUtility.StringToColor("#f43e35"));
        UIUtility.DisableButton(page.Find<Button>("GrpMid/BtnOK"), true);
        UIUtility.SetVisible(page, "GrpMid/BtnCancel", false);
    }

    [Fact]
    public void ScriptsFillAPageAsCodeDoes()
    {
        var lua = GameMgr.Instance.LuaMgr = new();
        lua.Run("""
            function Fill(page)
              local function at(path, kind) return page:Find(path):Get(kind) end
              UIUtility.FillText(page, "GrpMid/LblContent", "Fill {0}, not <color=Gain>%s</color>", true)
              UIUtility.FillTextGo(page, "GrpMid/Item0/LblNumber", UIUtility.ShowItemCount(15350))
              UIUtility.FillFrameByQuality(5, at("GrpMid/Item1/ImgFrame", "Picture"))
              UIUtility.FillGreyMaterial(at("GrpMid/Item0/ImgIcon", "Picture"))
              UIUtility.SetTextColorWithShadow(at("GrpMid/LblGain", "Label"), UIUtility.StringToColor("#f43e35"))
              UIUtility.DisableButton(at("GrpMid/BtnOK", "Button"), true)
              UIUtility.SetVisible(page, "GrpMid/BtnCancel", false)
            end
            """);
        var byCode = Gallery.Picture(page, Fill);
        Assert.NotEqual(byCode, Gallery.Picture(page));
        Assert.Equal(byCode, Gallery.Picture(page, page => lua.Call("Fill", page)));
    }

    [Fact]
    public void WhatIsMissingIsClearedKeptOrReplaced()
    {
        var picture = new Node("Img").Add<Picture>();
        string? After(Action fill) { fill(); return picture.Sprite?.Name; }
        Assert.Equal("border_item_5", After(() => UIUtility.FillFrameByQuality(5, picture)));
        Assert.Equal("border_item_5", After(() => UIUtility.FillEmptyFrame(picture)));
        Assert.Null(After(() => UIUtility.FillFrameByQuality(9, picture)));
        Assert.Equal("border_item_1", After(() => Looks.Put(picture, Looks.Frames, "gone", "border_item_1")));
    }
}

public class ItemTextTests : TestGame
{
    [Theory]
    [InlineData(999, "999"), InlineData(1000, "1.0K"), InlineData(15350, "15.4K")]
    public void CountsAreShort(int count, string text) => Assert.Equal(text, UIUtility.ShowItemCount(count));

    [Theory]
    [InlineData(9999, "9999/1"), InlineData(10999, "1MSG_WAN/1"), InlineData(15000, "1.5MSG_WAN/1"), InlineData(123456, "12MSG_WAN/1"), InlineData(0, "0/1")]
    public void CostsTellWhatIsHeld(int held, string text)
    {
        var label = new Node("Lbl").Add<Label>();
        UIUtility.FillItemCostTextFormat(label, 1, held);
        Assert.Equal(text, label.Shown);
        Assert.Equal(held < 1, label.Text!.Contains(FontColorInfo.Red));
    }

    [Theory]
    [InlineData("A quiet man. <Mind the tide.>", "A quiet man. ", "Mind the tide."), InlineData("plain", "plain", ""), InlineData("half <", "", ""), InlineData("a > b < c", "a > b < c", "")]
    public void WhatAHeroSaysStandsApart(string text, string description, string quotation)
    {
        var (first, second) = (new Node("A").Add<Label>(), new Node("B").Add<Label>());
        UIUtility.FillFellowDescription(text, first, second);
        Assert.Equal((description, quotation), (first.Text, second.Text));
    }

    [Theory]
    [InlineData(UIHorizontalWrapLayoutGroup.Alignment.LeftToRight, "0,0 50,0 0,25"), InlineData(UIHorizontalWrapLayoutGroup.Alignment.RightToLeft, "60,0 10,0 60,25")]
    public void ChildrenWrap(UIHorizontalWrapLayoutGroup.Alignment way, string places)
    {
        var group = new Node("Group").Add(new UIHorizontalWrapLayoutGroup { Spacing = new(10, 5), ElmentAlignment = way });
        group.Node.NeedBox().Size = new(100, 100);
        var children = Enumerable.Range(0, 3).Select(i => new Node($"{i}", group.Node)).ToArray();
        foreach (var child in children) child.NeedBox().Size = new(40, 20);
        group.Now();
        var around = group.Node.NeedBox().Rect;
        Assert.Equal(places, string.Join(' ', children.Select(child => $"{child.LocalPosition.X + child.Box!.Rect.X - around.X:0},{around.Top - (child.LocalPosition.Y + child.Box.Rect.Top):0}")));
    }
}
