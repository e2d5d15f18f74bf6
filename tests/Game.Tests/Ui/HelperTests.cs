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
    public void WordsTurnTheSwitchBesideThemAndNothingElseGetsThrough()
    {
        var (turned, dragged) = (Child("Switch").Add(new Toggle()), 0);
        turned.Node.Add(new DragListener()).Dragged.Add(_ => dragged++);
        var words = Child("Words").Add(new IssueEvent { Target = turned.Node, IssueOnPointerClick = true });
        ((IClicked)words).Click(new());
        ((IDragged)words).Drag(new());
        Assert.Equal((true, 0), (turned.IsOn, dragged));
        ((IClicked)new Node("Text", words.Node).Add(new Label { Text = "Not again" })).Click(new());
        Assert.False(turned.IsOn);
        turned.Node.Active = false;
        ((IClicked)words).Click(new());
        Assert.False(turned.IsOn);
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

    [Fact]
    public void LettingGoAfterAHoldIsNoTap()
    {
        var used = 0;
        var held = Child("Tale").Add(new UsePotionEvent { Use = _ => { used++; return false; } });
        ((IPressed)held).Down(new());
        Frames(30);
        held.Click();
        Assert.Equal(1, used);
    }

    [Fact]
    public void AFlagBearsOneStarTwoThreeAndOneAgainWithItsNextCut()
    {
        var stars = Child("GrpStar");
        Child("Star", stars);
        Assert.Equal([1, 2, 3, 1, 2, 3], Enumerable.Range(1, 6).Select(step =>
        {
            GuildCrest.Fill(page, default, new(step));
            return stars.Children.Count(star => star.Active);
        }));
    }

    [Fact]
    public void WhoeverDragsAListDoesNotHoldWhatIsInIt()
    {
        page.LocalScale = new(1 / Drawing.UnitsPerWorld);
        page.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        page.Add<Surface>();
        page.Add<GraphicRaycaster>();
        page.Add<DragListener>();
        var held = Child("Thing").Add(new LongPressButton { pressTime = 0.5f });
        held.Node.Add(new Picture { Plain = true, Hit = true }).Box.Size = new(200, 200);
        var presses = 0;
        held.onLongPress.Add(() => presses++);
        Frames(2);
        Hold(640);
        Assert.Equal(1, presses);
        Hold(660);
        Assert.Equal(1, presses);

        void Hold(float at)
        {
            Touch(TouchKind.Down, 640);
            Touch(TouchKind.Move, at);
            Frames(20);
            Touch(TouchKind.Up, at);
        }
        void Touch(TouchKind kind, float x)
        {
            World.Input.Post(new InputEvent.Touch(kind, new(x, 360)));
            Frames();
        }
    }

    [Fact]
    public void APanelSlidesBetweenItsEndsAndAButtonSpringsBack()
    {
        var panel = Child("Btn").Add(new ClickHideSide { ShowPos = new(-20, 0), HidePos = new(100, 0), MoveTime = 0.2f });
        Frames();
        float At() => panel.Node.NeedBox().Place.X;
        Assert.Equal(-20, At());
        panel.OnClick();
        Frames(3);
        Assert.InRange(At(), -19, 99);
        // Touched on its way, it comes back from its end.
        panel.OnClick();
        Frames(1);
        Assert.InRange(At(), 60, 100);
        Frames(30);
        Assert.Equal(-20, At());
        panel.OnClick();
        Frames(2);
        panel.Node.Active = false;
        Assert.Equal(100, At());

        panel.Node.Active = true;
        var pulse = panel.Node.Add(new UIButton { EndScale = 0.5f, Duration = 0.1f });
        ((IPressed)pulse).Down(new());
        Frames(3);
        Assert.InRange(panel.Node.LocalScale.X, 0.5f, 0.99f);
        Frames(30);
        Assert.Equal(1, panel.Node.LocalScale.X);
    }

    [Fact]
    public void ANumberRunsToItsNewValueOnly()
    {
        var power = Child("Lbl").Add(new Label { Text = "4566" });
        power.Node.Add(new NumTextJump { maxJumpTime = 0.4f });
        Frames(2);
        Assert.Equal("4566", power.Text);
        power.Text = "5000";
        Frames(4);
        Assert.InRange(int.Parse(power.Text!), 4567, 4999);
        Frames(30);
        Assert.Equal("5000", power.Text);
    }

    [Theory]
    [InlineData("#F74737FF", 247, 71, 55, 255), InlineData("#1f3e35", 31, 62, 53, 255), InlineData("red", 255, 255, 255,
        255), InlineData("#1234567", 255, 255, 255, 255), InlineData(null, 255, 255, 255, 255)]
    public void ColoursAreReadOrWhite(string? text, int r, int g, int b, int a)
    {
        var colour = UIUtility.StringToColor(text);
        Assert.Equal((r, g, b, a),
            ((int)(colour.R * 255 + 0.5f), (int)(colour.G * 255 + 0.5f), (int)(colour.B * 255 + 0.5f), (int)(colour.A * 255 + 0.5f)));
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
        packages.Add("ui/comm/framelib", "border_item_1.look", "border_item_5.look").Add("res/atlas_newcommon",
            "btn_normal.look", "btn_grey.look");
        Begin();
        // In memory, pictures arrive within the call that asks for them.
        var loads = packages.Mapping.Packages.Values.SelectMany(
            package => package.Assets.Select(name => Load.Picture(package.Name, name).For(null))).ToArray();
        Until(() => loads.All(load => load.Done));
        Assert.All(loads, load => Assert.NotNull(load.Result));
        page = PageReader.Read("dialog.xml",
            File.ReadAllText(Path.Combine(RealTables.Checkout(AppContext.BaseDirectory), "tests/Game.Tests/Ui/dialog.xml"))).Root;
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

    /// <summary>Every call as scripts write it finds its form, also with things that are missing.</summary>
    [Fact]
    public void ScriptsReachEveryHelper()
    {
        var lua = GameMgr.Instance.LuaMgr = new(_ => "EffectSound, MusicABName = {}, {}");
        new Node("Music").Add<MusicMgr>();
        lua.Set("page", page.Copy(null, true));
        lua.Set("item", new VirtualItem { ID = 1, Type = 1, Count = 3 });
        lua.Set("hero", new PlayerActor());
        lua.Set("look", HeroLook.Of(9001, 3, 2, 17));
        lua.Set("sprite", new Node("Prop").Add<Board>());
        lua.Run("""
            local function at(path, kind) return page:Find(path):Get(kind) end
            local img, lbl, btn = at("GrpMid/Item0/ImgIcon", "Picture"), at("GrpMid/LblContent", "Label"), at("GrpMid/BtnOK", "Button")
            local U, M, E, T = UIUtility, MusicMgr.Instance, EffectUtility.Instance, UITipsMgr.Instance
            local clicks = 0
            local self = { hit = function(me) clicks = clicks + 1 end }

            U.SetGameObjectActive(page, true) U.SetGameObjectActive(7, true) U.SetChildVisible(page, true) U.SetChildActive(page, "GrpMid", true) U.ReactiveChild(page, "GrpMid")
            U.FillTextColor(page, "GrpMid/LblContent", "a", U.StringToColor("#ffffff")) U.FillImage(page, "GrpMid/Item0/ImgIcon", nil, true)
            U.DestroyObject(nil) U.DestroyComponent(nil)
            assert(#U.InstantiateGameObject(page:Find("GrpMid/Item0"), 2, false) == 2 and U.IsValid(page) and U.IsValidObject(nil) == 0)

            U.AddButtonListener(self, btn, self.hit) btn:Click() assert(clicks == 1)
            U.RemoveButtonAllListsners(btn) btn:Click() assert(clicks == 1)
            U.AddToggleListener(self, nil, self.hit) U.ToggleEventInvoke(nil, true) U.AddScrollRectValueChangeEvent(nil, self.hit, self) U.SetLoopScrollRectValueChangeEvent(nil, self.hit, self)
            U.SetNoTransition(btn) U.GreyButton(btn) U.RestoreButton(btn) U.EnableButton(btn, true, nil, nil) U.DisableButtonWithDisableColor(btn, true, nil, U.IntToColor(0xff0000ff)) U.SetButtonColorAndEnable(page, true)

            U.FillGreyMaterial(img) U.FillGreyMaterial(sprite) U.FillWorldMapDefaultMaterial(sprite) U.FillGreyMaterialWithMask(sprite) U.LuaFillGreyMaterialWithMask(img) U.FillDefaultMaterial(img) U.FillDefaultMaterial(sprite)
            U.GetShader(page) U.ChangeCityFloorRefPart(page, 0.5) U.SetSceneSettingShader(page) U.SetGameObjectLayer(page, "UI") U.DelaySetGameObjectLayer(page, "UI") U.SetParticleSortingOrder(page, 3)
            U.SetCanvasSortingOrder(page, 3) U.SetGameGraphicQuality(U.GetGameGraphicQuality()) U.SetOceanEnabled(1) U.SetShadownLightByQuality("")

            assert(U.FormatString("{0}/{1}", { 3, "x" }) == "3/x" and U.FormatString("{0}/{1}", { 3 }) == "{0}/{1}" and U.GetDayofWeek() > 0)
            U.SetTextColorWithShadow(lbl, U.StringToColor("#fff")) U.SetFormatTextFieldValues(page, "GrpMid", { "a" })
            U.SetSpineAnimationName(page, "a") U.SetSpineSlot(page, {}, { "x" }) U.FadoutSpine(page, 1) U.SetSpineSortOrder(page, 1) U.ChangeAnimationSpeed(nil, "a", 2) assert(not U.IsAnimatorPlaying(nil)) U.StartTweenAlpha(sprite, 1, 0, 1, 0)
            U.SetHorizontalLayoutState(nil, true) U.RunTimeMoveUIElement(page, Vector3(0, 0, 0), Vector3(0, 0, 0), 1, 0) U.StopRunTimeMoveUIElement(page) U.SetUIFollowTarget(page, sprite.Node, nil, Vector2(0, 0))

            assert(U.LoadSprite("ui/comm/framelib", "border_item_5") and not U.LoadItemIconByIdType(0, 1) and not U.LoadItemFrameByIdType(0, 1) and U.GetItemName(0) == "" and U.IsCurrency(item))
            U.FillIcon(1, img) U.FillSpesialIcon(1, img) U.FillFrame(item, img) U.FillFrame(nil, img) U.FillFrameByID(1, img) U.FillNpcHeroFrameByID(1, img) U.FillEmptyFrame(img)
            U.FillCurrencyText(lbl, 1, 5) U.FillCurrency(item, img, lbl) assert(lbl.Text:find("3"))
            U.FillPlayerIcon(1, img) U.FillPlayerFrame(1, img) U.FillPlayerSpecialIcon(1, img) U.FillGuildFlag(img, img, 1, 2) U.FillGuildFlagWithAchievementLevel(img, nil, nil, 1, 1, 1)
            assert(U.GetAllianceFlagIcon(0) == "Flaglogo08" and U.GetAllianceFlagColor(0) and U.GetAllianceAchieveIcon(0) == "" and U.GetAllianceAchieveBgIcon(0) == "")
            U.GetQualityName("a", 2) U.FillFellowMark("Fellow_S", img) U.FillFellowMainAttributeIcon(hero, img) U.FillFellowMainAttributeIcon(2, img) U.FillFellowStar(3, { page:Find("GrpMid/Item0") }) U.FillSkill(nil, img)
            U.FillPlayerSkillInfo(hero, 0, page:Find("GrpMid/Item1")) U.FillFellow(nil, img, img, nil, nil) U.FillFellow(hero, img, img, {}, lbl) U.FillFellow(9001, 1, 1, 1, img, img, nil, lbl) U.FillFellowSkin(hero, page, true, false, 0) U.FillFellowSkin(look, page, true, false) assert(look.Level == 17)
            U.AttrUpData = { [1] = 12.9 }
            U.PrepareBossRenderTexture(page, page) U.ReleaseBossRenderTexture() U.LookAtGameObject(page, sprite.Node, Vector3(0, 0, 0), Vector3(0, 0, 0)) U.ChangeFaceLook(page, 1) U.SetFighterTransform(nil, Vector3(0, 0, 0), Vector3(0, 0, 0)) U.FighterRunOffset(nil, Vector3(0, 0, 0)) assert(U.RandomRole() > 9000) U.SetSceneMoveNpcVis(page, true)
            assert(not U.GetAllTutorials(true) and U.CreateDungeonItem(1, 2).Id == 0)

            M.SoundVolume = 0.5 M.MusicVolume = 0.5 M:SaveSetting() M:PreloadFightSound({ "none" }) M:PreloadUISound({}) M:PlaySound("none") M:PlaySound("a", "none") M:PlaySound(nil, false, false, false)
            M:PlayBGMusicWithLoop("none", true) M:PlayBGMusic("none") M:StopAllMusic() M:RemoveAllSound() M:RemoveSound("a") M:PlayUISound("none", false, false)
            E:SetEffectSortingOrder(page, 1, 1) E:ShowEffectNewSync(page, nil, "x", 1, true) E:ShowEffectForDiffLayer(page, "", 1, true) E:HideEffectByGameObject(page)
            local tween = TweenPosition.Begin(page, 1, Vector3(0, 0, 0)) tween:SetOnFinished(function() end) tween:Toggle() tween.style = Tweener.Style.Loop tween.ignoreTimeScale = true assert(Tweener.SpringLerp(1, 0.1) > 0)
            assert(PortraitData.Instance.GuildFreeIcons and PortraitData.Instance:GetPortraitItemId(1) == 0 and UITipsMgr.GetTipByType(99, nil) == "Unknown Type")
            """);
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
    [InlineData(9999, "9999/1"), InlineData(10999, "1MSG_WAN/1"), InlineData(15000, "1.5MSG_WAN/1"), InlineData(123456,
        "12MSG_WAN/1"), InlineData(0, "0/1")]
    public void CostsTellWhatIsHeld(int held, string text)
    {
        var label = new Node("Lbl").Add<Label>();
        UIUtility.FillItemCostTextFormat(label, 1, held);
        Assert.Equal(text, label.Shown);
        Assert.Equal(held < 1, label.Text!.Contains(FontColorInfo.Red));
    }

    [Theory]
    [InlineData("A quiet man. <Mind the tide.>", "A quiet man. ", "Mind the tide."), InlineData("plain", "plain", ""), InlineData("half <",
        "", ""), InlineData("a > b < c", "a > b < c", "")]
    public void WhatAHeroSaysStandsApart(string text, string description, string quotation)
    {
        var (first, second) = (new Node("A").Add<Label>(), new Node("B").Add<Label>());
        UIUtility.FillFellowDescription(text, first, second);
        Assert.Equal((description, quotation), (first.Text, second.Text));
    }

    [Theory]
    [InlineData(PortraitData.TypeFree, 99, true), InlineData(PortraitData.TypeLevel, 12, true), InlineData(PortraitData.TypeLevel, 13,
        false), InlineData(PortraitData.TypeVip, 5, true), InlineData(PortraitData.TypeVip, 6, false)]
    [InlineData(PortraitData.TypeFellow, 1, false), InlineData(7, 0, false)]
    public void PortraitsAndFramesAreUnlocked(int kind, int least, bool open)
    {
        (Player.Level, Player.VIPLv) = (12, 5);
        Assert.Equal(open, new PortraitItem(1, "", least, kind, "", 0).IsUnLocked());
        Assert.Equal(open, new FrameItem(1, "", least, kind, "").IsUnLocked());
    }

    [Theory]
    [InlineData(EItemType.CONSUMABLE, 4, "border_item_4"), InlineData(EItemType.FELLOW, 12, "border_item_12"), InlineData(EItemType.SHIP,
        3, "border_ship"), InlineData(EItemType.PORTRAIT_ITEM, 2, "icon_txjb")]
    public void FramesTellKindAndQuality(EItemType type, int quality, string frame) =>
        Assert.Equal(frame, Looks.FrameName(new() { Type = (int)type, Quality = quality }));

    [Fact]
    public void AMarkFollowsTheFinger()
    {
        var page = new Node("Page");
        page.NeedBox().Size = new(Drawing.Width, Drawing.Height);
        var (touch, drag) = (new Node("Touch", page), new Node("Drag", page));
        page.Add<UITouch>();
        void Touch(TouchKind kind, float x) => World.Input.Post(new InputEvent.Touch(kind, new(x, 360)));
        Frames();
        Assert.False(touch.Active || drag.Active);
        Touch(TouchKind.Down, 640); Frames(); Touch(TouchKind.Move, 740); Frames();
        Assert.Equal((true, true, 100f, 100f), (touch.Active, drag.Active, touch.Box!.Place.X, drag.Box!.Place.X));
        Touch(TouchKind.Up, 740); Frames(17);
        Assert.Equal((false, true), (touch.Active, drag.Active));
        Frames(10);
        Assert.False(drag.Active);
    }

    [Theory]
    [InlineData(UIHorizontalWrapLayoutGroup.Alignment.LeftToRight,
        "0,0 50,0 0,25"), InlineData(UIHorizontalWrapLayoutGroup.Alignment.RightToLeft, "60,0 10,0 60,25")]
    public void ChildrenWrap(UIHorizontalWrapLayoutGroup.Alignment way, string places)
    {
        var group = new Node("Group").Add(new UIHorizontalWrapLayoutGroup { Spacing = new(10, 5), ElmentAlignment = way });
        group.Node.NeedBox().Size = new(100, 100);
        var children = Enumerable.Range(0, 3).Select(i => new Node($"{i}", group.Node)).ToArray();
        foreach (var child in children) child.NeedBox().Size = new(40, 20);
        group.Now();
        Assert.Equal(150, group.WantedWidth);
        var around = group.Node.NeedBox().Rect;
        Assert.Equal(places, string.Join(' ', children.Select(child =>
            $"{child.LocalPosition.X + child.Box!.Rect.X - around.X:0},{around.Top - (child.LocalPosition.Y + child.Box.Rect.Top):0}")));
    }
}
