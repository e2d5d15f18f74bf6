using System.Collections;

namespace Velmora.Game;

/// <summary>After a win in the Great Net Loft: three boxes, opened in their order.</summary>
[Page(PAGE_ID_RANDOM_BOX, "ui/arena:RandomBoxUIPage", Enter.Fade, IsTop = true)]
public sealed class UIRandomBoxPage : UIBasePage
{
    [Opened("boxGroupID")] readonly int mBoxGroupID;

    const int places = 3;
    const float opening = 1.5f;

    readonly Gate gate = new(opensOnLoss: true);
    readonly bool[] mBoxOpenStates = new bool[places];
    /// <summary>What lies in boxes whose lids are still going up.</summary>
    readonly List<Gains> untold = [];
    Cells<VirtualItem>[] contents = [];

    GlobalRankBoxGroupTable? Group => DataTableMgr.Instance.GetGlobalRankBoxGroupTable(mBoxGroupID);
    int Boxes => Math.Min(Group?.data.Count ?? 0, places);
    ItemData? Price(int box) => Group?.data[box + 1]?.Cost.FirstOrDefault();

    protected override void InitializePage()
    {
        base.InitializePage();
        contents = [.. Enumerable.Range(0, places).Select(box => Cells<VirtualItem>($"GrpBox{box}/List", item => item, Fill))];
        Listen(this, EID_SHOW_BOX_EFFECT, _ => FillBoxes());
        Refills(FillBoxes, EID_UI_REFRESH);
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillBoxes();
        Show();
        if (Boxes == 0) OnClose();
    }

    void FillBoxes()
    {
        for (var box = 0; box < places; box++)
        {
            if (Template.Find($"GrpBox{box}") is not { } node) continue;
            node.Active = box < Boxes;
            if (!node.Active || Price(box) is not { } price) continue;
            contents[box].Show(new BoxData(Group!.data[box + 1]!.BoxId).BoxContent ?? []);
            const string face = "btn/BtnBuyTen/ImgButton";
            node.Find(face + "/ImgBGPrice/ImgCurrency")?.Active = price.Count > 0;
            Looks.Icon(node.Find<Picture>(face + "/ImgBGPrice/ImgCurrency"), price.ID);
            FillText(node, face + "/ImgBGPrice/LblPriceAfter", price.Count == 0 ? KeywordsMgr.T("STR_FREE")
                : Toned.Price(price.Count, Player.GetItemCount(price.ID)));
            var (opened, turn, slot) = (mBoxOpenStates[box], box == 0 || mBoxOpenStates[box - 1], box);
            node.Find("Chest")?.Active = !opened;
            node.Find("Open")?.Active = opened;
            FillText(node, face + "/Lbl",
                KeywordsMgr.T(opened ? "RANDOM_BOX_OPEN" : turn ? "RANDOM_BOX_NEED_OPEN" : $"RANDOM_BOX_OPEN_CONDITION")
                    + (opened || turn ? "" : $"{box}"));
            Looks.Put(node.Find<Picture>(face), "res/atlas_newcommon",
                opened || !turn ? "btn_normal" : "btn_yellow", null);
            if (node.Find<Button>("btn/BtnBuyTen") is { } open) SetButtonEventListener(open, () =>
            {
                if (!mBoxOpenStates[slot] && turn) OnClickOpenBox(slot);
            });
        }
    }

    static void Fill(Cell cell, VirtualItem item)
    {
        Prizes.Fill(cell, item, "Amount", ShortNumber.Thousands(item.Count));
        cell.Show("ImgRelation", Player.FightTeamData.Misses(item.ID));
    }

    void OnClickOpenBox(int box)
    {
        if (Costs.Missing([Price(box)!]) is { } lack)
        {
            if (!lack.Offer()) Pages.MessagePopUp(lack.Text);
            return;
        }
        AskAndWait(() => gate.Send<CrossServerArenaOpenBox>("global_ranksvc_open_box", [mBoxGroupID, box + 1], reply =>
        {
            mBoxOpenStates[box] = true;
            // Before the totals of money hide what the box has added to them.
            var gains = Intake.Take(reply.items);
            Intake.Apply(reply.moneyItems);
            FillBoxes();
            Run(DoShowOpenChest(box, gains));
        }));
    }

    // The gains are the player's at once; what they are is told when the lid is up.
    IEnumerator DoShowOpenChest(int box, Gains gains)
    {
        ShowEffect("EFX_ChestLight_jin_perfab", Template.Find($"GrpBox{box}/Open"), opening);
        untold.Add(gains);
        yield return Wait.Seconds(opening);
        untold.Remove(gains);
        gains.Show();
    }

    [Click("BtnBack")]
    void OnClose()
    {
        // Only a free one would be a pity.
        var free = Enumerable.Range(0, Boxes).Any(box => !mBoxOpenStates[box] && Price(box) is { Count: 0 });
        if (!free) { Go(); return; }
        Pages.Confirm(KeywordsMgr.T("RANDOM_BOX_CLOSE_CONFIRM"), Go, "RANDOM_BOX_CLOSE_YES", "RANDOM_BOX_CLOSE_NO");
        void Go()
        {
            EventMgr.Raise(EID_CLOSE_RANDOM_BOX, 0);
            Close();
            foreach (var gains in untold) gains.Show();
        }
    }
}
