using Velmora.Engine;
using Velmora.Game;
using Xunit;

namespace Velmora.Tests;

/// <summary>The harbour as it opens.</summary>
public sealed class LadderTests : Playing
{
    static string Text(string label) => Hand.Find(label)?.Get<Label>()?.Text ?? "";
    static bool IsShut(string door) => Hand.Find($"MainCityUIScreen/{door}/Lock") is { IsActive: true };

    [Fact]
    public void DoorsOpenOneAfterTheOtherAndStormsCanBeReached()
    {
        BeginAs("Marla");
        Play(Until(() => Text("GrpNext/LblStep").Contains("1-1")));
        Assert.Equal((true, true, false, "Level 3: A fourth hero"), (IsShut("GrpBuilding/BtnTavern"),
            IsShut("Dock/GrpButton/BtnQuests"), IsShut("Dock/GrpButton/BtnBag"), Text("GrpNext/LblOpens")));
        // A closed door opens nothing.
        Play(Hand.Tap("GrpBuilding/BtnTavern"), Wait());
        Assert.False(UIManager.Instance.ExistPage);

        // Level 7: four doors have opened and are announced together.
        Player.Level = 7;
        Play(Hand.Tap("Dock/GrpButton/BtnBag"), Until(() => UIManager.Instance.CurrentPage is { IsShow: true }), Wait());
        UIManager.Instance.CloseAllOpenedPages();
        Play(Until(() => UIManager.Instance.CurrentPage is UINewFunctionPage { IsShow: true }), Wait());
        Assert.Equal(("A fourth hero", "The Dry Anchor"),
            (Text("GridContent/Item0/Words/LblName"), Text("GridContent/Item3/Words/LblName")));
        UIManager.Instance.CloseAllOpenedPages();
        Play(Until(() => !IsShut("GrpBuilding/BtnTavern")), Hand.Tap("GrpBuilding/BtnTavern"),
            Until(() => UIManager.Instance.CurrentPage is UIDrawCardPage { IsShow: true }));
        Assert.Empty(Failures);

        static System.Collections.IEnumerator Wait() { yield return Engine.Wait.Seconds(2); }
    }
}

/// <summary>Somebody who has come through the first chapters.</summary>
public sealed class StormTests() : Playing(level: 12)
{
    [Fact]
    public void TheSameNightComesInWorseWeather()
    {
        BeginAs("Marta");
        Play(Hand.Tap("BtnSail"), Until(() => UIManager.Instance.CurrentPage is UIDungeonChoosePage { IsShow: true }));
        Assert.Equal(1, Player.SceneMgr.CurSceneItem!.Type);
        Play(Hand.Tap("DungeonChooseUIPage/GrpChapterDetail/BtnWeather"), Until(() => Player.SceneMgr.CurSceneItem!.Type == 2));
        Play(Hand.Tap("DungeonChooseUIPage/GrpChapterDetail/BtnWeather"), Until(() => Player.SceneMgr.CurSceneItem!.Type == 1));
        Assert.Empty(Failures);
    }
}
