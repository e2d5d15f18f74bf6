/*
 * Lists the fighters of both sides with their damage, taken from the running battle or else from
 * the statistics saved last. FillContent gathers the figures, measures them against the highest
 * damage of both sides and gives the rows to two lists, whose cells Fill writes. The same figures
 * feed the larger account, which opens by its button. Disposing the page clears the saved
 * statistics.
 */
namespace Velmora.Game;

/// <summary>Who did what in the last battle: damage and healing of both sides, the best of them first.</summary>
[Page(PAGE_ID_BATTLE_DATA_PAGE, "ui/battle:BattleSettlementUIPage", Enter.Grow, IsTop = true)]
public sealed class UIBattleDataPage : UIBasePage
{
    const int mostEnemies = 5;
    const int arena = SceneTypes.SCENE_TYPE_ARENA;

    /// <summary>
    /// Share runs from 0 to 1 and is the length of the damage bar.
    /// </summary>
    readonly record struct Row(FighterStatistics Of, float Share, bool IsBest);

    Cells<Row> own = null!, enemies = null!;
    BattleStatisticsUI account = null!;
    FighterStatistics[] all = [];
    int ownSide;

    protected override void InitializePage()
    {
        base.InitializePage();
        own = Cells<Row>("ImgFrame/GrpOwn/Mask/List", row => row.Of, Fill, "GrpFellw");
        enemies = Cells<Row>("ImgFrame/GrpEnemy/Mask/List", row => row.Of, Fill, "GrpFellw");
        // The delegate reads the fields when it is called, so the account gets the figures of the
        // latest FillContent.
        account = new(this, () => (all, ownSide));
    }
    [Click("ImgFrame/BtnAccount")] void OnClickAccount() => account.Show(Template);

    protected override void FillContent()
    {
        base.FillContent();
        var battle = BattleSystemNew.Instance?.Battle;
        var statistics = battle?.BattleStatistics ?? BattleStatistics.LastSaveStatistics;
        ownSide = battle?.OwnSide ?? 0;
        // Nobody has met those of later waves yet.
        all = [.. (statistics?.GetAllFighterStatistics() ?? []).Where(of => of.fighter.IsSpawned)];
        // Max would throw on an empty list, so a zero stands in for it. If the most is 800, a
        // fighter with 200 gets a share of 0.25; if it is 0, all shares are 0 and nobody is
        // marked.
        var most = all.Select(of => of.damage).DefaultIfEmpty().Max();
        own.Show(Rows(of => of.fighter.TeamSide == ownSide, marked: true));
        // Outside the arena no enemy is marked as the best. The rows are sorted before the cut, so
        // the five strongest remain.
        enemies.Show(Rows(of => of.fighter.TeamSide != ownSide, marked: statistics is { DungeonType: arena }).Take(mostEnemies));
        Show();

        // Of several with the same damage one is the best.
        IEnumerable<Row> Rows(Func<FighterStatistics, bool> side, bool marked) =>
            all.Where(side).OrderByDescending(of => of.damage).Select(
                (of, place) => new Row(of, most > 0 ? (float)of.damage / most : 0, marked && place == 0 && most > 0 && of.damage == most));
    }

    void Fill(Cell cell, Row row)
    {
        var fighter = row.Of.fighter;
        HeroCard.Fill(cell["ImgFellow"], fighter.Hero);
        cell.Text("LblName", fighter.Actor.Name);
        cell.Text("LbLDamage", ShortNumber.Money(row.Of.damage));
        cell.Show("ImgMVP", row.IsBest);
        // The bar grows from empty to the fighter's share.
        if (cell.Node.Find<Slider>("SliderFellowStone") is { } bar)
            Tween.Run(bar, row.Share, share => bar.Value = row.Share * share, Ease.Out);
    }

    public override void Dispose()
    {
        // The saved statistics are held until here, because a page filled without a running battle
        // draws on them.
        BattleStatistics.ClearLastSaveStatistics();
        base.Dispose();
    }
}
