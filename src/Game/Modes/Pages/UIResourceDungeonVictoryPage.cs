using System.Collections;

namespace Velmora.Game;

/// <summary>
/// The end of one of the day's short fights: how much of the boss the team took,
/// in what time, and what that brings. A touch anywhere leads back.
/// </summary>
[Page(PAGE_ID_RESOURCE_DUNGEON_VICTORY, "ui/dungeon:DunResEndUIPage", Enter.Fade, IsTop = true)]
[Page(PAGE_ID_MAGICCLASH_VICTORY, "ui/dungeon:DunResEndUIPage", Enter.Fade, IsTop = true)]
[Page(PAGE_ID_GOLDCLASH_VICTORY, "ui/dungeon:DunResEndUIPage", Enter.Fade, IsTop = true)]
public sealed class UIResourceDungeonVictoryPage : UIBattleEndPage
{
    [Opened("sceneType")] readonly int type;

    const float wait = 0.5f, beside = 420, alone = 640;

    [Widget("ImgBackground")] readonly Button mVictoryBtn = null!;
    Cells<VirtualItem> rewards = null!, extraRewards = null!;
    /// <summary>The right column holds all that the fight has brought, not only what comes on top.</summary>
    bool tellsAll;
    /// <summary>Joining in has brought nothing: then the blows alone are told.</summary>
    bool onlyBlows;

    protected override void InitializePage()
    {
        base.InitializePage();
        rewards = Cells<VirtualItem>("ImgFrame/Left/Reward", item => item, Fill);
        extraRewards = Cells<VirtualItem>("ImgFrame/Right/Reward", item => item, Fill);
        static void Fill(Cell cell, VirtualItem item) => Prizes.Fill(cell, item, "LblAmount", ShortNumber.Thousands(item.Count));
    }

    protected override void FillContent()
    {
        base.FillContent();
        var gold = type is SceneData.SCENE_TYPE_RESOURCE_GOLD or SceneData.SCENE_TYPE_GOLDCLASH;
        onlyBlows = gold && Player.BattleResult.Rewards.Count == 0;
        if (DayFights.Of(type) is { } mode)
        {
            Template.Find("ImgFrame/ImgBG/Gold")?.Active = gold;
            Template.Find("ImgFrame/ImgBG/Exp")?.Active = tellsAll = !gold;
            foreach (var (side, place) in new[] { ("Gold", "Bells"), ("Exp", "Sparks") })
                Template.Find($"ImgFrame/ImgBG/{side}/{place}")?.Active = mode is ClashFights;
            FillText(Template, "ImgFrame/Left/Title/Text",
                KeywordsMgr.T(gold && !onlyBlows ? "MSG_RESOURCE_JOIN_REWARD" : "MSG_RESOURCE_HURT_REWARD"));
            FillText(Template, "ImgFrame/Right/Title/Text",
                KeywordsMgr.T(gold ? "MSG_RESOURCE_HURT_REWARD" : "MSG_RESOURCE_TOTAL_REWARD"));
            FillText(Template, "ImgFrame/Right/Hurt",
                KeywordsMgr.T("MSG_RESOURCE_END_SHOW_HURT") + FormattableString.Invariant($"{mode.DamageRatio:F2}%"));
            Template.Find("ImgFrame/Right/Time")?.Active = mode is ClashFights;
            if (mode is ClashFights clash)
                FillText(Template, "ImgFrame/Right/Time",
                    KeywordsMgr.T("MSG_GUILD_DUNGEON_RANK_PASS_TIME") + ClashFights.Clock(clash.TimeCost));
            mode.IsTimeOut = false;
        }
        rewards.Clear();
        extraRewards.Clear();
        ShowColumns(both: !onlyBlows && (!tellsAll || Player.BattleResult.ExtraRewards.Count > 0));
        foreach (var side in new[] { "Left", "Right" }) Template.Find($"ImgFrame/{side}/NoHarm")?.Active = false;
        // Whoever leaves at once would never see them.
        mVictoryBtn.Interactable = false;
        Show();
        ShowEffect("fx_shenglichuxian_prefab", Template);
        Run(WaitShowReward());
    }

    /// <summary>Without extras, all in all would be the same once more: then the left column stands alone in the middle.</summary>
    void ShowColumns(bool both)
    {
        Template.Find("ImgFrame/Right")?.Get<Picture>()?.Enabled = both;
        foreach (var part in new[] { "Title", "Reward" }) Template.Find("ImgFrame/Right/" + part)?.Active = both;
        var left = Template.Find("ImgFrame/Left")!.NeedBox();
        left.Place = left.Place with { X = both ? beside : alone };
    }

    IEnumerator WaitShowReward()
    {
        yield return Wait.Seconds(wait);
        try
        {
            var result = Player.BattleResult;
            VirtualItem[] usual = [.. result.Rewards.Values], extra = [.. result.ExtraRewards.Values];
            Put(rewards, onlyBlows ? extra : usual, "Left");
            if (!onlyBlows) Put(extraRewards, tellsAll ? [.. usual, .. extra] : extra, "Right");
            result.Rewards.Clear();
            result.ExtraRewards.Clear();
            yield return Wait.Seconds(Reveal.Seen);
        }
        finally { mVictoryBtn.Interactable = true; }

        void Put(Cells<VirtualItem> cells, VirtualItem[] gains, string side)
        {
            cells.Show(gains);
            Reveal.Spread(Template.Find($"ImgFrame/{side}/Reward"), gains.Length);
            foreach (var (place, item) in gains.Index())
                EffectUtility.Instance.ShowEffectByVirtualItem(cells.CellOf(place), item, EffectCfg,
                    Reveal.BattleGlows, SortingOrder, true);
            Template.Find($"ImgFrame/{side}/NoHarm")?.Active =
                gains.Length == 0 && Template.Find($"ImgFrame/{side}/Title") is { IsActive: true };
        }
    }

    [Click("ImgBackground")] void OnClickClose() => Leave();
}
