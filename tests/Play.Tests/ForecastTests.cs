using System.Text.RegularExpressions;
using Velmora.Engine;
using Velmora.Game;
using Xunit;
using static Velmora.Game.UIPageIDs;

namespace Velmora.Tests;

/// <summary>What a page promises of a change is what the change brings.</summary>
public sealed partial class ForecastTests() : Playing(level: 60)
{
    [GeneratedRegex("^.*>/|<[^>]*>|^[A-Za-z ]+")] private static partial Regex Words();

    /// <summary>The number that a label tells; none while it is not there or empty.</summary>
    static int? Told(string path) => int.TryParse(Words().Replace(Text(path), ""),
        System.Globalization.CultureInfo.InvariantCulture, out var number) ? number : null;

    /// <param name="Cells">Where the choices stand, up to their number; the first that promises something is taken.</param>
    /// <param name="Promise">Below a choice, or by itself.</param>
    /// <param name="Tap">Below a choice, or by itself.</param>
    sealed record Change(string What, int Page, JsonValue With, string Cells, string Promise, string Tap, Func<float> Worth,
        Func<float>? After = null);

    [Fact]
    public void WhatIsPromisedComesTrue()
    {
        BeginAs("Pollux");
        var rough = Player.Equip.AllEquipItem.First(one => one.EquipQuality >= EquipItemNew.FirstRefinedQuality
            && one.EquipRefineCount < one.CanRefineCount).EquipID;
        var stone = Piece(rough).Progress.RefinePrice(Piece(rough).EquipRefineCount + 1).First();
        WhileAway(kept =>
        {
            // Keepsakes enough for a star, and whatever a finer piece needs.
            kept["items"].First(item => item.Int(1) == 19001)[2] = 2000;
            kept["items"].Add(JsonValue.List(stone.Type, stone.ID, 100));
        });
        Play(Until(() => BadgeManager.Instance.BadgeItems.Count > 0));
        var (team, pages) = (Player.FightTeamData.CurrentActiveTeamPrefab!, UIManager.Instance);
        var (hero, leaves) = (team.Actors[0], team.Actors.First(hero => !hero.IsCaptain));
        var piece = hero.EquipmentNew!.CurEquipItem.OfType<EquipItemNew>().First();
        var blunt = Player.Equip.AllEquipItem.MinBy(one => one.EquipLevel)!;
        // Somebody else's gem lies free for him.
        var giver = team.Actors.First(other => other != hero && other.Gem is not null);
        Player.FightTeamData.SwitchActorGem(giver.ID, 0, giver.Gem!.GemID);
        Play(Until(() => giver.Gem is null));
        var gem = hero.Gem!;
        var riser = Player.FellowInventory.GetFellow(9001)!;
        var deck = riser.AdjutantData!.CurAdjutantCabinItems![1]!.CurrentAttribute.AttributeType;

        Change[] changes =
        [
            new("another piece", PID_EQUIP_CHANGE_LIST, new() { ["equipKind"] = piece.EquipSeq, ["fellowID"] = hero.ID },
                "EquipmentChangeUIPage/GrpDetail/ScrollRectContent/VerticalContent/Item", "/Change", "", () => team.CombatPower),
            new("another gem", PAGE_ID_CHANGE_GEM_LIST, new() { ["actorid"] = hero.ID },
                "TreasureSwitchUIPage/GrpDetail/ScrollRectContent/VerticalContent/treasure", "/Change", "", () => hero.CompareCombatPower),
            new("another badge", PAGE_ID_BADGE_LIST, new() { ["current_fellow"] = hero.ID, ["filter_star"] = 1 },
                "BadgeUIPage/ImgFrame/ScrollRectContent/List/GrpPortrait", "/GrpBadge/Change", "/GrpBadge", () => hero.CompareCombatPower),
            new("a star", PAGE_ID_FELLOW_DETAIL, new() { ["ID"] = riser.ID, ["opentype"] = 1 }, "",
                "StarUpPart/StarIsNotFull/Fight/Amount", "StarUpPart/BtnGo", () => riser.CompareCombatPower),
            new("a stronger piece", PID_EQUIP_DETAIL, new() { ["equipID"] = blunt.EquipID }, "",
                "StrengthUIPart/GrpProperty/GridContent/Property0/LblUp", "StrengthUIPart/GrpLevelNomax/BtnRefine",
                () => blunt.GetCurAttrVal(blunt.AttrHave[0])),
            new("a finer piece", PID_EQUIP_DETAIL, new() { ["equipID"] = rough, ["openPart"] = 1 }, "",
                "StrengthUIPart/GrpProperty/GridContent/Property0/LblUp", "StrengthUIPart/GrpLevelNomax/BtnRefine",
                () => Piece(rough).GetCurAttrVal(Piece(rough).Attributes.First())),
            new("the price of a finer piece", PID_EQUIP_DETAIL, new() { ["equipID"] = rough, ["openPart"] = 1 }, "",
                "StrengthUIPart/GrpLevelNomax/GrpPotion/Kind1/LblNumber", "StrengthUIPart/GrpLevelNomax/BtnRefine", () => -Player.Gold),
            new("a mate in a cabin", PAGE_ID_FELLOW_CHANGE, new()
            {
                ["Adjutant"] = true, ["mPrevAdjutantId"] = 0, ["mTeamIndex"] = team.TeamIndex, ["mCabinIndex"] = 1, ["mFellowId"] = riser.ID,
                ["mTeamMemberIndex"] = Array.FindIndex(team.TeamActors, member => member?.ActorId == riser.ID),
            }, "FellowChangeUIPage/ImgFrame/Mask/List/actor", "/Attr", "", () => riser.GetAttr(deck)),
            new("a gem that wakes", PAGE_ID_GEM_DETAIL_INFO, new() { ["id"] = gem.GemID }, "",
                "TreasureWakeUIPage/GrpLevelNomax/GrpProperty/GridContent/Property0/LblProperty0/LblUp0",
                "TreasureWakeUIPage/GrpLevelNomax/BtnRefine", () => gem.GetAttr(gem.MainAttrType)),
            new("another hero", PAGE_ID_FELLOW_CHANGE, new() { ["previd"] = leaves.ID }, "FellowChangeUIPage/ImgFrame/Mask/List/actor",
                "/Change", "", () => leaves.CompareCombatPower, () => Player.FellowInventory.GetAllFellow()
                    .First(other => team.IsMember(other.ID) && !known.Contains(other.ID)).CompareCombatPower),
        ];
        known = [.. team.Actors.Select(member => member.ID)];
        List<string> wrong = [];
        foreach (var change in changes)
        {
            pages.CloseAllOpenedPages();
            Play(Until(() => !pages.ExistPage));
            pages.OpenPage(change.Page, change.With);
            Play(Until(() => pages.CurrentPage is { IsShow: true }));
            string Choice(int place) => change.Cells.Length == 0 ? "" : change.Cells + place;
            var place = -1;
            Play(AtMost(() => (place = Enumerable.Range(0, change.Cells.Length == 0 ? 1 : 20)
                // What still has to be found can't be chosen.
                .Where(place => Told(Choice(place) + change.Promise) is not null && Hand.Find(Choice(place) + "/BtnWay") is null)
                .DefaultIfEmpty(-1).First()) >= 0));
            if (place < 0) { wrong.Add($"{change.What}: nothing is promised"); continue; }
            var (promised, before, power) = (Told(Choice(place) + change.Promise)!.Value, change.Worth(), Player.FightPower);
            Play(Hand.Tap(Choice(place) + change.Tap));
            float Now() { try { return (change.After ?? change.Worth)(); } catch (InvalidOperationException) { return before; } }
            Play(AtMost(() => Now() != before));
            for (var i = 0; i < 40; i++) Frame();
            var after = Now();
            if (Math.Abs(after - before - promised) > 1)
                wrong.Add($"{change.What}: {promised:+0;-0} was promised and {after - before:+0;-0} came");
        }
        Assert.Empty(wrong);

        // A piece that can't become any finer asks for nothing.
        pages.CloseAllOpenedPages();
        Piece(rough).EquipRefineCount = Piece(rough).IntensifyMax;
        pages.OpenPage(PID_EQUIP_DETAIL, new() { ["equipID"] = rough, ["openPart"] = 1 });
        Play(Hand.See("StrengthUIPart/GrpLevelMax"));
        Assert.Null(Hand.Find("StrengthUIPart/GrpLevelNomax"));
        Assert.Empty(Failures);
    }
    static System.Collections.IEnumerator AtMost(Func<bool> done) { yield return Wait.Until(done, 30); }
    HashSet<int> known = [];
    static EquipItemNew Piece(long id) => Player.Equip.GetEquipItemByEquipID(id)!;
}
