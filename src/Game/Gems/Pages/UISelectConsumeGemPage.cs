namespace Velmora.Game;

/// <summary>Which gems of its kind are used up so that one wakes.</summary>
[Page(PAGE_ID_SELECT_CONSUME, "ui/treasure:GemSelectUIPage", Enter.Fade, Leave.Fade, IsTop = true)]
public sealed class UISelectConsumeGemPage : ConsumePage<GemItem>
{
    [Opened("gemid")] readonly GemItem target = null!;
    [Opened("id")] readonly int? kind;

    static GemData Store => Player.GemMgr;

    private protected override (string, string) Lists => ("ImgFrame/GrpResolve/Mask", "ImgFrame/GrpOutput/Mask");

    protected override void InitOpenParam()
    {
        base.InitOpenParam();
        Chosen = [.. target.GemForConsume.Select(Store.GetGem).OfType<GemItem>()];
        Free = [.. Store.GetCanUseGems(target.GemID, kind ?? target.ID).Except(Chosen).OrderBy(Worth)];
    }

    private protected override (int, int, int) Worth(GemItem gem) => (gem.Level, gem.BlessCount, 0);
    private protected override bool Improved(GemItem gem) => gem.Level > 0 || gem.BlessCount > 0;

    private protected override void Fill(Cell cell, GemItem? gem, Action tap)
    {
        // A place for the fire, or one of those that lie ready.
        var slot = cell["GrpAnimation"];
        slot?.Active = gem is not null;
        ItemCell.Fill(slot ?? cell.Node, gem, "", tap);
        cell.Text(slot is null ? "LblNum" : "GrpAnimation/LblLv", gem?.Plus ?? "");
        cell.Tap("GrpAnimation/BtnClear", tap);
    }

    /// <summary>One that has woken already is shown once more before it goes.</summary>
    private protected override void Sure(GemItem gem, Action take)
    {
        if (!Improved(gem)) { take(); return; }
        // The question reads there which one it is about.
        long[] before = [.. target.GemForConsume];
        target.GemForConsume = [gem.GemID];
        Pages.MessageHighLevelGemDialog(KeywordsMgr.T("MSG_GEM_CONSUM_GEM"), KeywordsMgr.T("BTN_OK"), KeywordsMgr.T("BTN_CANCEL"),
            target.GemID, button =>
        {
            target.GemForConsume = [.. before];
            if (button == 1) take();
        });
    }

    private protected override void Take(List<GemItem> gems) => target.GemForConsume = gems.ConvertAll(gem => gem.GemID);
}

/// <summary>A gem that has been woken already would be used up: really?</summary>
[Page(PAGE_ID_CONFIRM_CONSUME_GEM, "ui/treasure:TreasureSelectOKUIPage", Enter.Grow, Leave.Fade)]
public sealed class UIConfirmConsumeGemPage : MessageDialogPage
{
    [Opened("gemid")] readonly GemItem? gem;

    Cells<GemItem> gems = null!;

    protected override void InitializePage()
    {
        base.InitializePage();
        gems = Cells<GemItem>("GrpFrame/Mask/List", gem => gem.GemID, (cell, gem) =>
        {
            ItemCell.Fill(cell.Node, gem, "", () => { });
            cell.Text("LblNum", gem.Plus);
        });
    }

    protected override void FillContent()
    {
        var store = Player.GemMgr;
        gems.Show((gem?.GemForConsume ?? []).Select(store.GetGem).OfType<GemItem>());
        base.FillContent();
    }

    [Click("GrpFrame/BtnOK")] void OnClickOk() => Answer(BUTTON_OK);
    [Click("GrpFrame/BtnCancel")] void OnClickCancel() => Answer(BUTTON_CANCEL);
}
