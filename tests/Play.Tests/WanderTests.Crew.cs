using Velmora.Game;
using Xunit;
using static Velmora.Game.UIPageIDs;

namespace Velmora.Tests;

partial class WanderTests
{
    static readonly int[] crewPages =
        [PAGE_ID_DUNGEON_SELECT_TEAM, PAGE_ID_FELLOW, PAGE_ID_FELLOW_DETAIL, PAGE_ID_GEMLIST, PAGE_ID_TREASURE_VIEW, PAGE_ID_BADGE_LIST,
            PAGE_ID_BADGE_COMBINE, PAGE_ID_INVENTORY, PID_EQUIP_LIST];
    const int tiresOfAPage = 30, mostThings = 300;

    /// <summary>Whatever he has done to his crew, and however quickly: after the next login it is as he saw it last.</summary>
    [Fact]
    public void WhatIsSeenOfTheCrewIsWhatIsKept()
    {
        var presses = Chosen("VELMORA_PRESSES", 0);
        Assert.SkipWhen(presses == 0, "Set VELMORA_PRESSES to let him walk");
        BeginAs("Rando");
        // They come a moment after the harbour. Not everybody has some.
        var badges = 0;
        WhileAway(kept =>
        {
            badges = kept["badges"].Count;
            foreach (var item in kept["items"]) item[2] = Math.Max(item.Int(2), mostThings);
            (kept["record"]["golds"], kept["record"]["credits"]) = (30_000_000, 30_000);
        });
        Play(Until(() => BadgeManager.Instance.BadgeItems.Count == badges));

        var (random, pressed, pages) = (new Random(Chosen("VELMORA_SEED", 1)), new List<string>(), UIManager.Instance);
        while (pressed.Count < presses && Failures.Count == 0)
        {
            var heroes = Player.FellowInventory.GetAllFellow();
            pages.OpenPage(crewPages[random.Next(crewPages.Length)], new() { ["ID"] = heroes[random.Next(heroes.Count)].ID });
            Look(tiresAfter);
            for (var i = 0; i < tiresOfAPage && pages.CurrentPage is not null && Failures.Count == 0; i++)
            {
                Press(random, pressed);
                Look(random.Next(frames));
            }
            Look(tiresAfter);
            pages.CloseAllOpenedPages();
            for (var patience = 200; pages.ExistPage && patience > 0; patience--) Look(1);
            // A way to more of something may have led into a fight.
            if (!GameMgr.Instance.IsInMainCity) GoHome(random, pressed);
        }
        Assert.True(Failures.Count == 0, $"{string.Join('\n', Failures.Take(3))}\nafter\n{string.Join('\n', pressed.TakeLast(8))}");

        Look(200);
        Play(Until(() => !Client.Instance.IsWaiting));
        badges = BadgeManager.Instance.BadgeItems.Count;
        var seen = Seen();
        End();
        Start();
        Play(Hand.See("MainCityUIScreen/Dock"), Until(() => BadgeManager.Instance.BadgeItems.Count == badges));
        Assert.Equal(seen, Seen());
    }

    static string[] Seen()
    {
        var (heroes, team) = (Player.FellowInventory.GetAllFellow(), Player.FightTeamData.CurrentActiveTeamPrefab!);
        IEnumerable<string> all =
        [
            $"{Player.Gold} gulls, {Player.Credit} glints, power {Player.FightPower}",
            .. heroes.Select(hero => $"{hero.Name}: level {hero.Level}, {hero.Exp}, star {hero.Star}, quality {hero.Quality}, does {hero.FellowState}, skills {string.Join(' ', Enumerable.Range(0, 4).Select(seq => hero.GetSkill(seq)?.Level))}"),
            .. team.Actors.Select(hero => $"{hero.Name}: power {hero.CompareCombatPower}, wears {hero.Gem?.GemID} {hero.BadgeItem?.InstanceId} {string.Join(' ', hero.EquipmentNew!.CurEquipItem.Select(piece => piece?.EquipID))}"),
            .. Player.GemMgr.AllGems.Select(
                gem => $"gem {gem.GemID}: {gem.Name}, blessed {gem.BlessMainAttr} {gem.BlessFightAttr} {gem.BlessCount}"),
            .. BadgeManager.Instance.BadgeItems.Select(badge => $"badge {badge.InstanceId}: {badge.FullName}, worn by {badge.FellowId}"),
            .. Player.Equip.AllEquipItem.Select(
                piece => $"piece {piece.EquipID}: {piece.Name} {piece.EquipLevel} {piece.EquipRefineCount} {piece.BreakthroughLevel}"),
            .. Enumerable.Range(0, 40).SelectMany(kind => Player.Inventory.GetItemsByInventoryType(kind) ?? [])
                .Select(item => $"{item.Count} {item.Name}"),
        ];
        return [.. all.Order(StringComparer.Ordinal)];
    }
}
