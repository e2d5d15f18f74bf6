using System.Collections;

namespace Velmora.Game;

/// <summary>Won: both captains, the stars, and what floats over from the other ship.</summary>
[Page(PAGE_ID_SEA_BATTLE_VICTORY, "ui/seabattle:SeaBattleVictory", Enter.Fade, Leave.Fade, IsTop = true, FillsOnce = true)]
public sealed class UISeaBattleVictoryPage : UIBasePage
{
    [Opened("activity_over_res")] readonly JsonValue reply = null!;
    [Opened("gains")] readonly ProtoItemInfo[] gains = [];
    [Opened("star")] readonly int star;
    [Opened("quickly_fight")] readonly bool quickly;

    const float between = 0.2f;

    static SeaBattleManager Sea => SeaBattleManager.Instance;
    readonly ProtoShipActivityOver over = new();

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        if (!over.ParseFromJSON(reply)) Close();
    }

    protected override void FillContent()
    {
        base.FillContent();
        var own = Sea.MyTeamCaptainId != 0 ? Sea.MyTeamCaptainId : Sea.LeftActorIds.FirstOrDefault();
        foreach (var (side, captain, name) in new[] { ("GrpYou", own, Player.NickName),
            ("GrEnemy", Sea.EnemyFace, Sea.EnemyTeamName) })
        {
            Template.Find<Picture>($"GrpAnim/{side}/ImgCaptain")?.Sprite = UIUtility.LoadRoleHalfBody(captain);
            FillText(Template, $"GrpAnim/{side}/PlayerName", name);
        }
        ShipCell.Stars(Template.Find("GrpAnim/GrpVictory"), star);
        // Everything is there first.
        Template.Find<Button>("ImgBackground")?.Enabled = false;
        Show();
        // In the harbour its own music goes on.
        if (!quickly) UIBattleEndPage.Jingle(won: true);
        Run(Reveal(gains));
    }

    IEnumerator Reveal(ProtoItemInfo[] gains)
    {
        var cells = Cells<ProtoItemInfo>("GrpAnim/GridItem", gain => gain.item_id, (cell, gain) =>
        {
            var item = VirtualItem.Creator(gain.item_id, gain.item_type, gain.item_num);
            ItemCell.Fill(cell.Node, item, $"{gain.item_num}");
        });
        for (var count = 1; count <= gains.Length; count++)
        {
            cells.Show(gains[..count]);
            if (cells.CellOf(count - 1) is { } cell)
                EffectUtility.Instance.ShowEffectByVirtualItem(cell, VirtualItem.Creator(gains[count - 1].item_id), EffectCfg,
                    Game.Reveal.BattleGlows, SortingOrder, true);
            yield return Wait.Seconds(between);
        }
        cells.Show(gains);
        Template.Find<Button>("ImgBackground")?.Enabled = true;
    }

    [Click("ImgBackground")]
    void OnClick()
    {
        if (over.num > 0)
        {
            Pages.OpenPage(PAGE_ID_SEA_BATTLE_OPEN_CHEST,
                new() { ["activity_id"] = Sea.ActivityId, ["open_count"] = over.num, ["quickly_fight"] = quickly });
            if (quickly) Close();
        }
        else Home(this, quickly);
    }

    /// <summary>Back to the letters, or out of the place of the fight.</summary>
    internal static void Home(UIBasePage page, bool quickly)
    {
        if (quickly || SeaBattleCtrl.Instance is null && !BattleShareData.IsInBattle)
        {
            page.Close();
            EventMgr.Raise(EID_SEA_BATTLE_REFRESH, 0);
        }
        else if (BattleShareData.IsInBattle)
        {
            Player.EndBattlePopPage = PAGE_ID_SEA_BATTLE_ACTIVITY;
            BattleShareData.QuitBattle(0);
        }
        else SeaBattleCtrl.QuitToMaincity(PAGE_ID_SEA_BATTLE_ACTIVITY, null);
    }
}
