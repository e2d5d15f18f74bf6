/*
 * Fills two tables, one for each side of a battle, with the fighters' hits in a row, added damage
 * and whole damage. Fill asks the delegate for the figures when the panel is filled, splits them
 * by side and hands each part to FillSide, which writes the rows, the sums and the head above
 * them. Best picks the fighter who gets the mark.
 */
namespace Velmora.Game;

/// <summary>The larger account of a battle: hits in a row, what they added, and the sums of both sides.</summary>
[Template("ui/battle:SettlementUIPage")]
sealed class BattleStatisticsUI(UIBasePage page, Func<(IEnumerable<FighterStatistics> All, int OwnSide)> battle) : UIBasePanel(page)
{
    /// <summary>
    /// The template's rows are numbered from 0 to 4. A sixth fighter gets no row, yet the sums
    /// below still count him.
    /// </summary>
    const int rows = 5;

    /// <summary>The best of a side: by damage, then by what the hits in a row added, then by how many they were.</summary>
    internal static FighterStatistics? Best(IEnumerable<FighterStatistics> side) => side.OrderByDescending(of => of.damage)
        .ThenByDescending(of => of.comboDamage).ThenByDescending(of => of.maxComboCount).FirstOrDefault();

    [Click("ImgBackground/BtnClose")] void OnClickClose() => Hide();

    protected override void Fill()
    {
        var (all, ownSide) = battle();
        // A lookup gives an empty sequence for a missing key, so a side without fighters simply
        // hides its rows.
        var sides = all.ToLookup(of => of.fighter.TeamSide == ownSide);
        FillSide("ImgBackground/GrpOwnHurt/", [.. sides[true]], own: true);
        FillSide("ImgBackground/GrpEnemyHurt/", [.. sides[false]], own: false);
    }

    void FillSide(string path, FighterStatistics[] side, bool own)
    {
        var best = Best(side);
        for (var i = 0; i < rows; i++)
        {
            if (Body!.Find($"{path}GridContent/GrpHurtDetail{i}") is not { } row) continue;
            row.Active = i < side.Length;
            if (i >= side.Length) continue;
            var of = side[i];
            Write(row, "NubChain", $"{of.maxComboCount}");
            Write(row, "NubHurt", ShortNumber.Money(of.comboDamage));
            Write(row, "NubTotalHurt", ShortNumber.Money(of.damage));
            Write(row, "NubAddition", Share(of.comboDamage, of.damage));
            row.Find("ImgMarkMvp")?.Active = of == best;
            row.Get<Picture>()?.Colour = Colour.White.Fade(of == best ? 1 : 0.59f);
            HeroCard.Fill(row, of.fighter.Hero);
        }
        // Added up as long, so that large figures of several fighters don't overflow. With 1200
        // damage, 300 of it from hits in a row, the label says 25%; the division drops fractions,
        // and no damage at all gives 0%.
        long damage = side.Sum(of => (long)of.damage), combos = side.Sum(of => (long)of.comboDamage);
        Write(Body!, path + "ImgBG/LblTotalHurt", $"{damage}");
        Write(Body!, path + "ImgBG/LblHurtDetail/NubHurtDetail", $"{combos}");
        Write(Body!, path + "ImgBG/LblHurtUpDetail/NubHurtUpDetail", $"{(damage > 0 ? combos * 100 / damage : 0)}%");
        var (head, ring) =
            (Body!.Find<Picture>(path + "ImgBG/GrpHead/ImgMask/ImgFellow"), Body!.Find<Picture>(path + "ImgBG/GrpHead/ImgFrame"));
        if (own)
        {
            UIUtility.FillPlayerIcon(Player.PortraitIconID, head);
            UIUtility.FillPlayerFrame(Player.PortraitFrameIconID, ring);
        }
        else if (side is [{ fighter.Hero: var first }, ..])
        {
            // The enemy's head is that of the first fighter in the list, who needn't be the best.
            // An empty side leaves both pictures as they are.
            Looks.Put(head, Looks.Heroes, first.IconName);
            Looks.Put(ring, Looks.Frames, $"BorderFrame_Circle{PlayerActorUtil.GetQualityRank(first.Quality)}");
        }
    }
    static void Write(Node below, string path, string text) => below.Find<Label>(path)?.Text = text;
    static string Share(long part, long all) => $"{(all > 0 ? part * 100f / all : 0):0.00}%";
}
