namespace Velmora.Game;

/// <summary>The board of sea cards: from the berth on the left to whoever waits on the right, one card of each column.</summary>
[Page(PAGE_ID_EXPLORE, "ui/explore:ExploreBoardUIPage", Enter.Fade, IsTop = true, IsShow3DBackground = false)]
public sealed class UIExplorePage : UIBasePage
{
    const string hull = "GrpHull/";

    static ExploreData Board => Player.Explore;

    protected override void InitializePage()
    {
        base.InitializePage();
        Refills(FillBoard, EID_UI_REFRESH);
        Listen(this, EID_SERVER_TIME_NOTIFY, e => { if (e.Code == TimeInfo.GAME_RESET_HOUR) Fetch(); });
    }

    protected override void FillContent()
    {
        base.FillContent();
        FillBoard();
        Player.RequestUpdateFightPower();
        Fetch();
        Show();
    }

    void Fetch() => Board.WhenFree(() => { if (!IsDisposed) Ask(Board.RequestBoard); });

    void FillBoard()
    {
        var list = Template.Find("GrpCards")!;
        foreach (var card in Board.AllExploreItems) Fill(list.Find($"card{card.ID}") ?? Lay(list, card), card);
        // How she is comes with the cards.
        Template.Find(hull.TrimEnd('/'))?.Active = Board.AllExploreItems.Count > 0;
        for (var mark = 0; mark < ConstantInfo.EXPLORE_DURABILITY_MAX; mark++)
            Template.Find<Picture>($"{hull}Marks/Mark{mark}")?.Grey = mark >= Board.CurDurability;
        Template.Find(hull + "BtnRepair")?.Active = Board.CurDurability < ConstantInfo.EXPLORE_DURABILITY_MAX && !Board.IsFinish;
        var hint = Board.IsFinish ? "CARDS_WON" : Board.CurDurability < 1 ? "CARDS_LEAKS" : "CARDS_HINT";
        FillText(Template, hull + "LblHint", KeywordsMgr.T(hint));
    }

    static Node Lay(Node list, ExploreItemData card)
    {
        var node = list.Find("card")!.Copy(list, active: true);
        node.Name = $"card{card.ID}";
        node.NeedBox().Place = card.Position;
        return node;
    }

    void Fill(Node node, ExploreItemData card)
    {
        var (here, next) = (card == Board.CurExploreItem, Board.CanTurn(card));
        node.Find("Back")?.Active = card.State != ExploreData.State_Visible;
        node.Find("Face")?.Active = card.State == ExploreData.State_Visible;
        node.Find("Glow")?.Active = next && Board.CurDurability > 0;
        node.Find("Ship")?.Active = here;
        node.Find("Face/Sign")?.Active = !here;
        UIExploreCardPage.Sign(node.Find<Picture>("Face/Sign"), card.EventType);
        // What can't be reached any more lies in the shade.
        var passed = !here && CardRules.Column(card.ID) <= CardRules.Column(Board.CurExploreItem.ID);
        node.Need<Group>().Alpha = passed && !Board.PassExploreItems.Contains(card) ? 0.35f : 1;
        SetButtonEventListener(node.Get<Button>(), () => OnClickCard(card));
    }

    void OnClickCard(ExploreItemData card)
    {
        if (!Board.CanTurn(card) || Player.BattleStartEndMgr.IsStarting) return;
        if (Board.CurDurability < 1) { OnClickRepair(); return; }
        Board.Chosen = card;
        if (!CardRules.IsFight(card.EventType)) AskAndWait(() => Board.RequestTurn(card, Tell));
        else Pages.OpenPage(PAGE_ID_EXPLORE_TEAM, new() { ["overlap"] = true, ["fightType"] = card.EventType });
    }

    static void Tell(int type, ProtoItemInfo[] gains) =>
        Pages.OpenPage(PAGE_ID_EXPLORE_CARD, new() { ["overlap"] = true, ["type"] = type, ["gains"] = JsonValue.Live(gains) });

    [Click(hull + "BtnRepair")] void OnClickRepair() => Pages.OpenOverlapPage(PAGE_ID_EXPLORE_REPAIR);
}
